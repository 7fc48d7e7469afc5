import Vexel, { useContextMenuTrigger, usePersistentRef, useTranslateFunction, type VexelNode } from '../../framework';
import Menu from '../ui/menus/Menu';
import MenuItem from '../ui/menus/MenuItem';
import './CustomSendMenu.scss';

/** The ways to send a message other than at once and with a sound. */
export type SendingWay = 'silent' | 'scheduled' | 'whenOnline';

type OwnProps = {
  /** The button that sends the message. */
  children: VexelNode;
  isDisabled?: boolean;
  isChatWithSelf: boolean;
  canScheduleUntilOnline?: boolean;
  onChoose: (way: SendingWay) => void;
};

/** Adds a menu with other ways to send to the button. It opens on a right click or a long press. */
const CustomSendMenu = ({ children, isDisabled, isChatWithSelf, canScheduleUntilOnline, onChoose }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { isContextMenuOpen, handleContextMenu, handleContextMenuClose, handleContextMenuHide } = useContextMenuTrigger(
    ref,
    isDisabled,
  );

  // While the menu is open, its items stay the same, even if the partner comes online.
  const withWhenOnlineRef = usePersistentRef(canScheduleUntilOnline);
  if (!isContextMenuOpen) withWhenOnlineRef.current = canScheduleUntilOnline;

  return (
    <div ref={ref} className="CustomSendMenu" onContextMenu={handleContextMenu}>
      {children}
      <Menu
        isOpen={isContextMenuOpen}
        positionX={translate.isRtl ? 'left' : 'right'}
        positionY="bottom"
        autoClose
        ariaLabel={translate('More actions')}
        onClose={handleContextMenuClose}
        onCloseAnimationEnd={handleContextMenuHide}
      >
        {!isChatWithSelf && (
          <MenuItem icon="mute" onClick={() => onChoose('silent')}>
            {translate('SendWithoutSound')}
          </MenuItem>
        )}
        <MenuItem icon="schedule" onClick={() => onChoose('scheduled')}>
          {translate(isChatWithSelf ? 'SetReminder' : 'ScheduleMessage')}
        </MenuItem>
        {withWhenOnlineRef.current && (
          <MenuItem icon="user-online" onClick={() => onChoose('whenOnline')}>
            {translate('SendWhenOnline')}
          </MenuItem>
        )}
      </Menu>
    </div>
  );
};

export default CustomSendMenu;
