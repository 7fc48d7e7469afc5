import { makeCallbackSet } from '../shared/callbackSet';
import type { NoneToVoid } from '../shared/schedulers';

const startCallbacks = makeCallbackSet();
const endCallbacks = makeCallbackSet();

let isForegroundPlayback = false;

export function getIsForegroundPlayback() {
  return isForegroundPlayback;
}

/** Something plays in front of the page (a story, a viewer): other players yield until the returned function is called. */
export function startForegroundPlayback() {
  if (!isForegroundPlayback) {
    isForegroundPlayback = true;
    startCallbacks.runCallbacks();
  }

  return endForegroundPlayback;
}

function endForegroundPlayback() {
  if (!isForegroundPlayback) return;
  isForegroundPlayback = false;
  endCallbacks.runCallbacks();
}

/** Calls `onStart` at once when something plays already. Returns the remover of both callbacks. */
export function listenToForegroundPlayback(onStart: NoneToVoid, onEnd: NoneToVoid) {
  if (isForegroundPlayback) onStart();
  startCallbacks.addCallback(onStart);
  endCallbacks.addCallback(onEnd);

  return () => {
    startCallbacks.removeCallback(onStart);
    endCallbacks.removeCallback(onEnd);
  };
}
