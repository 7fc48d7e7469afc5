import Vexel, { useMenuPlacement, useTranslateFunction, type VexelNode } from '../../../../framework';
import { type ContextMenuAction, renderContextActions } from '../../../ui/menus/contextActions';
import Menu from '../../../ui/menus/Menu';
import './MessageContextMenu.scss';

type OwnProps = {
  isOpen: boolean;
  /** The point of the window at which it opens. */
  anchor: { x: number; y: number };
  items: readonly ContextMenuAction[];
  /** Stands above the items, by itself. */
  children?: VexelNode;
  /** Stands below the items. */
  footer?: VexelNode;
  onClose: () => void;
  onCloseAnimationEnd?: () => void;
};

const MENU_CLASS_NAME = 'MessageContextMenu';

const getBubble = () => document.querySelector<HTMLElement>(`.${MENU_CLASS_NAME} > .bubble`);
const getLayout = () => ({ withPortal: true, extraPaddingX: 10 });

/** The list of the messages. Where that is too low, the whole column has room for the menu. */
function getSurroundings() {
  const list = document.querySelector<HTMLElement>('.Transition_slide-active > .MessageList');
  const isTooLow = list && list.offsetHeight < (getBubble()?.offsetHeight ?? 0);
  return isTooLow ? list.closest<HTMLElement>('#MiddleColumn') : list;
}

/** What can be done with a message. */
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
