import { makeCallbackSet } from '../shared/callbackSet';
import type { NoneToVoid } from '../shared/schedulers';

/** A state of the whole page that lasts for a while. Callbacks hear when it begins and when it ends. */
function makePageFlag() {
  const startCallbacks = makeCallbackSet();
  const endCallbacks = makeCallbackSet();
  let isSet = false;

  return {
    isSet: () => isSet,
    set() {
      if (isSet) return;
      isSet = true;
      startCallbacks.runCallbacks();
    },
    clear() {
      if (!isSet) return;
      isSet = false;
      endCallbacks.runCallbacks();
    },
    /** Calls `onStart` at once when the flag is set. Returns a function that removes both callbacks. */
    listen(onStart: NoneToVoid, onEnd: NoneToVoid) {
      if (isSet) onStart();
      startCallbacks.addCallback(onStart);
      endCallbacks.addCallback(onEnd);

      return () => {
        startCallbacks.removeCallback(onStart);
        endCallbacks.removeCallback(onEnd);
      };
    },
  };
}

export type PageFlag = ReturnType<typeof makePageFlag>;

export const heavyAnimation = makePageFlag();
export const foregroundPlayback = makePageFlag();
export const unfocusedWindow = makePageFlag();

const HEAVY_ANIMATION_MS = 1000;
let heavyAnimationTimer: ReturnType<typeof setTimeout> | undefined;

export const isHeavyAnimationRunning = heavyAnimation.isSet;

/**
 * Tells the whole page to put off what can wait (renders of containers, intersection entries) while something
 * moves on the screen. The flag falls after the duration or when the returned function is called.
 */
export function startHeavyAnimation(duration = HEAVY_ANIMATION_MS) {
  clearTimeout(heavyAnimationTimer);
  heavyAnimationTimer = setTimeout(heavyAnimation.clear, duration);
  heavyAnimation.set();
  return endHeavyAnimation;
}

function endHeavyAnimation() {
  clearTimeout(heavyAnimationTimer);
  heavyAnimation.clear();
}

export const getIsForegroundPlayback = foregroundPlayback.isSet;

/** Tells other players to pause while a story or the media viewer plays, until the returned function is called. */
export function startForegroundPlayback() {
  foregroundPlayback.set();
  return foregroundPlayback.clear;
}

export const isWindowUnfocused = unfocusedWindow.isSet;

const FRAME_FOCUS_CHECK_MS = 500;
let frameFocusTimer: ReturnType<typeof setTimeout> | undefined;

if (typeof window !== 'undefined') {
  if (!document.hasFocus()) unfocusedWindow.set();
  window.addEventListener('blur', followFocus);
  window.addEventListener('focus', () => {
    clearTimeout(frameFocusTimer);
    unfocusedWindow.clear();
  });
}

/**
 * A frame takes the focus from this page although the user still sees both, and no event tells when the window is left
 * from there or entered again. So pages with frames check their focus regularly.
 */
function followFocus() {
  clearTimeout(frameFocusTimer);
  const hasFrames = window.length > 0;
  if (hasFrames && document.hasFocus()) unfocusedWindow.clear();
  else unfocusedWindow.set();
  if (hasFrames) frameFocusTimer = setTimeout(followFocus, FRAME_FOCUS_CHECK_MS);
}
