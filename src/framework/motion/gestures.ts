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

/** Shorter moves count as a press with an unsteady hand: `onDrag` is called for them, but `onRelease` is not. */
export const MIN_DRAG_PX = 15;
const IOS_EDGE_ZONE_PX = 20;
const SWIPE_THRESHOLD_PX = 20;
const WHEEL_RELEASE_DELAY_MS = 150;
const DOUBLE_CLICK_WINDOW_MS = 300;
const WHEEL_ZOOM_STEP = 0.01;
const MAX_WHEEL_ZOOM_DELTA = 25;
const MIN_ZOOM = 1;
const MAX_ZOOM = 4;
const DOUBLE_TAP_ZOOM = 3;

/** Touch events get the page position of their first finger. */
export type GestureEvent = (MouseEvent | TouchEvent | WheelEvent) & { pageX: number; pageY: number };
export type DragOffsets = { dragOffsetX: number; dragOffsetY: number };
export type ZoomCentres = DragOffsets & {
  initialCenterX: number;
  initialCenterY: number;
  currentCenterX: number;
  currentCenterY: number;
};
/** A pinch reports the factor since its start, a wheel reports the zoom itself. */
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
  /** Returns true to take the swipe. */
  onSwipe?: (event: GestureEvent, direction: GestureDirection, offsets: DragOffsets) => boolean;
  onZoom?: (event: GestureEvent, zoom: GestureZoom) => void;
  onRelease?: (event: GestureEvent) => void;
  onClick?: (event: GestureEvent) => void;
  onDoubleClick?: (event: GestureEvent, centre: { centerX: number; centerY: number }) => void;
};

type Point = { x: number; y: number };

/** Taken from the events' time stamps: on a busy page, handlers run later and further apart than the clicks came. */
let lastClickTime = Number.NEGATIVE_INFINITY;
const wheelInertia = makeWheelInertiaFilter({
  stability: 5,
  sensitivity: 25,
  tolerance: PLATFORM_IS_WINDOWS ? 1 : 0.6,
  delay: 150,
});

/** Turns the mouse, touches and the wheel over an element into drags, swipes, zooms and clicks. */
export function attachGestureCapture(element: HTMLElement, options: GestureOptions): NoneToVoid {
  const capture = new GestureCapture(element, options);
  const listeners = new AbortController();
  const { signal } = listeners;
  element.addEventListener('mousedown', (event) => capture.start(event), { signal });
  // On the body, because iOS delivers touch events late to an element that is scrolling.
  const touchOptions = { passive: !options.isNotPassive, signal };
  document.body.addEventListener('touchstart', (event) => capture.start(event), touchOptions);
  if (options.withWheelDrag) {
    element.addEventListener('wheel', (event) => capture.turnWheel(event), { passive: false, signal });
  }

  return () => {
    capture.release();
    listeners.abort();
  };
}

class GestureCapture {
  #startEvent?: GestureEvent;

  #stopFollowing?: NoneToVoid;

  #hasMoved = false;

  #isSwipeTaken = false;

  #swipeAxis?: 'x' | 'y';

  #pinchDistance = 0;

  #zoom: number;

  #isWheelZoom = false;

  #wheelOffset: Point = { x: 0, y: 0 };

  #isBoundReached = { x: false, y: false };

  #centre = getViewportCentre();

  #lastWheelEvent?: GestureEvent;

  /**
   * No event tells when a wheel stops, so the gesture ends after a pause. Wheel events from while the page was busy
   * arrive by the next frame, so it waits for that as well.
   */
  readonly #releaseWheel = debounce(
    (event: GestureEvent) =>
      requestAnimationFrame(() => {
        if (event === this.#lastWheelEvent) this.release(event);
      }),
    WHEEL_RELEASE_DELAY_MS,
    false,
  );

  constructor(
    private readonly element: HTMLElement,
    private readonly options: GestureOptions,
  ) {
    this.#zoom = options.initialZoom ?? 1;
  }

  start(rawEvent: MouseEvent | TouchEvent) {
    const target = rawEvent.target as HTMLElement;
    const isField = ['INPUT', 'TEXTAREA'].includes(target.tagName);
    if (!this.element.contains(target) || isField || this.#isExcluded(target)) return;
    if (this.options.onSwipe && isDraggedItself(target, this.element)) return;

    const event = withPagePosition(rawEvent);
    // When the browser drags a picture out of the page, no `mouseup` ends the last gesture.
    if (event.type === 'mousedown') this.release(event);
    this.#stopFollowing?.();

    if (event.type === 'mousedown') {
      if (this.options.onDrag && !this.options.withNativeDrag) event.preventDefault();
      this.#follow(document, ['mousemove'], ['mouseup']);
    } else {
      this.#follow(target, ['touchmove'], ['touchend', 'touchcancel']);
      const { touches } = event as TouchEvent;
      if (touches.length === 2) {
        this.#pinchDistance = getDistance(touches);
        this.#centre = getMidpoint(touches);
      }
    }

    this.#capture(event);
  }

  #follow(target: EventTarget, moveEvents: string[], endEvents: string[]) {
    const controller = new AbortController();
    const options = { passive: true, signal: controller.signal };
    const handleMove = (event: Event) => this.#move(withPagePosition(event as MouseEvent | TouchEvent));
    const handleEnd = (event: Event) => this.release(withPagePosition(event as MouseEvent | TouchEvent));
    for (const name of moveEvents) target.addEventListener(name, handleMove, options);
    for (const name of endEvents) target.addEventListener(name, handleEnd, options);
    this.#stopFollowing = () => controller.abort();
  }

