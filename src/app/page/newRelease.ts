import { FIRST_SCRIPT } from '../../shared/appFiles';
import { type NoneToVoid, throttle } from '../../shared/schedulers';

const RELOAD_STORAGE_KEY = 'pv-version-reload';
const MIN_RELOAD_PAUSE_MS = 5 * 60_000;
const GUARD_CHECK_INTERVAL_MS = 1000;
const MIN_SEARCH_PAUSE_MS = 10_000;

const reloadGuards = new Set<() => boolean>();
let timer: ReturnType<typeof setTimeout> | undefined;

/**
 * Lets the page wait for a new release as long as `isNeeded` says that a reload would cut something off, such as a
 * call. The returned function removes the guard.
 */
export function addReloadGuard(isNeeded: () => boolean): NoneToVoid {
  reloadGuards.add(isNeeded);
  return () => void reloadGuards.delete(isNeeded);
}

/** Calls `reload` once it cuts nothing off. Returns false if it has to wait for that. */
export function reloadWhenFree(reload: NoneToVoid): boolean {
  clearTimeout(timer);
  const isFree = ![...reloadGuards].some((isNeeded) => isNeeded());
  if (isFree) reload();
  else timer = setTimeout(() => reloadWhenFree(reload), GUARD_CHECK_INTERVAL_MS);
  return isFree;
}

/**
 * Returns false if the page stays for now, or was reloaded just before. During a release, some servers still deliver
 * the previous version, and two tabs could otherwise reload each other forever.
 */
export function reloadForVersion(): boolean {
  const pause = Date.now() - Number(sessionStorage.getItem(RELOAD_STORAGE_KEY));
  if (Math.abs(pause) < MIN_RELOAD_PAUSE_MS) return false;
  return reloadWhenFree(() => {
    sessionStorage.setItem(RELOAD_STORAGE_KEY, String(Date.now()));
    window.location.reload();
  });
}

/** Reloads the page if its site has got another release in the meantime. */
export const findNewRelease = throttle(async () => {
  const page = await fetch(window.location.pathname, { cache: 'no-cache' })
    .then((response) => response.text())
    .catch(() => '');
  const [script] = FIRST_SCRIPT.exec(page) ?? [];
  if (script && !document.querySelector(`script[src$="${script}"]`)) reloadForVersion();
}, MIN_SEARCH_PAUSE_MS);
