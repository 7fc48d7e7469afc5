import { clampValue, roundTo } from '../../shared/numbers';
import { debounce, type NoneToVoid } from '../../shared/schedulers';
import { PLATFORM_IS_IOS, PLATFORM_IS_WINDOWS, PointerButton } from '../page/environment';
import { viewportTracker } from '../page/viewport';
import { makeWheelInertiaFilter } from './wheelInertia';

export enum GestureDirection {
  Up = 0,
  Down = 1,
  Left = 2,
  Right = 3,
}

const IOS_EDGE_ZONE_PX = 20;
const MOVE_THRESHOLD_PX = 15;
const SWIPE_THRESHOLD_PX = 20;
const WHEEL_RELEASE_DELAY_MS = 150;
const DOUBLE_CLICK_WINDOW_MS = 300;
const WHEEL_ZOOM_STEP = 0.01;
const MAX_WHEEL_ZOOM_DELTA = 25;

/** A touch event carries its page position here as well, taken from its first finger. */
export type GestureEvent = (MouseEvent | TouchEvent | WheelEvent) & { pageX: number; pageY: number };
export type DragOffsets = { dragOffsetX: number; dragOffsetY: number };
export type ZoomCentres = DragOffsets & {
  initialCenterX: number;
  initialCenterY: number;
  currentCenterX: number;
  currentCenterY: number;
};
/** A pinch reports its factor, a wheel the zoom itself. */
export type GestureZoom = ZoomCentres &
  ({ zoomFactor: number; zoom?: undefined } | { zoom: number; zoomFactor?: undefined });
type BoundSetter = (isXReached: boolean, isYReached: boolean) => void;

export type GestureOptions = {
  initialZoom?: number;
  minZoom?: number;
  maxZoom?: number;
  doubleTapZoom?: number;
  swipeThreshold?: number;
  excludedClosestSelector?: string;
  selectorToPreventScroll?: string;
  withNativeDrag?: boolean;
  withCursor?: boolean;
  withWheelDrag?: boolean;
  isNotPassive?: boolean;
  onCapture?: (event: GestureEvent) => void;
  onDrag?: (event: GestureEvent, startEvent: GestureEvent, offsets: DragOffsets, setBounds?: BoundSetter) => void;
  /** Returns true when it takes the swipe. */
  onSwipe?: (event: GestureEvent, direction: GestureDirection, offsets: DragOffsets) => boolean;
  onZoom?: (event: GestureEvent, zoom: GestureZoom) => void;
  onRelease?: (event: GestureEvent) => void;
  onClick?: (event: GestureEvent) => void;
  onDoubleClick?: (event: GestureEvent, centre: { centerX: number; centerY: number }) => void;
};

type Point = { x: number; y: number };

let lastClickTime = 0;
const wheelInertia = makeWheelInertiaFilter({
  stability: 5,
  sensitivity: 25,
  tolerance: PLATFORM_IS_WINDOWS ? 1 : 0.6,
  delay: 150,
});

