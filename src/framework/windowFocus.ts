import { makeCallbackSet } from '../shared/callbackSet';
import type { NoneToVoid } from '../shared/schedulers';

const blurCallbacks = makeCallbackSet();
const focusCallbacks = makeCallbackSet();

let isUnfocused = false;

if (typeof window !== 'undefined') {
  isUnfocused = !document.hasFocus();

  window.addEventListener('blur', () => {
    // Some browsers repeat the event when the user changes from one other window to the next.
    if (isUnfocused) return;
    isUnfocused = true;
    blurCallbacks.runCallbacks();
  });
  window.addEventListener('focus', () => {
    isUnfocused = false;
    focusCallbacks.runCallbacks();
  });
}

export function isWindowUnfocused() {
  return isUnfocused;
}

/** Calls `onBlur` at once when the window has no focus. Returns the remover of both callbacks. */
export function listenToWindowFocus(onBlur: NoneToVoid, onFocus: NoneToVoid) {
  if (isUnfocused) onBlur();
  blurCallbacks.addCallback(onBlur);
  focusCallbacks.addCallback(onFocus);

  return () => {
    blurCallbacks.removeCallback(onBlur);
    focusCallbacks.removeCallback(onFocus);
  };
}
