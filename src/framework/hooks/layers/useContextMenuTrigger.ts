import { queueMutateTask } from '../../domPhases';
import { cancelEvent } from '../../page/domHelpers';
import { HAS_COARSE_POINTER, IS_INSTALLED_APP, PLATFORM_IS_IOS, PointerButton } from '../../page/environment';
import { type Ref, useDeferredEffect, useState } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

type Point = { x: number; y: number };
type Opening = { position: Point; target: HTMLElement };

const LONG_TAP_MS = 400;
const SWALLOW_END_DELAY_MS = 100;
const SCROLL_END_MS = 50;
const NO_SELECTION_CLASS_NAME = 'no-selection';

let lastScroll: Event | undefined;

/** Opens a menu at the pointer: on a right click, and after a long tap on a touch screen. */
export function useContextMenuTrigger(
  ref: Ref<HTMLElement | undefined>,
  isDisabled = false,
  shouldAllowLinks = false,
  isDisabledOnTouch = false,
  canOpenOnTouch?: (target: EventTarget) => boolean,
) {
  const [isContextMenuOpen, setIsContextMenuOpen] = useState(false);
  const [contextMenuPosition, setContextMenuPosition] = useState<Point>();
  const [contextMenuTarget, setContextMenuTarget] = useState<HTMLElement>();
  const [nextOpening, setNextOpening] = useState<Opening>();

  function isAllowedLink(target: HTMLElement) {
    return shouldAllowLinks && Boolean(target.closest('a[href]'));
  }

  function show({ position, target }: Opening) {
    setIsContextMenuOpen(true);
    setContextMenuPosition(position);
    setContextMenuTarget(target);
  }

  const open = useStableCallback((x: number, y: number, target: HTMLElement) => {
    if (isContextMenuOpen) return false;

    const opening = { position: { x, y }, target };
    if (contextMenuPosition) {
      // The previous menu is still fading out. It is removed first, so that the new menu takes nothing over from it.
      setContextMenuPosition(undefined);
      setNextOpening(opening);
    } else {
      show(opening);
    }
    return true;
  });

  useDeferredEffect(() => {
    if (!nextOpening) return;
    setNextOpening(undefined);
    show(nextOpening);
  }, [nextOpening]);

  // Some systems select the word under the pointer before the `contextmenu` event.
  const handleBeforeContextMenu = useStableCallback((event: MouseEvent) => {
    if (isDisabled || event.button !== PointerButton.Secondary) return;
    const target = event.target as HTMLElement;
    queueMutateTask(() => target.classList.add(NO_SELECTION_CLASS_NAME));
  });

  const handleContextMenu = useStableCallback((event: MouseEvent) => {
    const target = event.target as HTMLElement;
    queueMutateTask(() => target.classList.remove(NO_SELECTION_CLASS_NAME));

    if (isDisabled || isAllowedLink(target)) return;
    event.preventDefault();
    open(event.clientX, event.clientY, target);
  });

  const handleContextMenuClose = useStableCallback(() => setIsContextMenuOpen(false));
  const handleContextMenuHide = useStableCallback(() => setContextMenuPosition(undefined));

  const handleLongTap = useStableCallback(({ target, clientX, clientY }: Touch) => {
    const element = target as HTMLElement;
    if (!isAllowedLink(element) && open(clientX, clientY, element)) swallowTapEnd();
  });
  const canStartLongTap = useStableCallback(({ target }: Touch) => !canOpenOnTouch || canOpenOnTouch(target));

  useDeferredEffect(() => {
    const element = ref.current;
    if (!element || isDisabled || isDisabledOnTouch || !HAS_COARSE_POINTER) return undefined;

    let timer: ReturnType<typeof setTimeout> | undefined;

    function handleTouchStart({ touches, timeStamp }: TouchEvent) {
      clearTimeout(timer);
      const [touch] = touches;
      if (isScrolling(touch.target as HTMLElement, timeStamp) || !canStartLongTap(touch)) return;
      timer = setTimeout(() => handleLongTap(touch), LONG_TAP_MS);
    }

    function cancelLongTap() {
      clearTimeout(timer);
    }

    watchScrolling();
    const listeners = new AbortController();
    const options = { passive: true, signal: listeners.signal };
    element.addEventListener('touchstart', handleTouchStart, options);
    // Sliders and the like keep the moves of the finger from the elements around them.
    const earlyOptions = { ...options, capture: true };
    for (const name of ['touchcancel', 'touchend', 'touchmove']) {
      element.addEventListener(name, cancelLongTap, earlyOptions);
    }

    return () => {
      cancelLongTap();
      listeners.abort();
    };
  }, [isDisabled, isDisabledOnTouch]);

  return {
    isContextMenuOpen,
    contextMenuPosition,
    contextMenuTarget,
    handleBeforeContextMenu,
    handleContextMenu,
    handleContextMenuClose,
    handleContextMenuHide,
  };
}

function handleScroll(event: Event) {
  lastScroll = event;
}

/** Every trigger may call this: adding the same listener again has no effect. */
function watchScrolling() {
  document.addEventListener('scroll', handleScroll, { capture: true, passive: true });
}

/** A touch on a scrolling list only stops the list and must not open a menu. */
function isScrolling(element: HTMLElement, time: number) {
  return Boolean(
    lastScroll && time - lastScroll.timeStamp < SCROLL_END_MS && (lastScroll.target as Node).contains(element),
  );
}

/** Ignores the end of the touch that opened the menu. Otherwise it would also click the row below. */
function swallowTapEnd() {
  function swallow(event: Event) {
    event.stopImmediatePropagation();
    cancelEvent(event);
  }

  // When the system takes the touch over, for example to drag a link, its
  // end never comes. The next touch must work again.
  const tap = new AbortController();
  const { signal } = tap;
  document.addEventListener('touchstart', () => tap.abort(), { capture: true, passive: true, signal });

  document.addEventListener(
    'touchend',
    (event) => {
      swallow(event);
      tap.abort();
      if (!PLATFORM_IS_IOS || !IS_INSTALLED_APP) return;

      // Installed apps on iOS send mouse events after the touch even when its default is prevented.
      const listeners = new AbortController();
      const options = { capture: true, once: true, signal: listeners.signal };
      document.addEventListener('mousedown', swallow, options);
      document.addEventListener('click', swallow, options);
      setTimeout(() => listeners.abort(), SWALLOW_END_DELAY_MS);
    },
    { capture: true, passive: false, signal },
  );
}
