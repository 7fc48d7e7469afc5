// Where tabs can't talk to each other the newest one wins.
import { safeExec } from '../../framework';
import type { NoneToVoid } from '../../shared/schedulers';

const STORAGE_KEY = 'pv-active-tab';
const CHECK_INTERVAL_MS = 2000;

safeExec(() => localStorage.setItem(STORAGE_KEY, String(Date.now() + Math.random())));

/** That of an earlier tab where the storage has no room for another. */
const ownValue = localStorage.getItem(STORAGE_KEY);

/** Calls back once a newer tab has started. */
export function setInactiveTabCallback(callback: NoneToVoid) {
  const interval = setInterval(() => {
    if (localStorage.getItem(STORAGE_KEY) === ownValue) return;
    clearInterval(interval);
    callback();
  }, CHECK_INTERVAL_MS);
}
