import Vexel, {
  HAS_COARSE_POINTER,
  useCloseOnMouseLeave,
  useContextMenuTrigger,
  usePersistentRef,
  useTranslateFunction,
  type VexelNode,
} from '../../framework';
import Menu from '../ui/menus/Menu';
import MenuItem from '../ui/menus/MenuItem';
import './CustomSendMenu.scss';

/** How else a message can go than at once and with a sound. */
export type SendingWay = 'silent' | 'scheduled' | 'whenOnline';

type OwnProps = {
  /** The button that sends. */
  children: VexelNode;
  isDisabled?: boolean;
  isChatWithSelf: boolean;
  canScheduleUntilOnline?: boolean;
  onChoose: (way: SendingWay) => void;
};

/** A right click or a long press on the button offers other ways to send. */
const CustomSendMenu = ({ children, isDisabled, isChatWithSelf, canScheduleUntilOnline, onChoose }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { isContextMenuOpen, handleContextMenu, handleContextMenuClose, handleContextMenuHide } = useContextMenuTrigger(
    ref,
    isDisabled,
  );
  const [handleMouseEnter, handleMouseLeave] = useCloseOnMouseLeave(
    isContextMenuOpen,
    handleContextMenuClose,
    undefined,
    HAS_COARSE_POINTER,
  );

  // Nothing moves away from under the pointer when the other comes online.
  const withWhenOnlineRef = usePersistentRef(canScheduleUntilOnline);
  if (!isContextMenuOpen) withWhenOnlineRef.current = canScheduleUntilOnline;

  return (
    <div
      ref={ref}
      className="CustomSendMenu"
      onContextMenu={handleContextMenu}
      // Who uses the keyboard is in the menu without the mouse.
      onFocus={isContextMenuOpen ? handleMouseEnter : undefined}
    >
      {children}
      <Menu
        isOpen={isContextMenuOpen}
        positionX={translate.isRtl ? 'left' : 'right'}
        positionY="bottom"
        autoClose
        ariaLabel={translate('More actions')}
        onClose={handleContextMenuClose}
        onCloseAnimationEnd={handleContextMenuHide}
        onMouseEnter={handleMouseEnter}
        onMouseLeave={handleMouseLeave}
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
