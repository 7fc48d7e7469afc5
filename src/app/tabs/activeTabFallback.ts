// Where tabs can't talk to each other the newest one wins.
import { HAS_BROADCAST_CHANNEL } from '../../framework';
import type { NoneToVoid } from '../../shared/schedulers';

const STORAGE_KEY = 'pv-active-tab';
const CHECK_INTERVAL_MS = 2000;

const ownValue = String(Date.now() + Math.random());
let handleInactive: NoneToVoid | undefined;

localStorage.setItem(STORAGE_KEY, ownValue);
const interval = setInterval(() => {
  if (localStorage.getItem(STORAGE_KEY) === ownValue || HAS_BROADCAST_CHANNEL || !handleInactive) return;
  clearInterval(interval);
  handleInactive();
}, CHECK_INTERVAL_MS);

export function setInactiveTabCallback(callback: NoneToVoid) {
  handleInactive = callback;
}
