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
  /** The menu opens on any `StickerButton` in it. */
  containerRef: Ref<HTMLElement | undefined>;
  /** `sectionId` is that of the picker's section where the sticker was pressed: it may stand in several. */
  getActions: (stickerId: string, sectionId?: string) => ContextMenuAction[];
  onToggle?: (isOpen: boolean) => void;
};

/** Excludes the menu from what is outside of a picker. */
export const STICKER_MENU_SELECTOR = '.sticker-context-menu';

const findSticker = (target?: EventTarget | null) =>
  (target as Element | undefined)?.closest<HTMLElement>('[data-sticker-id]');

/** One context menu for all stickers of a picker. */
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
