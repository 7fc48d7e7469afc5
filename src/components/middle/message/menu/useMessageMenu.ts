import {
  cancelEvent,
  HAS_COARSE_POINTER,
  IS_DESKTOP_SHELL,
  PLATFORM_IS_ANDROID,
  type Ref,
  useContextMenuTrigger,
  usePersistentRef,
  useStableCallback,
} from '../../../../framework';

type Options = {
  isInSelectMode: boolean;
  isProtected: boolean;
  getIsMessageListReady: () => boolean;
  toggleSelection: () => void;
  onDoubleTap: () => void;
};

const CONTROL_SELECTOR = 'a, button, input, label, video, [tabindex]:not(.Message)';
const DOUBLE_TAP_MS = 200;
const KEYBOARD_CLOSE_MS = 350;

/**
 * Opens the menu of a message on a right click or long tap. On Android, a tap opens the menu, and a long tap selects
 * the message.
 */
export function useMessageMenu(
  ref: Ref<HTMLElement | undefined>,
  { isInSelectMode, isProtected, getIsMessageListReady, toggleSelection, onDoubleTap }: Options,
) {
  const trigger = useContextMenuTrigger(
    ref,
    HAS_COARSE_POINTER && isInSelectMode,
    // For links, the browser's own menu is more useful.
    !IS_DESKTOP_SHELL,
    PLATFORM_IS_ANDROID,
    getIsMessageListReady,
  );
  const { contextMenuPosition: position, contextMenuTarget } = trigger;
  const tapTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  const handleContextMenu = useStableCallback((event: MouseEvent) => {
    if (isInSelectMode) {
      if (isProtected) cancelEvent(event);
    } else if (!PLATFORM_IS_ANDROID || !isLongTap(event)) {
      trigger.handleContextMenu(event);
    } else if (!position && !findLink(event.target)) {
      cancelEvent(event);
      toggleSelection();
    }
  });

  const handleTap = useStableCallback((event: MouseEvent) => {
    // Double taps send a reaction.
    if (!HAS_COARSE_POINTER || isOnControl(event)) return;
    if (tapTimerRef.current) {
      clearTimeout(tapTimerRef.current);
      tapTimerRef.current = undefined;
      onDoubleTap();
      return;
    }

    const { classList } = event.target as HTMLElement;
    tapTimerRef.current = setTimeout(() => {
      tapTimerRef.current = undefined;
      if (!PLATFORM_IS_ANDROID) return;
      if (!classList.contains('text-content') && !classList.contains('Message')) return;

      const isKeyboardOpen = document.body.classList.contains('keyboard-visible');
      setTimeout(() => trigger.handleContextMenu(event), isKeyboardOpen ? KEYBOARD_CLOSE_MS : 0);
    }, DOUBLE_TAP_MS);
  });

  return {
    handleBeforeContextMenu: trigger.handleBeforeContextMenu,
    handleContextMenu,
    handleTap,
    /** Set from the opening of the menu to the end of its closing animation. */
    menuProps: position && {
      isOpen: trigger.isContextMenuOpen,
      anchor: position,
      targetHref: findLink(contextMenuTarget)?.href,
      targetMediaId: contextMenuTarget?.closest('.MediaBox')?.id,
      onClose: trigger.handleContextMenuClose,
      onCloseAnimationEnd: trigger.handleContextMenuHide,
    },
  };
}

/** Controls inside of a message need each press themselves, so that two in a row mean nothing else. */
export function isOnControl({ target }: Event) {
  return Boolean((target as Element).closest(CONTROL_SELECTOR));
}

/** A mouse or the keyboard can ask for the menu, too. Some browsers don't tell, but on Android it's mostly a finger. */
function isLongTap({ pointerType = 'touch' }: Partial<PointerEvent>) {
  return pointerType === 'touch';
}

function findLink(target?: EventTarget | null) {
  return (target as Element | undefined)?.closest<HTMLAnchorElement>('a[href]');
}
