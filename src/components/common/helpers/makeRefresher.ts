import { type NoneToVoid, throttle } from '../../../shared/schedulers';

const INTERVAL_MS = 60_000;

/**
 * Returns a function that a screen calls when it opens. What is missing is loaded at once, and everything else at most
 * once a minute.
 */
export function makeRefresher(load: NoneToVoid) {
  const refresh = throttle(load, INTERVAL_MS);
  return (isLoaded: boolean) => (isLoaded ? refresh() : load());
}
