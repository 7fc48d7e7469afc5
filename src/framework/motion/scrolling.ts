import { SCROLL_MAX_DURATION } from '../../shared/constants';
import { FocusDirection } from '../../shared/enums';
import { clampValue } from '../../shared/numbers';
import type { NoneToVoid } from '../../shared/schedulers';
import { queueMeasureTask, queueMutateTask } from '../domPhases';
import { PLATFORM_IS_ANDROID } from '../page/environment';
import { startHeavyAnimation } from '../pageFlags';
import { services } from '../services';
import { type AnimationToken, animateSingle, cancelSingleAnimation } from './animation';

const SCROLL_MIN_DURATION = 300;
const SCROLL_MAX_DISTANCE = 750; // px
const SCROLL_SHORT_DISTANCE = 300; // px
const HORIZONTAL_DURATION_MS = 300;
/** Browsers round scroll positions, so smaller differences don't count as scrolling. */
const ROUNDING_PX = 1;
const SHORT_EASE_POWER = 3.5;
const LONG_EASE_POWER = 6.5;

export type ScrollPosition = 'start' | 'end' | 'nearest' | 'center' | 'centerOrTop';

type ScrollArguments = [
  container: HTMLElement,
  element: HTMLElement,
  position: ScrollPosition,
  margin?: number,
  maxDistance?: number,
  focusDirection?: FocusDirection,
  forcedDuration?: number,
  shouldUseNormalHeight?: boolean,
];

let lastArguments: ScrollArguments | undefined;
let runningToken: AnimationToken | undefined;

/**
 * Scrolls an element into view. Has to be called in the measure phase: it reads the layout at once and
 * writes in the mutate phase. With `shouldReturnStep`, it returns the function that writes, so that the
 * caller can run it together with its own writes.
 */
export function animateScrollTop(...args: [...ScrollArguments, shouldReturnStep: true]): () => void;
export function animateScrollTop(...args: [...ScrollArguments, shouldReturnStep?: false]): undefined;
export function animateScrollTop(
  container: HTMLElement,
  element: HTMLElement,
  position: ScrollPosition,
  margin = 0,
  maxDistance = SCROLL_MAX_DISTANCE,
  focusDirection?: FocusDirection,
  forcedDuration?: number,
  shouldUseNormalHeight?: boolean,
  shouldReturnStep?: boolean,
) {
  lastArguments = [
    container,
    element,
    position,
    margin,
    maxDistance,
    focusDirection,
    forcedDuration,
    shouldUseNormalHeight,
  ];

  const { offsetHeight, scrollHeight, scrollTop } = container;
  const viewHeight = (shouldUseNormalHeight && Number(container.dataset.normalHeight)) || offsetHeight;
  const target = findTargetTop(container, element, position, margin, viewHeight);
  const start = findStartTop(scrollTop, target, maxDistance, focusDirection);
  const distance = Math.max(Math.min(target - start, scrollHeight - (start + viewHeight)), -start);
  const duration = chooseDuration(distance, focusDirection, forcedDuration);

  function step() {
    // A running animation would scroll the container away again.
    cancelSingleAnimation();
    if (Math.abs(distance) < 1) {
      container.scrollTop = start;
    } else if (duration === 0) {
      container.scrollTop = start + distance;
    } else {
      runScrollAnimation(container, start, distance, duration);
    }
  }

  if (shouldReturnStep) return step;
  queueMutateTask(step);
  return undefined;
}

function findTargetTop(
  container: HTMLElement,
  element: HTMLElement,
  position: ScrollPosition,
  margin: number,
  viewHeight: number,
) {
  const top = getTopInside(container, element);
  const height = element.offsetHeight;

  // Android rounds scroll positions down. Without the extra pixel, a line of the message above would be visible.
  if (position === 'start') return top - margin + (PLATFORM_IS_ANDROID ? 1 : 0);
  if (position === 'end') return top + height + margin - viewHeight;
  return height < viewHeight ? top + height / 2 - viewHeight / 2 : top - margin;
}

/** Returns the distance between the tops of container and element, whether elements between are positioned or not. */
function getTopInside(container: HTMLElement, element: HTMLElement) {
  let top = 0;
  let current: Element | null = element;
  while (current instanceof HTMLElement && current !== container && container.contains(current)) {
    top += current.offsetTop;
    current = current.offsetParent;
  }
  return current === container ? top : top - container.offsetTop;
}

/** For a long way, the container jumps most of it and animates only the last part. */
function findStartTop(current: number, target: number, maxDistance: number, direction?: FocusDirection) {
  if (direction === FocusDirection.Up) return target + maxDistance;
  if (direction === FocusDirection.Down) return Math.max(0, target - maxDistance);
  return clampValue(current, target - maxDistance, target + maxDistance);
}