/** Turns the mouse, touches and the wheel over an element into drags, swipes, zooms and clicks. */
export function attachGestureCapture(element: HTMLElement, options: GestureOptions): NoneToVoid {
  const { minZoom = 1, maxZoom = 4, doubleTapZoom = 3, swipeThreshold = SWIPE_THRESHOLD_PX } = options;
  const { excludedClosestSelector, selectorToPreventScroll } = options;
  const { onDrag, onSwipe, onZoom, onDoubleClick } = options;

  let startEvent: GestureEvent | undefined;
  let hasMoved = false;
  let isSwipeTaken = false;
  let isWheelZoom = false;
  let pinchDistance = 0;
  let zoom = options.initialZoom ?? 1;
  let wheelOffset: Point = { x: 0, y: 0 };
  let isBoundReached = { x: false, y: false };
  let swipeAxis: 'x' | 'y' | undefined;
  let centre = getViewportCentre();
  let stopFollowing: NoneToVoid | undefined;

  function handleStart(rawEvent: MouseEvent | TouchEvent) {
    const target = rawEvent.target as HTMLElement;
    if (!element.contains(target) || isExcluded(target) || ['INPUT', 'TEXTAREA'].includes(target.tagName)) return;

    const event = withPagePosition(rawEvent);
    stopFollowing?.();

    if (event.type === 'mousedown') {
      if (onDrag && !options.withNativeDrag) event.preventDefault();
      stopFollowing = listen(document, ['mousemove'], ['mouseup']);
    } else {
      stopFollowing = listen(target, ['touchmove'], ['touchend', 'touchcancel']);
      const { touches } = event as TouchEvent;
      if (touches.length === 2) {
        pinchDistance = getDistance(touches);
        centre = getMidpoint(touches);
      }
    }

    capture(event);
  }

  function listen(target: EventTarget, moveEvents: string[], endEvents: string[]) {
    const controller = new AbortController();
    const listenerOptions = { passive: true, signal: controller.signal };
    for (const name of moveEvents) target.addEventListener(name, handleMove as EventListener, listenerOptions);
    for (const name of endEvents) target.addEventListener(name, handleEnd as EventListener, listenerOptions);
    return () => controller.abort();
  }

  function capture(event: GestureEvent) {
    startEvent = event;
    if (options.withCursor) document.body.classList.add('cursor-grabbing');
    options.onCapture?.(event);
  }

  function handleMove(rawEvent: MouseEvent | TouchEvent) {
    if (!startEvent) return;

    const event = withPagePosition(rawEvent);
    if (onZoom && pinchDistance > 0 && 'touches' in event && event.touches.length === 2) handlePinch(event);

    const offsets = { dragOffsetX: event.pageX - startEvent.pageX, dragOffsetY: event.pageY - startEvent.pageY };
    if (Math.max(Math.abs(offsets.dragOffsetX), Math.abs(offsets.dragOffsetY)) >= MOVE_THRESHOLD_PX) hasMoved = true;

    onDrag?.(event, startEvent, offsets);
    if (onSwipe && !isSwipeTaken) isSwipeTaken = handleSwipe(event, startEvent, offsets);

    if (onDrag || isSwipeTaken) setScrollPrevented(true);
  }

  function handlePinch(event: TouchEvent & GestureEvent) {
    const midpoint = getMidpoint(event.touches);
    const zoomFactor = getDistance(event.touches) / pinchDistance;
    if (zoomFactor !== 1) hasMoved = true;
    onZoom!(event, { zoomFactor, ...describeCentres(midpoint) });
  }

  function handleSwipe(event: GestureEvent, start: GestureEvent, offsets: DragOffsets) {
    // There the system's own gesture goes back in history.
    if (PLATFORM_IS_IOS && 'touches' in start) {
      const { width } = viewportTracker.get();
      if (start.pageX <= IOS_EDGE_ZONE_PX || start.pageX >= width - IOS_EDGE_ZONE_PX) return false;
    }

    const { dragOffsetX, dragOffsetY } = offsets;
    const [distanceX, distanceY] = [Math.abs(dragOffsetX), Math.abs(dragOffsetY)];
    if (distanceX === distanceY || Math.max(distanceX, distanceY) < swipeThreshold) return false;

    const axis = distanceX > distanceY ? 'x' : 'y';
    swipeAxis ??= axis;
    if (axis !== swipeAxis) return false;

    const direction =
      axis === 'x'
        ? dragOffsetX < 0
          ? GestureDirection.Left
          : GestureDirection.Right
        : dragOffsetY < 0
          ? GestureDirection.Up
          : GestureDirection.Down;
    return onSwipe!(event, direction, offsets);
  }

  function handleEnd(event: MouseEvent | TouchEvent) {
    release(withPagePosition(event));
  }

  function release(event?: GestureEvent) {
    const start = startEvent;
    if (!start) return;

    stopFollowing?.();
    stopFollowing = undefined;
    if (options.withCursor) document.body.classList.remove('cursor-grabbing');
    setScrollPrevented(false);

    const wasMoved = hasMoved;
    resetCapture();

    if (!event) return;
    if (wasMoved) {
      options.onRelease?.(event);
    } else if (event.type === 'mouseup') {
      handleClick(event, start);
    }
  }

  function handleClick(event: GestureEvent, start: GestureEvent) {
    const now = Date.now();
    if (onDoubleClick && now - lastClickTime < DOUBLE_CLICK_WINDOW_MS) {
      onDoubleClick(event, { centerX: start.pageX, centerY: start.pageY });
    } else if ((event as MouseEvent).button === PointerButton.Main) {
      options.onClick?.(event);
    }
    lastClickTime = now;
  }

  function resetCapture() {
    startEvent = undefined;
    hasMoved = false;
    isSwipeTaken = false;
    isWheelZoom = false;
    pinchDistance = 0;
    zoom = clampValue(zoom, minZoom, maxZoom);
    swipeAxis = undefined;
    wheelOffset = { x: 0, y: 0 };
    isBoundReached = { x: false, y: false };
    centre = getViewportCentre();
  }

  const releaseWheelDrag = debounce(release, WHEEL_RELEASE_DELAY_MS, false);
  const releaseWheelZoom = debounce(release, WHEEL_RELEASE_DELAY_MS, false);

  function captureWheel(event: GestureEvent) {
    if (hasMoved) return;
    capture(event);
    hasMoved = true;
    centre = { x: event.pageX, y: event.pageY };
  }

  function handleWheel(event: WheelEvent) {
    if ((!onZoom && !onDrag) || isExcluded(event.target as HTMLElement)) return;

    event.preventDefault();
    event.stopPropagation();

    // Browsers report the double tap of two fingers on a trackpad as a wheel that turns by "minus zero".
    if (onDoubleClick && event.ctrlKey && Object.is(event.deltaX, -0) && Object.is(event.deltaY, -0)) {
      captureWheel(event);
      zoom = zoom > 1 ? 1 : doubleTapZoom;
      onDoubleClick(event, { centerX: event.pageX, centerY: event.pageY });
      release();
    } else if (onZoom && (event.metaKey || event.ctrlKey || event.shiftKey)) {
      handleWheelZoom(event);
    } else if (!event.metaKey && !event.ctrlKey && !event.shiftKey && !isWheelZoom) {
      handleWheelDrag(event);
    }
  }

  function handleWheelZoom(event: WheelEvent) {
    captureWheel(event);
    isWheelZoom = true;

    const step = WHEEL_ZOOM_STEP * clampValue(event.deltaY, -MAX_WHEEL_ZOOM_DELTA, MAX_WHEEL_ZOOM_DELTA);
    zoom = clampValue(zoom - step, 0.5 * minZoom, 3 * maxZoom);
    onZoom!(event, { zoom: roundTo(zoom, 2), ...describeCentres({ x: event.pageX, y: event.pageY }) });
    releaseWheelZoom(event);
  }

  function handleWheelDrag(event: WheelEvent) {
    // The filter learns from every event, so it is asked first.
    const isIntended = wheelInertia.check(event);
    if (!onDrag || (zoom === 1 && !isIntended)) return;

    captureWheel(event);
    wheelOffset = {
      x: moveWheelOffset(wheelOffset.x, event.deltaX, isBoundReached.x),
      y: moveWheelOffset(wheelOffset.y, event.deltaY, isBoundReached.y),
    };
    onDrag(event, startEvent!, { dragOffsetX: wheelOffset.x, dragOffsetY: wheelOffset.y }, (x, y) => {
      isBoundReached = { x, y };
    });
    releaseWheelDrag(event);
  }

  function describeCentres(current: Point): ZoomCentres {
    return {
      initialCenterX: centre.x,
      initialCenterY: centre.y,
      dragOffsetX: current.x - centre.x,
      dragOffsetY: current.y - centre.y,
      currentCenterX: current.x,
      currentCenterY: current.y,
    };
  }

  function isExcluded(target: HTMLElement) {
    return Boolean(excludedClosestSelector && target.closest(excludedClosestSelector));
  }

  function setScrollPrevented(isPrevented: boolean) {
    if (!PLATFORM_IS_IOS || !selectorToPreventScroll) return;
    for (const scrollable of document.querySelectorAll<HTMLElement>(selectorToPreventScroll)) {
      scrollable.style.overflow = isPrevented ? 'hidden' : '';
    }
  }

  const listeners = new AbortController();
  const { signal } = listeners;
  element.addEventListener('mousedown', handleStart, { signal });
  // On the body, since iOS delivers touches of a scrolling element late.
  document.body.addEventListener('touchstart', handleStart, { passive: !options.isNotPassive, signal });
  if (options.withWheelDrag) element.addEventListener('wheel', handleWheel, { passive: false, signal });

  return () => {
    release();
    listeners.abort();
  };
}

/** Once the content has reached its bound, only the way back is open. */
function moveWheelOffset(offset: number, delta: number, isBoundReached: boolean) {
  return isBoundReached && Math.sign(delta) !== Math.sign(offset) ? offset : offset - delta;
}

function withPagePosition(event: MouseEvent | TouchEvent) {
  if (!('pageX' in event)) {
    const { pageX, pageY } = event.touches[0] ?? event.changedTouches[0];
    Object.assign(event, { pageX, pageY });
  }
  return event as GestureEvent;
}

function getViewportCentre(): Point {
  const { width, height } = viewportTracker.get();
  return { x: width / 2, y: height / 2 };
}

function getDistance([a, b]: ArrayLike<Touch> & Iterable<Touch>) {
  return Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY);
}

function getMidpoint([a, b]: ArrayLike<Touch> & Iterable<Touch>): Point {
  return { x: (a.pageX + b.pageX) / 2, y: (a.pageY + b.pageY) / 2 };
}
