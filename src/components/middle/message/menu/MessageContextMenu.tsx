import Vexel, { useMenuPlacement, useTranslateFunction, type VexelNode } from '../../../../framework';
import { type ContextMenuAction, renderContextActions } from '../../../ui/menus/contextActions';
import Menu from '../../../ui/menus/Menu';
import './MessageContextMenu.scss';

type OwnProps = {
  isOpen: boolean;
  /** The position in the window at which the menu opens. */
  anchor: { x: number; y: number };
  items: readonly ContextMenuAction[];
  /** Shown above the items, in a box of its own. */
  children?: VexelNode;
  /** Shown below the items, in the same box. */
  footer?: VexelNode;
  onClose: () => void;
  onCloseAnimationEnd?: () => void;
};

const MENU_CLASS_NAME = 'MessageContextMenu';

const getBubble = () => document.querySelector<HTMLElement>(`.${MENU_CLASS_NAME} > .bubble`);
const getLayout = () => ({ withPortal: true, extraPaddingX: 10 });

/** Returns the element that the menu has to fit into: the message list, or the whole column if the list is too low. */
function getSurroundings() {
  const list = document.querySelector<HTMLElement>('.Transition_slide-active > .MessageList');
  const isTooLow = list && list.offsetHeight < (getBubble()?.offsetHeight ?? 0);
  return isTooLow ? list.closest<HTMLElement>('.messages-layout') : list;
}

const MessageContextMenu = ({ isOpen, anchor, items, children, footer, onClose, onCloseAnimationEnd }: OwnProps) => {
  const translate = useTranslateFunction();
  const { menuStyle, style, ...placement } = useMenuPlacement(
    anchor,
    getSurroundings,
    getSurroundings,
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
      withPortal
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
    >
      {children}
      <div className="items custom-scroll" role="menu" aria-label={translate('More actions')}>
        {renderContextActions(items)}
        {footer}
      </div>
    </Menu>
  );
};

export default MessageContextMenu;
