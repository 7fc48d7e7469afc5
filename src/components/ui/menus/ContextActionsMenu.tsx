import Vexel, {
  type Ref,
  type useContextMenuTrigger,
  useMenuPlacement,
  usePersistentRef,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { type ContextMenuAction, renderContextActions } from './contextActions';
import Menu from './Menu';

type OwnProps = {
  actions: readonly ContextMenuAction[];
  /** What the menu was opened on. */
  triggerRef: Ref<HTMLElement | undefined>;
  trigger: ReturnType<typeof useContextMenuTrigger>;
  /** The menu stays inside of the nearest such element, or else of the page. */
  rootSelector?: string;
  ariaLabel: string;
  className?: string;
  bubbleClassName?: string;
  /** Stands above the actions. */
  header?: VexelNode;
};

const getPortalLayout = () => ({ withPortal: true });

/**
 * What can be done with a row or a tab, at the point where that was pressed, in front of the whole page. Render it only
 * while there is one.
 */
const ContextActionsMenu = ({
  actions,
  triggerRef,
  trigger,
  rootSelector,
  ariaLabel,
  className,
  bubbleClassName,
  header,
}: OwnProps) => {
  const bubbleRef = usePersistentRef<HTMLDivElement>();
  const getTrigger = useStableCallback(() => triggerRef.current);
  const getRoot = useStableCallback(
    () => (rootSelector && triggerRef.current?.closest<HTMLElement>(rootSelector)) || document.body,
  );
  const getBubble = useStableCallback(() => bubbleRef.current);
  const { positionX, positionY, transformOriginX, transformOriginY, style, menuStyle } = useMenuPlacement(
    trigger.contextMenuPosition,
    getTrigger,
    getRoot,
    getBubble,
    getPortalLayout,
  );

  return (
    <Menu
      ref={bubbleRef}
      isOpen={trigger.isContextMenuOpen}
      className={className}
      bubbleClassName={bubbleClassName}
      style={style}
      bubbleStyle={menuStyle}
      ariaLabel={ariaLabel}
      transformOriginX={transformOriginX}
      transformOriginY={transformOriginY}
      positionX={positionX}
      positionY={positionY}
      autoClose
      withPortal
      onClose={trigger.handleContextMenuClose}
      onCloseAnimationEnd={trigger.handleContextMenuHide}
    >
      {header}
      {renderContextActions(actions)}
    </Menu>
  );
};

export default ContextActionsMenu;
