/*
 * Shows a floating button that opens a menu with three ways to start a chat, each of which just
 * calls the parent. The parent decides whether the button is shown, while the menu keeps its open
 * state here. The two are linked in one direction: hiding the button closes the menu.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  usePersistentRef,
  useTranslateFunction,
} from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import FloatingActionButton from '../ui/FloatingActionButton';
import Icon from '../ui/Icon';
import Menu from '../ui/menus/Menu';
import MenuItem from '../ui/menus/MenuItem';
import './NewChatButton.scss';

type OwnProps = {
  isShown: boolean;
  onNewPrivateChat: () => void;
  onNewGroup: () => void;
  onNewChannel: () => void;
};

/** The floating button of the chat list. It opens a menu to start a new chat, group or channel. */
const NewChatButton = ({ isShown, onNewPrivateChat, onNewGroup, onNewChannel }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const [isMenuOpen, openMenu, closeMenu] = useBooleanState();

  // Without this, the menu would keep its open state while the button is hidden and would be open
  // when the button returns.
  useDeferredEffect(() => {
    if (!isShown) closeMenu();
  }, [isShown]);

  // Both icons are rendered in either state, and the classes on the wrapper let the styles tell
  // the states apart. The button closes the menu as well as opening it, so its label and its click
  // handler change together. The menu is aligned to the right, or to the left for languages
  // written from right to left.
  return (
    <div ref={ref} className={joinClassNames('NewChatButton', isShown && 'revealed', isMenuOpen && 'menu-is-open')}>
      <FloatingActionButton
        isShown={isShown}
        ariaLabel={translate(isMenuOpen ? 'Close' : 'NewMessageTitle')}
        onClick={isMenuOpen ? closeMenu : openMenu}
      >
        <Icon name="new-chat-filled" />
        <Icon name="close" />
      </FloatingActionButton>
      <Menu
        containerRef={ref}
        isOpen={isMenuOpen}
        positionX={translate.isRtl ? 'left' : 'right'}
        positionY="bottom"
        autoClose
        ariaLabel={translate('NewMessageTitle')}
        onClose={closeMenu}
      >
        <MenuItem icon="channel" onClick={onNewChannel}>
          {translate('NewChannel')}
        </MenuItem>
        <MenuItem icon="group" onClick={onNewGroup}>
          {translate('NewGroup')}
        </MenuItem>
        <MenuItem icon="user" onClick={onNewPrivateChat}>
          {translate('NewMessageTitle')}
        </MenuItem>
      </Menu>
    </div>
  );
};

export default memo(NewChatButton);