function chooseDuration(distance: number, direction?: FocusDirection, forcedDuration?: number) {
  if (direction === FocusDirection.Static || !services.arePageTransitionsEnabled()) return 0;
  if (forcedDuration !== undefined) return forcedDuration;
  const share = Math.abs(distance) / SCROLL_MAX_DISTANCE;
  return SCROLL_MIN_DURATION + share * (SCROLL_MAX_DURATION - SCROLL_MIN_DURATION);
}

function runScrollAnimation(container: HTMLElement, start: number, distance: number, duration: number) {
  const end = start + distance;
  const startedAt = performance.now();
  const power = Math.abs(distance) <= SCROLL_SHORT_DISTANCE ? SHORT_EASE_POWER : LONG_EASE_POWER;

  container.scrollTop = start;
  startHeavyAnimation(duration);

  let position = start;
  const readIsTaken = () => {
    // The browser keeps the position within the list, which may have changed its size.
    const maxPosition = container.scrollHeight - container.offsetHeight;
    const knownPosition = clampValue(position, 0, maxPosition);
    return !token.isCancelled && Math.abs(container.scrollTop - knownPosition) > ROUNDING_PX;
  };
  const token = animateSingle(
    () => {
      const progress = Math.min((performance.now() - startedAt) / duration, 1);
      position = Math.round(end - distance * (1 - easeOut(progress, power)));
      container.scrollTop = position;

      const isRunning = progress < 1 && position !== Math.round(end);
      if (!isRunning) runningToken = undefined;
      return isRunning;
    },
    (step) => queueScrollStep(step, readIsTaken, cancelSingleAnimation),
  );
  runningToken = token;
}

/** Queues the next step of a scroll animation. It ends if somebody has scrolled since the last one. */
function queueScrollStep(step: NoneToVoid, readIsTaken: () => boolean, stop: NoneToVoid) {
  queueMeasureTask(() => {
    if (readIsTaken()) stop();
    else queueMutateTask(step);
  });
}

function easeOut(progress: number, power: number) {
  return 1 - (1 - progress) ** power;
}

/** Starts the animation in the measure phase of the next frame. `getScrollAim` returns the element before that, too. */
export function queueScrollAnimation(...args: ScrollArguments) {
  const [, element] = args;
  lastArguments = args;
  let isNextFrame = false;
  runningToken = animateSingle(() => {
    if (!isNextFrame) {
      isNextFrame = true;
      return true;
    }
    if (element.isConnected) animateScrollTop(...args);
    else runningToken = undefined;
    return false;
  }, queueMeasureTask);
}

function isScrollAnimationRunning() {
  return Boolean(runningToken && !runningToken.isCancelled);
}

/** The element that is being scrolled into view in the container. */
export function getScrollAim(container: HTMLElement) {
  const [currentContainer, element] = lastArguments ?? [];
  return isScrollAnimationRunning() && currentContainer === container ? element : undefined;
}

/** Starts a running scroll animation again, after a change of the layout has moved its target. */
export function restartScrollAnimation() {
  if (isScrollAnimationRunning()) queueScrollAnimation(...lastArguments!);
}

const horizontalStops = new WeakMap<HTMLElement, NoneToVoid>();

/** Resolves when the element has reached the target, or when a later call stops the animation. */
export function animateScrollLeft(element: HTMLElement, target: number, duration = HORIZONTAL_DURATION_MS) {
  horizontalStops.get(element)?.();

  const { scrollLeft, scrollWidth, offsetWidth } = element;
  const range = scrollWidth - offsetWidth;
  // In right-to-left languages, scroll positions go from 0 down.
  const isRtl = getComputedStyle(element).direction === 'rtl';
  const end = isRtl ? clampValue(target, -range, 0) : clampValue(target, 0, range);
  const distance = end - scrollLeft;
  if (distance === 0) return Promise.resolve();

  return new Promise<void>((resolve) => {
    const token: AnimationToken = { isCancelled: false };

    function stop() {
      token.isCancelled = true;
      horizontalStops.delete(element);
      queueMutateTask(() => {
        element.style.scrollSnapType = '';
      });
      resolve();
    }
    horizontalStops.set(element, stop);

    queueMutateTask(() => {
      if (token.isCancelled) return;

      const isInstant = duration === 0 || !services.arePageTransitionsEnabled();
      const startedAt = performance.now();
      element.style.scrollSnapType = 'none';
      let position = scrollLeft;
      const readIsTaken = () => !token.isCancelled && Math.abs(element.scrollLeft - position) > ROUNDING_PX;
      animateSingle(
        () => {
          const progress = isInstant ? 1 : Math.min((performance.now() - startedAt) / duration, 1);
          position = Math.round(end - distance * (1 - easeOut(progress, SHORT_EASE_POWER)));
          element.scrollLeft = position;
          if (progress < 1) return true;
          stop();
          return false;
        },
        (step) => queueScrollStep(step, readIsTaken, stop),
        token,
      );
    });
  });
}
