import Vexel, {
  PointerButton,
  useContextMenuTrigger,
  useDeferredEffect,
  useImmediatePress,
  useMenuPlacement,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { renderText } from '../../common/helpers/renderText';
import { type ContextMenuAction, renderContextActions } from '../helpers/contextActions';
import { makePressKeyHandler } from '../helpers/pressKey';
import Menu from '../Menu';
import { findUnderlinedTab, moveUnderline, underlineTab } from './tabUnderline';
import './Tab.scss';

type OwnProps<ClickArg> = {
  className?: string;
  title: string;
  isActive?: boolean;
  isBlocked?: boolean;
  badgeCount?: number;
  isBadgeActive?: boolean;
  contextActions?: ContextMenuAction[];
  contextRootElementSelector?: string;
  /** Handed back to `onClick`. */
  clickArg: ClickArg;
  onClick?: (clickArg: ClickArg) => void;
};

const MENU_CLASS_NAME = 'Tab-context-menu';
const getMenuElement = () => document.querySelector<HTMLElement>(`#portals .${MENU_CLASS_NAME} .bubble`);
const getMenuLayout = () => ({ withPortal: true });

const Tab = <ClickArg,>({
  className,
  title,
  isActive,
  isBlocked,
  badgeCount,
  isBadgeActive,
  contextActions,
  contextRootElementSelector,
  clickArg,
  onClick,
}: OwnProps<ClickArg>) => {
  const tabRef = usePersistentRef<HTMLDivElement>();

  useMutatePhaseEffect(() => {
    const tab = tabRef.current!;
    if (isActive && !findUnderlinedTab(tab)) underlineTab(tab);
  }, [isActive]);

  useDeferredEffect(() => {
    const tab = tabRef.current!;
    const underlinedTab = findUnderlinedTab(tab);
    if (isActive && underlinedTab && underlinedTab !== tab) moveUnderline(underlinedTab, tab);
  }, [isActive]);

  const {
    isContextMenuOpen,
    contextMenuPosition,
    handleBeforeContextMenu,
    handleContextMenu,
    handleContextMenuClose,
    handleContextMenuHide,
  } = useContextMenuTrigger(tabRef, !contextActions);

  const getTriggerElement = useStableCallback(() => tabRef.current);
  const getRootElement = useStableCallback(() =>
    contextRootElementSelector ? tabRef.current?.closest<HTMLElement>(contextRootElementSelector) : document.body,
  );
  const { positionX, positionY, transformOriginX, transformOriginY, style } = useMenuPlacement(
    contextMenuPosition,
    getTriggerElement,
    getRootElement,
    getMenuElement,
    getMenuLayout,
  );

  const press = useStableCallback(() => onClick?.(clickArg));
  const { handleClick, handleMouseDown: handleImmediatePress } = useImmediatePress(press);

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    // The composer keeps the focus.
    event.preventDefault();
    if (contextActions && (event.button === PointerButton.Secondary || !onClick)) handleBeforeContextMenu(event);
    handleImmediatePress?.(event);
  });

  return (
    <div
      ref={tabRef}
      className={joinClassNames('Tab', onClick && 'Tab--interactive', className)}
      role="tab"
      tabIndex={isActive ? 0 : -1}
      aria-selected={Boolean(isActive)}
      onClick={handleClick}
      onMouseDown={handleMouseDown}
      onKeyDown={makePressKeyHandler(press)}
      onContextMenu={contextActions && handleContextMenu}
    >
      <span className="Tab_inner">
        {renderText(title)}
        {Boolean(badgeCount) && (
          <span className={joinClassNames('badge', isBadgeActive && 'Tab__badge--active')}>{badgeCount}</span>
        )}
        {isBlocked && <i className="icon icon-lock-badge blocked" aria-hidden />}
        <i className="platform" />
      </span>
      {contextActions && contextMenuPosition && (
        <Menu
          isOpen={isContextMenuOpen}
          className={MENU_CLASS_NAME}
          style={style}
          ariaLabel={title}
          transformOriginX={transformOriginX}
          transformOriginY={transformOriginY}
          positionX={positionX}
          positionY={positionY}
          autoClose
          withPortal
          onClose={handleContextMenuClose}
          onCloseAnimationEnd={handleContextMenuHide}
        >
          {renderContextActions(contextActions)}
        </Menu>
      )}
    </div>
  );
};

export default Tab;
