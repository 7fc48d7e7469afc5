import {
  type DragOffsets,
  type GestureEvent,
  type GestureOptions,
  type GestureZoom,
  HAS_COARSE_POINTER,
  MIN_DRAG_PX,
  PLATFORM_IS_IOS,
  stopPropagation,
  viewportTracker,
} from '../../../framework';
import { clampValue } from '../../../shared/numbers';
import type { SlideMotion } from './slideMotion';
import { AT_REST, keepInView, type MediaBox, type Point, type Transform, zoomAround } from './transform';

type Options = {
  motion: SlideMotion;
  withAnimation: boolean;
  /** Returns the position of the picture while its slide is at rest. */
  measureMedia: () => MediaBox | undefined;
  hasNeighbour: (direction: -1 | 1) => boolean;
  page: (direction: -1 | 1) => void;
  onMoveStart: () => void;
  onMoveEnd: () => void;
  onClick: (event: GestureEvent) => void;
  onClose: () => void;
};

/** The distance between two slides in px. */
export const SLIDE_GAP = HAS_COARSE_POINTER ? 40 : 0;
const SIDE_ZONE_TOUCH_WIDTH = 40;
const SIDE_ZONE_SHARE = 0.1;
/** The height of the area with the controls and the caption, in px. */
const BOTTOM_BAND = 80;
const MIN_SWIPE = 50;
const WHEEL_SWIPE = 100;
const IOS_EDGE = 20;
const MIN_PINCH_ZOOM = 0.5;
const MAX_PINCH_ZOOM = 12;
const MAX_ZOOM = 4;
const DOUBLE_TAP_ZOOM = 3;
const INERTIA = 0.15;
/** Room for the head of the viewer, so that a zoomed picture can be moved out from under it. */
const TOP_PADDING = 60;

/** Whether the pointer is close to the left or right edge, where a press moves to another picture and doesn't zoom. */
export function isInSideZone({ pageX, pageY }: Pick<GestureEvent, 'pageX' | 'pageY'>) {
  const { width, height } = viewportTracker.get();
  const zoneWidth = HAS_COARSE_POINTER ? SIDE_ZONE_TOUCH_WIDTH : width * SIDE_ZONE_SHARE;
  return pageY < height - BOTTOM_BAND && (pageX < zoneWidth || pageX > width - zoneWidth);
}

