import { makeCallbackSet } from '../shared/callbackSet';
import type { NoneToVoid } from '../shared/schedulers';

const DEFAULT_DURATION_MS = 1000;

const startCallbacks = makeCallbackSet();
const endCallbacks = makeCallbackSet();

let endTimer: ReturnType<typeof setTimeout> | undefined;

export function isHeavyAnimationRunning() {
  return endTimer !== undefined;
}

/**
 * Tells the whole page to put off what can wait (renders of containers, intersection entries) while something
 * moves on the screen. The flag falls after the duration or when the returned function is called.
 */
export function startHeavyAnimation(duration = DEFAULT_DURATION_MS) {
  const wasRunning = isHeavyAnimationRunning();
  clearTimeout(endTimer);
  endTimer = setTimeout(endHeavyAnimation, duration);
  if (!wasRunning) startCallbacks.runCallbacks();

  return endHeavyAnimation;
}

function endHeavyAnimation() {
  if (!isHeavyAnimationRunning()) return;

  clearTimeout(endTimer);
  endTimer = undefined;
  endCallbacks.runCallbacks();
}

/** Calls `onStart` at once when an animation is running. Returns the remover of both callbacks. */
export function listenToHeavyAnimation(onStart?: NoneToVoid, onEnd?: NoneToVoid) {
  if (onStart) {
    if (isHeavyAnimationRunning()) onStart();
    startCallbacks.addCallback(onStart);
  }
  if (onEnd) endCallbacks.addCallback(onEnd);

  return () => {
    if (onStart) startCallbacks.removeCallback(onStart);
    if (onEnd) endCallbacks.removeCallback(onEnd);
  };
}
