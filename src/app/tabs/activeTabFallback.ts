// For browsers in which tabs can't send messages to each other. Only the newest tab stays active.
import { safeExec } from '../../framework';
import type { NoneToVoid } from '../../shared/schedulers';

const STORAGE_KEY = 'pv-active-tab';
const CHECK_INTERVAL_MS = 2000;

safeExec(() => localStorage.setItem(STORAGE_KEY, String(Date.now() + Math.random())));

/** If the storage is full, this is the value of an earlier tab. */
const ownValue = localStorage.getItem(STORAGE_KEY);

/** Calls back when a newer tab has started. */
export function setInactiveTabCallback(callback: NoneToVoid) {
  const interval = setInterval(() => {
    if (localStorage.getItem(STORAGE_KEY) === ownValue) return;
    clearInterval(interval);
    callback();
  }, CHECK_INTERVAL_MS);
}
