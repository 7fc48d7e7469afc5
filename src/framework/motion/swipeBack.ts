import { clampValue } from '../../shared/numbers';
import type { NoneToVoid } from '../../shared/schedulers';
import { queueMeasureTask, queueMutateTask } from '../domPhases';
import { getTranslateFunction } from '../hooks/page/useTranslateFunction';
import { PLATFORM_IS_IOS } from '../page/environment';
import { animateValue, onAnimationFinished } from './animation';
import { timingFunctions } from './easing';
import { attachGestureCapture, type DragOffsets, GestureDirection } from './gestures';

const SWIPE_THRESHOLD = 10;
const COMPLETION_DURATION_MS = 300;
// Release builds shorten "translateX" to "translate".
const TRANSLATION = /translate([XY]?)\((-?\d+)(%|px)\)/;

type SwipeBackOptions = {
  excludedClosestSelector?: string;
  selectorToPreventScroll?: string;
  onStart: NoneToVoid;
  onCancel?: NoneToVoid;
};

type Translation = { axis: 'X' | 'Y'; amount: number; unit: string };

// One component follows the finger, and another animates the screens. They share these variables.
let swipeStart: DragOffsets | undefined;
let updateProgress: ((offsets: DragOffsets) => void) | undefined;
let releaseTransition: ((onCancel?: NoneToVoid) => void) | undefined;
let cancelCompletion: NoneToVoid | undefined;

/** Lets a swipe start a transition between two screens. On iOS, the screens follow the finger until it is lifted. */
export function attachSwipeBack(element: HTMLElement, { onStart, onCancel, ...selectors }: SwipeBackOptions) {
  let isOwnSwipe = false;

  function release() {
    if (!isOwnSwipe) return;

    isOwnSwipe = false;
    swipeStart = undefined;
    releaseTransition?.(onCancel);
    updateProgress = undefined;
    releaseTransition = undefined;
  }

  const detach = attachGestureCapture(element, {
    ...selectors,
    swipeThreshold: SWIPE_THRESHOLD,
    onSwipe(_event, direction, offsets) {
      const back = getTranslateFunction().isRtl ? GestureDirection.Left : GestureDirection.Right;
      if (direction !== back) return false;

      if (PLATFORM_IS_IOS) {
        isOwnSwipe = true;
        swipeStart = offsets;
      }
      onStart();
      return true;
    },
    onDrag(_event, _startEvent, offsets) {
      if (swipeStart) updateProgress?.(offsets);
    },
    onRelease: release,
  });

  return () => {
    detach();
    // The finger may still be down. Without a release, every later transition would wait for it.
    release();
  };
}

/**
 * Lets the finger that started a transition control its progress. `onDone` runs only when the swipe is reverted or
 * interrupted; a completed one ends with its animation, like any other transition.
 */
export function finishSwipeTransition(outgoing: HTMLElement, incoming: HTMLElement, onDone: NoneToVoid) {
  cancelCompletion?.();

  const start = swipeStart;
  if (!start) return;

  const target = findTargetTranslation(outgoing);
  if (!target) return;

  const elements = [outgoing, incoming];
  const animations = elements.flatMap((element) => element.getAnimations());
  for (const animation of animations) animation.pause();
  for (const element of elements) element.style.animationTimingFunction = 'linear';

  let progress = 0;
  let isForward = true;

  function applyProgress(newProgress: number) {
    progress = newProgress;
    for (const animation of animations) {
      animation.currentTime = Number(animation.effect!.getComputedTiming().duration) * newProgress;
    }
  }

  function cleanUp() {
    for (const animation of animations) animation.cancel();
    queueMutateTask(() => {
      for (const element of elements) element.style.animationTimingFunction = '';
    });
  }

  function release(onCancel?: NoneToVoid) {
    const isReverting = !isForward;
    if (!isReverting) onAnimationFinished(outgoing, cleanUp);

    cancelCompletion = animateValue({
      from: progress,
      to: isReverting ? 0 : 1,
      duration: COMPLETION_DURATION_MS,
      timing: timingFunctions.easeOutCubic,
      onUpdate: applyProgress,
      onEnd(isCancelled) {
        cancelCompletion = undefined;
        if (!isReverting && !isCancelled) return;
        cleanUp();
        onDone();
        onCancel?.();
      },
    });
  }

  queueMeasureTask(() => {
    const matrix = new DOMMatrixReadOnly(getComputedStyle(outgoing).transform);
    const position = target.axis === 'X' ? matrix.e : matrix.f;
    const size = target.axis === 'X' ? outgoing.offsetWidth : outgoing.offsetHeight;
    const distance = (target.unit === 'px' ? target.amount : (target.amount / 100) * size) - position;
    const offsetKey = `dragOffset${target.axis}` as const;

    // If the finger has been lifted since, no gesture event will come to resume the paused animations.
    if (swipeStart !== start) {
      release();
      return;
    }

    updateProgress = (offsets) => {
      const newProgress = clampValue((offsets[offsetKey] - start[offsetKey]) / distance, 0, 1);
      isForward = newProgress > progress;
      applyProgress(newProgress);
    };
    releaseTransition = release;
  });
}

function findTargetTranslation(element: HTMLElement): Translation | undefined {
  for (const { effect } of element.getAnimations()) {
    if (!(effect instanceof KeyframeEffect)) continue;

    for (const keyframe of effect.getKeyframes()) {
      const match = keyframe.computedOffset === 1 && String(keyframe.transform).match(TRANSLATION);
      if (match) return { axis: match[1] === 'Y' ? 'Y' : 'X', amount: Number(match[2]), unit: match[3] };
    }
  }
  return undefined;
}
