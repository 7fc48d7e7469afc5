/*
 * Shows the blocked peers and a floating button that opens the picker for blocking another one.
 * The list comes straight from the global state, so a peer appears or disappears here when
 * `blocked.ids` changes, with no local copy to update.
 */
import Vexel, { memo, useBooleanState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import FloatingActionButton from '../../ui/FloatingActionButton';
import Icon from '../../ui/Icon';
import Loading from '../../ui/placeholders/Loading';
import BlockedPeer from './BlockedPeer';
import BlockUserPicker from './BlockUserPicker';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;
type StateProps = { blockedIds?: string[] };

const BlockedUsers = ({ isActive, blockedIds }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isPickerOpen, openPicker, closePicker] = useBooleanState();

  // Undefined ids mean that the list isn't loaded, which shows the loader with a retry. An empty
  // array shows the hint instead. The picker stays mounted while closed, because it resets its
  // search text when its closing animation ends.
  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <p className="hint">{translate('BlockedUsersInfo')}</p>
        </section>
        <section>
          {!blockedIds && <Loading onRetry={getActions().loadBlockedUsers} />}
          {blockedIds?.length === 0 && <p className="hint">{translate('NoBlocked')}</p>}
          {blockedIds?.map((id) => (
            <BlockedPeer key={id} peerId={id} />
          ))}
        </section>
      </div>
      <FloatingActionButton isShown={isActive} ariaLabel={translate('BlockContact')} onClick={openPicker}>
        <Icon name="add" />
      </FloatingActionButton>
      <BlockUserPicker isOpen={isPickerOpen} onClose={closePicker} />
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ blocked }): StateProps => ({ blockedIds: blocked.ids }))(BlockedUsers));
