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

/** Runs all callbacks, even when one of them throws: callbacks of one frame have nothing to do with each other. */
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

/**
 * Runs the callback before the page closes, and before earlier callbacks unless `shouldAddToEnd` is set. Returns a
 * function that removes it.
 */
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

/**
 * Has the browser ask the user before the page closes, as long as `isNeeded` says that something would be lost. The
 * returned function removes the guard.
 */
export function addUnloadGuard(isNeeded: () => boolean): NoneToVoid {
  const guards = followUnload();
  guards.push(isNeeded);
  return () => {
    guards.splice(guards.indexOf(isNeeded), 1);
  };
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
  // When the user was asked, the callbacks wait for `pagehide`: a user who stays needs a page that still works.
  globalThis.addEventListener('pagehide', () => {
    if (isUserAsked) runEach(beforeUnloadCallbacks);
  });
  unloadGuards = guards;
  return guards;
}
