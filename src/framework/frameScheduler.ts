import { type NoneToVoid, scheduleAtTickEnd } from '../shared/schedulers';
import { handleError } from './safeExecution';

// Frames do not come while the window is hidden. Updates that must go on there wait no longer than this.
const FRAME_FALLBACK_MS = 35;

let frameCallbacks: Set<NoneToVoid> | undefined;
let fallbackCallbacks: Set<NoneToVoid> | undefined;
let fallbackTimer: ReturnType<typeof setTimeout> | undefined;

/** Runs the callback once in the next animation frame; with the fallback, after 35 ms at the latest. */
export function scheduleAnimationFrame(callback: NoneToVoid, withTimerFallback = false) {
  if (frameCallbacks) {
    frameCallbacks.add(callback);
  } else {
    frameCallbacks = new Set([callback]);
    requestAnimationFrame(runFrameCallbacks);
  }

  if (!withTimerFallback) return;

  fallbackCallbacks ??= new Set();
  fallbackCallbacks.add(callback);
  fallbackTimer ??= setTimeout(runFallbackCallbacks, FRAME_FALLBACK_MS);
}

function runFrameCallbacks() {
  const callbacks = frameCallbacks!;
  frameCallbacks = undefined;
  fallbackCallbacks = undefined;
  clearTimeout(fallbackTimer);
  fallbackTimer = undefined;

  runEach(callbacks);
}

function runFallbackCallbacks() {
  const callbacks = fallbackCallbacks!;
  fallbackCallbacks = undefined;
  fallbackTimer = undefined;
  for (const callback of callbacks) {
    frameCallbacks?.delete(callback);
  }

  runEach(callbacks);
}

/** Those who share a frame know nothing of each other: one that fails must not take the rest along. */
function runEach(callbacks: Iterable<NoneToVoid>) {
  for (const callback of callbacks) {
    try {
      callback();
    } catch (error) {
      handleError(error);
    }
  }
}

export function runWhenIdle(callback: NoneToVoid, timeout?: number) {
  // Safari has no idle callbacks.
  if (typeof requestIdleCallback === 'function') {
    requestIdleCallback(() => callback(), { timeout });
  } else {
    scheduleAtTickEnd(callback);
  }
}

let beforeUnloadCallbacks: NoneToVoid[] = [];
let unloadGuards: (() => boolean)[] | undefined;

/** Runs the callback before the page goes, ahead of the earlier ones unless it asks for the end. Returns its remover. */
export function addBeforeUnloadCallback(callback: NoneToVoid, shouldAddToEnd = false) {
  followUnload();
  if (shouldAddToEnd) {
    beforeUnloadCallbacks.push(callback);
  } else {
    beforeUnloadCallbacks.unshift(callback);
  }

  return () => {
    beforeUnloadCallbacks = beforeUnloadCallbacks.filter((current) => current !== callback);
  };
}

/** Lets the browser ask the user before the page goes, as long as something would be lost with it. */
export function addUnloadGuard(isNeeded: () => boolean) {
  followUnload().push(isNeeded);
}

function followUnload() {
  if (unloadGuards) return unloadGuards;

  const guards: (() => boolean)[] = [];
  let isUserAsked = false;
  globalThis.addEventListener('beforeunload', (event) => {
    isUserAsked = guards.some((isNeeded) => isNeeded());
    if (isUserAsked) event.preventDefault();
    else runEach(beforeUnloadCallbacks);
  });
  // Who stays goes on with a page that has not taken its leave.
  globalThis.addEventListener('pagehide', () => {
    if (isUserAsked) runEach(beforeUnloadCallbacks);
  });
  unloadGuards = guards;
  return guards;
}
