/*
 * Renders one tab and connects it with its press action, its context menu and the underline that
 * marks the active tab. The underline is not among the rendered class names: two effects look for
 * it on the sibling tabs and then place or move it, so the tabs of a list must share one parent
 * element. Mouse and keyboard both lead to `press`, which hands `clickArg` to `onClick`.
 */
import Vexel, {
  PointerButton,
  useContextMenuTrigger,
  useDeferredEffect,
  useImmediatePress,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { renderEmoji } from '../helpers/emojiPictures';
import { makePressKeyHandler } from '../helpers/pressKey';
import Icon from '../Icon';
import ContextActionsMenu from '../menus/ContextActionsMenu';
import type { ContextMenuAction } from '../menus/contextActions';
import { findUnderlinedTab, moveUnderline, underlineTab } from './tabUnderline';
import './Tab.scss';

type OwnProps<ClickArg> = {
  className?: string;
  title: string;
  isActive?: boolean;
  isBlocked?: boolean;
  badgeCount?: number;
  isBadgeActive?: boolean;
  /** Called each time the menu opens. */
  getContextActions?: () => ContextMenuAction[];
  contextRootElementSelector?: string;
  /** Passed to `onClick`. */
  clickArg: ClickArg;
  onClick?: (clickArg: ClickArg) => void;
};

const Tab = <ClickArg,>({
  className,
  title,
  isActive,
  isBlocked,
  badgeCount,
  isBadgeActive,
  getContextActions,
  contextRootElementSelector,
  clickArg,
  onClick,
}: OwnProps<ClickArg>) => {
  const tabRef = usePersistentRef<HTMLDivElement>();

  // Handles the case that no sibling has the underline yet, as on the first render: it appears
  // here without a movement. If another tab still has it, this leaves it there, because the effect
  // below needs the old tab as its starting point.
  useMutatePhaseEffect(() => {
    const tab = tabRef.current!;
    if (isActive && !findUnderlinedTab(tab)) underlineTab(tab);
  }, [isActive]);

  // The tab that becomes active does the work. When tab 0 gives way to tab 1, tab 0 does nothing
  // here, while tab 1 finds the underline on tab 0 and fetches it. A tab that was just underlined
  // above finds itself and stops.
  useDeferredEffect(() => {
    const tab = tabRef.current!;
    const underlinedTab = findUnderlinedTab(tab);
    if (isActive && underlinedTab && underlinedTab !== tab) moveUnderline(underlinedTab, tab);
  }, [isActive]);

  const menuTrigger = useContextMenuTrigger(tabRef, !getContextActions);
  const { contextMenuPosition, handleBeforeContextMenu, handleContextMenu } = menuTrigger;

  const press = useStableCallback(() => onClick?.(clickArg));
  const { handleClick, handleMouseDown: handleImmediatePress } = useImmediatePress(press);

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    // Keeps the focus in the composer.
    event.preventDefault();
    // Without `onClick`, a press has no other use, so any mouse button prepares the menu.
    if (getContextActions && (event.button === PointerButton.Secondary || !onClick)) handleBeforeContextMenu(event);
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
      onContextMenu={getContextActions && handleContextMenu}
    >
      <span className="Tab_inner">
        <span className="name">{renderEmoji(title)}</span>
        {Boolean(badgeCount) && (
          <span className={joinClassNames('badge', isBadgeActive && 'Tab__badge--active')}>{badgeCount}</span>
        )}
        {isBlocked && <Icon name="lock-badge" className="blocked" />}
        <i className="platform" />
      </span>
      {getContextActions && contextMenuPosition && (
        <ContextActionsMenu
          actions={getContextActions()}
          triggerRef={tabRef}
          trigger={menuTrigger}
          rootSelector={contextRootElementSelector}
          ariaLabel={title}
          className="Tab-context-menu"
        />
      )}
    </div>
  );
};

export default Tab;
