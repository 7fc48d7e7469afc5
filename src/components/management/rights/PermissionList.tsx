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
  /** Permissions that no member has. They can't be given to a single one. */
  bannedForAll?: AppChatBannedRights;
  isForum?: boolean;
  /** Disables the list while the permissions are being saved. */
  isInert: boolean;
  /** Returns the reason why a permission can't be changed here. */
  getLockReason: (right: BannedRight) => string | undefined;
  onChange: (event: ElementEvent<HTMLInputElement>) => void;
};

/** A list of permissions. A permission is ticked if members have it. */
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
      // biome-ignore lint/a11y: the click only shows the reason why the permission is locked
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
