import Vexel, { type ElementEvent, useBooleanState, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import type { BannedRight } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppChatBannedRights } from '../../../shared/types';
import Checkbox from '../../ui/choices/Checkbox';
import IconButton from '../../ui/IconButton';
import { GROUP_PERMISSIONS, isPermitted, MEDIA_PERMISSIONS, TOPIC_PERMISSION } from './permissions';
import './PermissionList.scss';

type OwnProps = {
  permissions: AppChatBannedRights;
  /** Nobody has these, whatever is allowed to somebody. */
  bannedForAll?: AppChatBannedRights;
  isForum?: boolean;
  /** While they are being saved. */
  isInert: boolean;
  /** Why somebody can't change the right here. */
  getLockReason: (right: BannedRight) => string | undefined;
  onChange: (event: ElementEvent<HTMLInputElement>) => void;
};

/** What members may do: ticked when they may. */
const PermissionList = ({ permissions, bannedForAll, isForum, isInert, getLockReason, onChange }: OwnProps) => {
  const translate = useTranslateFunction();
  const [areMediaShown, showMedia, hideMedia] = useBooleanState();
  const toggleMedia = () => (areMediaShown ? hideMedia() : showMedia());
  const mediaLabel = translate('UserRestrictionsSendMedia');

  function renderPermission(right: BannedRight, label: string, onClickLabel?: (event: MouseEvent) => void) {
    const lockReason = getLockReason(right);
    const checkbox = (
      <Checkbox
        key={right}
        name={right}
        label={translate(label)}
        checked={isPermitted(permissions, right) && isPermitted(bannedForAll, right)}
        disabled={Boolean(lockReason)}
        onClickLabel={onClickLabel}
        onChange={onChange}
      />
    );
    return lockReason ? (
      // biome-ignore lint/a11y: what it does only says why nothing can be done
      <div key={right} onClick={() => getActions().showNotification({ message: lockReason })}>
        {checkbox}
      </div>
    ) : (
      checkbox
    );
  }

  return (
    <div className="PermissionList" inert={isInert}>
      {renderPermission('sendPlain', 'UserRestrictionsSend')}
      <div className="media">
        {renderPermission('sendMedia', 'UserRestrictionsSendMedia', (event) => {
          event.preventDefault();
          toggleMedia();
        })}
        <IconButton
          icon={areMediaShown ? 'up' : 'down'}
          ariaLabel={mediaLabel}
          isExpanded={areMediaShown}
          onClick={toggleMedia}
        />
      </div>
      <div className={joinClassNames('media-kinds', areMediaShown && 'open')} inert={!areMediaShown}>
        <div>{MEDIA_PERMISSIONS.map(({ right, label }) => renderPermission(right, label))}</div>
      </div>
      {GROUP_PERMISSIONS.map(({ right, label }) => renderPermission(right, label))}
      {isForum && renderPermission(TOPIC_PERMISSION.right, TOPIC_PERMISSION.label)}
    </div>
  );
};

export default PermissionList;