/** Handles fingers, mouse and wheel on the shown slide: changing the picture, zooming, moving and closing. */
export function makeSlideGestures({
  motion,
  withAnimation,
  measureMedia,
  hasNeighbour,
  page,
  onMoveStart,
  onMoveEnd,
  onClick,
  onClose,
}: Options): GestureOptions {
  /** The position and zoom at the start of the gesture. */
  let start: Transform = AT_REST;
  let startedAt = 0;
  let media: MediaBox | undefined;
  let axis: 'x' | 'y' | undefined;
  let offset: Point = { x: 0, y: 0 };
  let lastStep: Point = { x: 0, y: 0 };
  let zoomCentre: Point | undefined;
  /** The wheel has already changed the picture. The rest of its events are ignored. */
  let isWheelDone = false;

  function settle(goal: Transform) {
    if (withAnimation) motion.moveTo(goal);
    else motion.jumpTo(goal);
  }

  function onCapture(event: GestureEvent) {
    const current = motion.getTransform();
    if (current.scale === 1) media = current.x === 0 && current.y === 0 ? measureMedia() : media;
    // Otherwise the browser would drag the image itself.
    else if (event.type === 'mousedown') event.preventDefault();

    start = current;
    startedAt = event.timeStamp;
    axis = undefined;
    offset = { x: 0, y: 0 };
    lastStep = offset;
    zoomCentre = undefined;
  }

  function onDrag(
    event: GestureEvent,
    startEvent: GestureEvent,
    { dragOffsetX, dragOffsetY }: DragOffsets,
    setBounds?: (isXReached: boolean, isYReached: boolean) => void,
  ) {
    if (isWheelDone || zoomCentre || isAtSystemEdge(startEvent)) return;

    lastStep = { x: dragOffsetX - offset.x, y: dragOffsetY - offset.y };
    offset = { x: dragOffsetX, y: dragOffsetY };

    if (start.scale !== 1) pan(event, setBounds);
    else if (event.type !== 'mousemove') swipe(event);
  }

  function pan(event: GestureEvent, setBounds?: (isXReached: boolean, isYReached: boolean) => void) {
    const wanted = { x: start.x + offset.x, y: start.y + offset.y, scale: start.scale };
    // A finger can pull the picture beyond its limit, and it springs back on release.
    const isFree = event.type === 'touchmove';
    const shown = isFree ? wanted : keepInView(wanted, media, viewportTracker.get(), TOP_PADDING);
    motion.jumpTo(shown);
    setBounds?.(shown.x !== wanted.x, shown.y !== wanted.y);
  }

  function swipe(event: GestureEvent) {
    axis ??= chooseAxis();
    if (!axis) return;

    const { width, height } = viewportTracker.get();
    onMoveStart();
    if (axis === 'x') {
      const maxOffset = width + SLIDE_GAP;
      motion.jumpTo({ ...AT_REST, x: clampValue(start.x + offset.x, -maxOffset, maxOffset) });
    } else {
      motion.jumpTo({ ...AT_REST, y: clampValue(start.y + offset.y, -height, height) });
    }

    if (event.type === 'wheel' && Math.abs(offset[axis]) > WHEEL_SWIPE) {
      onMoveEnd();
      finishSwipe();
      isWheelDone = true;
    }
  }

  function chooseAxis() {
    const [x, y] = [Math.abs(offset.x), Math.abs(offset.y)];
    // Without a clear direction, the slide doesn't move. After
    // such a small movement, nothing would return it to its place.
    if (Math.max(x, y) < MIN_DRAG_PX) return undefined;
    return start.x !== 0 || x > y ? 'x' : 'y';
  }

  function onZoom(_event: GestureEvent, zoom: GestureZoom) {
    zoomCentre = { x: zoom.initialCenterX, y: zoom.initialCenterY };
    const scale = zoom.zoom ?? clampValue(start.scale * zoom.zoomFactor, MIN_PINCH_ZOOM, MAX_PINCH_ZOOM);
    const { x, y } = zoomAround(start, zoomCentre, scale);
    const moved = { x: x + zoom.dragOffsetX, y: y + zoom.dragOffsetY, scale };
    motion.jumpTo(keepInView(moved, media, viewportTracker.get()));
  }

  function onRelease(event: GestureEvent) {
    if (isWheelDone) {
      isWheelDone = false;
      return;
    }

    // The first of two fingers may have started to move the slide, which pauses a video.
    onMoveEnd();
    if (event.type === 'mouseup') ignoreNextClick();

    const current = motion.getTransform();
    if (current.scale > 1) finishPan(event, current);
    else if (current.scale < 1) settle(AT_REST);
    else finishSwipe();
  }

  function finishPan(event: GestureEvent, current: Transform) {
    let goal = current;
    if (current.scale > MAX_ZOOM) {
      goal = zoomAround(current, zoomCentre ?? getViewportCentre(), MAX_ZOOM);
    } else if (!zoomCentre && event.type !== 'wheel') {
      goal = { ...current, x: current.x + getPush('x', event), y: current.y + getPush('y', event) };
    }
    settle(keepInView(goal, media, viewportTracker.get(), TOP_PADDING));
  }

  /** Returns how far a picture keeps sliding if it is released while moving. */
  function getPush(along: 'x' | 'y', { timeStamp }: GestureEvent) {
    const distance = Math.abs(offset[along]);
    const speed = distance / Math.max(timeStamp - startedAt, 1);
    return distance * speed * INERTIA * lastStep[along];
  }

  function finishSwipe() {
    if (!axis) return;

    if (axis === 'y' && Math.abs(offset.y) >= MIN_SWIPE) {
      onClose();
      return;
    }

    const direction = offset.x < 0 ? 1 : -1;
    const isTurnedBack = Math.sign(lastStep.x) === direction;
    if (axis === 'x' && Math.abs(offset.x) >= MIN_SWIPE && !isTurnedBack && hasNeighbour(direction)) page(direction);
    else settle(AT_REST);
  }

  function onDoubleClick(event: GestureEvent, { centerX, centerY }: { centerX: number; centerY: number }) {
    // With a mouse, the first click has already closed the viewer.
    if ((event.type !== 'wheel' && !HAS_COARSE_POINTER) || isInSideZone({ pageX: centerX, pageY: centerY })) return;

    const isZoomed = motion.getTransform().scale !== 1;
    const zoomed = zoomAround(AT_REST, { x: centerX, y: centerY }, DOUBLE_TAP_ZOOM);
    settle(isZoomed ? AT_REST : keepInView(zoomed, media, viewportTracker.get()));
  }

  return {
    isNotPassive: true,
    withNativeDrag: true,
    withWheelDrag: true,
    excludedClosestSelector: '.MediaViewerFooter, .ZoomControls, .VideoPlayerControls',
    initialZoom: motion.getTransform().scale,
    maxZoom: MAX_ZOOM,
    doubleTapZoom: DOUBLE_TAP_ZOOM,
    onCapture,
    onDrag,
    onZoom,
    onRelease,
    onClick,
    onDoubleClick,
  };
}

/** At the edges of the screen, iOS itself handles the swipe and goes back in history. */
function isAtSystemEdge(event: GestureEvent) {
  if (!PLATFORM_IS_IOS || !('touches' in event)) return false;
  return event.pageX <= IOS_EDGE || event.pageX >= viewportTracker.get().width - IOS_EDGE;
}

/** After a drag, browsers send a click, which would pause or start the video. */
function ignoreNextClick() {
  const listeners = new AbortController();
  window.addEventListener('click', stopPropagation, { capture: true, signal: listeners.signal });
  setTimeout(() => listeners.abort());
}

function getViewportCentre(): Point {
  const { width, height } = viewportTracker.get();
  return { x: width / 2, y: height / 2 };
}
