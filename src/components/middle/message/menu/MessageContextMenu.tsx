import Vexel, { useMenuPlacement } from '../../../../framework';
import { type ContextMenuAction, renderContextActions } from '../../../ui/helpers/contextActions';
import Menu from '../../../ui/Menu';

type OwnProps = {
  isOpen: boolean;
  /** The point of the window at which it opens. */
  anchor: { x: number; y: number };
  choices: readonly ContextMenuAction[];
  onClose: () => void;
  onCloseAnimationEnd?: () => void;
};

const MENU_CLASS_NAME = 'MessageContextMenu';

const getMessageList = () => document.querySelector<HTMLElement>('.Transition_slide-active > .MessageList');
const getBubble = () => document.querySelector<HTMLElement>(`.${MENU_CLASS_NAME} > .bubble`);
const getLayout = () => ({ withPortal: true, extraPaddingX: 10 });

/** What can be done with a message. It keeps to the list of the messages, but lies above everything around it. */
const MessageContextMenu = ({ isOpen, anchor, choices, onClose, onCloseAnimationEnd }: OwnProps) => {
  const { menuStyle, style, ...placement } = useMenuPlacement(
    anchor,
    getMessageList,
    getMessageList,
    getBubble,
    getLayout,
  );

  return (
    <Menu
      {...placement}
      isOpen={isOpen}
      className={`${MENU_CLASS_NAME} with-menu-transitions`}
      style={style}
      bubbleStyle={menuStyle}
      ariaLabel="More actions"
      withPortal
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
    >
      {renderContextActions(choices)}
    </Menu>
  );
};

export default MessageContextMenu;
