import Vexel, {
  type Ref,
  useContextMenuTrigger,
  useDeferredEffect,
  useEffectWithPrevious,
  useStableCallback,
  useTranslateFunction,
} from '../../../../framework';
import ContextActionsMenu from '../../../ui/menus/ContextActionsMenu';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';

type OwnProps = {
  /** The element with the stickers. The menu opens for each `StickerButton` inside. */
  containerRef: Ref<HTMLElement | undefined>;
  /**
   * Returns the menu items. `sectionId` is the section in which the sticker was pressed, since several sections may
   * contain it.
   */
  getActions: (stickerId: string, sectionId?: string) => ContextMenuAction[];
  onToggle?: (isOpen: boolean) => void;
};

/** Clicks in this menu don't close the picker around the stickers. */
export const STICKER_MENU_SELECTOR = '.sticker-context-menu';

const findSticker = (target?: EventTarget | null) =>
  (target as Element | undefined)?.closest<HTMLElement>('[data-sticker-id]');

/** A single context menu for all stickers of a picker. */
const StickerMenu = ({ containerRef, getActions, onToggle }: OwnProps) => {
  const translate = useTranslateFunction();
  const trigger = useContextMenuTrigger(containerRef, false, false, false, (target) => Boolean(findSticker(target)));
  const { isContextMenuOpen: isOpen, contextMenuPosition, contextMenuTarget } = trigger;

  const handleContextMenu = useStableCallback((event: MouseEvent) => {
    if (findSticker(event.target)) trigger.handleContextMenu(event);
  });
  useDeferredEffect(() => {
    const container = containerRef.current!;
    container.addEventListener('contextmenu', handleContextMenu);
    return () => container.removeEventListener('contextmenu', handleContextMenu);
  }, []);

  useEffectWithPrevious(
    ([wasOpen]) => {
      if (isOpen !== Boolean(wasOpen)) onToggle?.(isOpen);
    },
    [isOpen],
  );

  const sticker = findSticker(contextMenuTarget);
  if (!contextMenuPosition || !sticker) return undefined;
  const section = sticker.closest<HTMLElement>('[data-section-id]');
  return (
    <ContextActionsMenu
      className="sticker-context-menu"
      actions={getActions(sticker.dataset.stickerId!, section?.dataset.sectionId)}
      triggerRef={containerRef}
      trigger={trigger}
      ariaLabel={translate('AccDescrStickers')}
    />
  );
};

export default StickerMenu;
