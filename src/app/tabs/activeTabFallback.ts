// Where tabs can't talk to each other the newest one wins.
import type { NoneToVoid } from '../../shared/schedulers';

const STORAGE_KEY = 'pv-active-tab';
const CHECK_INTERVAL_MS = 2000;

const ownValue = String(Date.now() + Math.random());

localStorage.setItem(STORAGE_KEY, ownValue);

/** Calls back once a newer tab has started. */
export function setInactiveTabCallback(callback: NoneToVoid) {
  const interval = setInterval(() => {
    if (localStorage.getItem(STORAGE_KEY) === ownValue) return;
    clearInterval(interval);
    callback();
  }, CHECK_INTERVAL_MS);
}
