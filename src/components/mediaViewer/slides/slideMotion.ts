/*
 * Keeps one transform in a signal, which is set at once or step by step by an animation. At most
 * one animation runs, since both ways of changing it stop the previous one.
 */
import { animateValue, makeSignal, timingFunctions } from '../../../framework';
import type { NoneToVoid } from '../../../shared/schedulers';
import { AT_REST, type Transform } from './transform';

export type SlideMotion = ReturnType<typeof makeSlideMotion>;

const DURATION_MS = 350;

/** Holds the position and zoom of the shown slide, and animates their changes. */
export function makeSlideMotion() {
  const [getTransform, setTransform] = makeSignal<Transform>(AT_REST);
  let stopAnimation: NoneToVoid | undefined;

  function stop() {
    stopAnimation?.();
    stopAnimation = undefined;
  }

  function jumpTo(transform: Transform) {
    // Otherwise a running animation would overwrite this value with its next update.
    stop();
    setTransform(transform);
  }

  // Paging passes its own `from`, because the new slide starts beside the window.
  function moveTo(goal: Transform, from = getTransform()) {
    stop();
    stopAnimation = animateValue({
      from: [from.x, from.y, from.scale],
      to: [goal.x, goal.y, goal.scale],
      duration: DURATION_MS,
      timing: timingFunctions.easeOutCubic,
      onUpdate: ([x, y, scale]) => setTransform({ x, y, scale }),
    });
  }

  return { getTransform, stop, jumpTo, moveTo };
}
