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
  /** The element that was pressed to open the menu. */
  triggerRef: Ref<HTMLElement | undefined>;
  trigger: ReturnType<typeof useContextMenuTrigger>;
  /** The menu stays inside of the nearest ancestor that matches this selector. By default, that is the page. */
  rootSelector?: string;
  ariaLabel: string;
  className?: string;
  bubbleClassName?: string;
  /** Content above the actions. */
  header?: VexelNode;
};

const getPortalLayout = () => ({ withPortal: true });

/**
 * A context menu with the actions for a row or a tab. It opens at the pressed
 * point, in front of the whole page. Only render it while there are actions.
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