  #capture(event: GestureEvent) {
    this.#startEvent = event;
    if (this.options.withCursor) document.body.classList.add('cursor-grabbing');
    this.options.onCapture?.(event);
  }

  #move(event: GestureEvent) {
    const start = this.#startEvent;
    if (!start) return;

    const { onDrag, onSwipe, onZoom } = this.options;
    if (onZoom && this.#pinchDistance > 0 && 'touches' in event && event.touches.length === 2) this.#pinch(event);

    const offsets = { dragOffsetX: event.pageX - start.pageX, dragOffsetY: event.pageY - start.pageY };
    const distance = Math.max(Math.abs(offsets.dragOffsetX), Math.abs(offsets.dragOffsetY));
    if (distance >= MIN_DRAG_PX) this.#hasMoved = true;

    onDrag?.(event, start, offsets);
    if (onSwipe && !this.#isSwipeTaken) this.#isSwipeTaken = this.#swipe(event, start, offsets);

    // Before a swipe is recognized, the finger may be scrolling.
    if (onSwipe ? this.#isSwipeTaken : onDrag) this.#setScrollPrevented(true);
  }

  #pinch(event: TouchEvent & GestureEvent) {
    const zoomFactor = getDistance(event.touches) / this.#pinchDistance;
    if (zoomFactor !== 1) this.#hasMoved = true;
    this.options.onZoom!(event, { zoomFactor, ...this.#describeCentres(getMidpoint(event.touches)) });
  }

  #swipe(event: GestureEvent, start: GestureEvent, offsets: DragOffsets) {
    // At the edges of the screen, iOS has its own gesture for going back.
    if (PLATFORM_IS_IOS && 'touches' in start) {
      const { width } = viewportTracker.get();
      if (start.pageX <= IOS_EDGE_ZONE_PX || start.pageX >= width - IOS_EDGE_ZONE_PX) return false;
    }

    const { dragOffsetX, dragOffsetY } = offsets;
    const [distanceX, distanceY] = [Math.abs(dragOffsetX), Math.abs(dragOffsetY)];
    const { onSwipe, swipeThreshold = SWIPE_THRESHOLD_PX } = this.options;
    if (distanceX === distanceY || Math.max(distanceX, distanceY) < swipeThreshold) return false;

    const axis = distanceX > distanceY ? 'x' : 'y';
    this.#swipeAxis ??= axis;
    return axis === this.#swipeAxis && onSwipe!(event, getDirection(axis, offsets), offsets);
  }

  release(event?: GestureEvent) {
    const start = this.#startEvent;
    if (!start) return;

    this.#lastWheelEvent = undefined;
    this.#stopFollowing?.();
    this.#stopFollowing = undefined;
    if (this.options.withCursor) document.body.classList.remove('cursor-grabbing');
    this.#setScrollPrevented(false);

    // `onSwipe` may take a swipe before the finger has moved far, and then it needs `onRelease` as well.
    const wasMoved = this.#hasMoved || this.#isSwipeTaken;
    this.#reset();

    if (!event) return;
    if (wasMoved) {
      this.options.onRelease?.(event);
    } else if (event.type === 'mouseup') {
      this.#click(event, start);
    }
  }

  #click(event: GestureEvent, start: GestureEvent) {
    const { onClick, onDoubleClick } = this.options;
    if (onDoubleClick && event.timeStamp - lastClickTime < DOUBLE_CLICK_WINDOW_MS) {
      onDoubleClick(event, { centerX: start.pageX, centerY: start.pageY });
    } else if ((event as MouseEvent).button === PointerButton.Main) {
      onClick?.(event);
    }
    lastClickTime = event.timeStamp;
  }

  #reset() {
    const { minZoom = MIN_ZOOM, maxZoom = MAX_ZOOM } = this.options;
    this.#startEvent = undefined;
    this.#hasMoved = false;
    this.#isSwipeTaken = false;
    this.#isWheelZoom = false;
    this.#pinchDistance = 0;
    this.#zoom = clampValue(this.#zoom, minZoom, maxZoom);
    this.#swipeAxis = undefined;
    this.#wheelOffset = { x: 0, y: 0 };
    this.#isBoundReached = { x: false, y: false };
    this.#centre = getViewportCentre();
  }

  turnWheel(event: WheelEvent) {
    const { onDoubleClick, onDrag, onZoom, doubleTapZoom = DOUBLE_TAP_ZOOM } = this.options;
    if ((!onZoom && !onDrag) || this.#isExcluded(event.target as HTMLElement)) return;

    event.preventDefault();
    event.stopPropagation();

    const hasZoomKey = event.metaKey || event.ctrlKey || event.shiftKey;
    // Browsers report the double tap of two fingers on a trackpad as a wheel that turns by "minus zero".
    if (onDoubleClick && event.ctrlKey && Object.is(event.deltaX, -0) && Object.is(event.deltaY, -0)) {
      this.#captureWheel(event);
      this.#zoom = this.#zoom > 1 ? 1 : doubleTapZoom;
      onDoubleClick(event, { centerX: event.pageX, centerY: event.pageY });
      this.release();
    } else if (onZoom && hasZoomKey) {
      this.#zoomByWheel(event);
    } else if (!hasZoomKey && !this.#isWheelZoom) {
      this.#dragByWheel(event);
    }
  }

  #captureWheel(event: GestureEvent) {
    this.#lastWheelEvent = event;
    if (this.#hasMoved) return;
    this.#capture(event);
    this.#hasMoved = true;
    this.#centre = { x: event.pageX, y: event.pageY };
  }

  #zoomByWheel(event: WheelEvent) {
    this.#captureWheel(event);
    this.#isWheelZoom = true;

    const { minZoom = MIN_ZOOM, maxZoom = MAX_ZOOM } = this.options;
    const step = WHEEL_ZOOM_STEP * clampValue(event.deltaY, -MAX_WHEEL_ZOOM_DELTA, MAX_WHEEL_ZOOM_DELTA);
    this.#zoom = clampValue(this.#zoom - step, 0.5 * minZoom, 3 * maxZoom);
    const centres = this.#describeCentres({ x: event.pageX, y: event.pageY });
    this.options.onZoom!(event, { zoom: roundTo(this.#zoom, 2), ...centres });
    this.#releaseWheel(event);
  }

  #dragByWheel(event: WheelEvent) {
    // The filter learns from every event, so it also has to see those that are ignored below.
    const isIntended = wheelInertia.check(event);
    const { onDrag } = this.options;
    if (!onDrag || (this.#zoom === 1 && !isIntended)) return;

    this.#captureWheel(event);
    const { x, y } = this.#wheelOffset;
    this.#wheelOffset = {
      x: moveWheelOffset(x, event.deltaX, this.#isBoundReached.x),
      y: moveWheelOffset(y, event.deltaY, this.#isBoundReached.y),
    };
    const offsets = { dragOffsetX: this.#wheelOffset.x, dragOffsetY: this.#wheelOffset.y };
    onDrag(event, this.#startEvent!, offsets, (isXReached, isYReached) => {
      this.#isBoundReached = { x: isXReached, y: isYReached };
    });
    this.#releaseWheel(event);
  }

  #describeCentres(current: Point): ZoomCentres {
    return {
      initialCenterX: this.#centre.x,
      initialCenterY: this.#centre.y,
      dragOffsetX: current.x - this.#centre.x,
      dragOffsetY: current.y - this.#centre.y,
      currentCenterX: current.x,
      currentCenterY: current.y,
    };
  }

  #isExcluded(target: HTMLElement) {
    const { excludedClosestSelector } = this.options;
    return Boolean(excludedClosestSelector && target.closest(excludedClosestSelector));
  }

  #setScrollPrevented(isPrevented: boolean) {
    const { selectorToPreventScroll } = this.options;
    if (!PLATFORM_IS_IOS || !selectorToPreventScroll) return;
    for (const scrollable of document.querySelectorAll<HTMLElement>(selectorToPreventScroll)) {
      scrollable.style.overflow = isPrevented ? 'hidden' : '';
    }
  }
}

/**
 * Whether something inside the container follows the finger that touches it: a row that scrolls sideways, or a slider.
 * By `touch-action: none`, such controls keep the browser from scrolling, and swipes go by the same rule.
 */
function isDraggedItself(target: Element, container: Element) {
  for (let element = target; element !== container; element = element.parentElement!) {
    const { overflowX, touchAction } = getComputedStyle(element);
    if (touchAction === 'none') return true;
    if ((overflowX === 'auto' || overflowX === 'scroll') && element.scrollWidth > element.clientWidth) return true;
  }
  return false;
}

function getDirection(axis: 'x' | 'y', { dragOffsetX, dragOffsetY }: DragOffsets) {
  if (axis === 'x') return dragOffsetX < 0 ? GestureDirection.Left : GestureDirection.Right;
  return dragOffsetY < 0 ? GestureDirection.Up : GestureDirection.Down;
}

/** When the content has reached its edge, it can only be moved back. */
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
