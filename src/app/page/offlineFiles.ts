import { ensureLottiePlayer } from '../../lib/stickerPlayer';
import { APP_FILES_CACHE_PREFIX, isRequestedFile, LASTING_APP_FILES } from '../../shared/appFiles';
import { Bundles, loadBundle } from '../bundles';
import { waitForFreeLine } from '../freeLine';

declare global {
  interface Navigator {
    /** Not in all browsers. */
    connection?: { saveData?: boolean };
  }
}

/** Loads the files that are needed if the connection is lost, even if the page is reloaded then. */
export async function prepareForOffline() {
  // If this fails, files still load when they are needed.
  if (navigator.serviceWorker?.controller) await fillFileCache().catch(() => {});
  if (navigator.connection?.saveData) return;
  for (const load of [() => loadBundle(Bundles.Extra), () => loadBundle(Bundles.Calls), ensureLottiePlayer]) {
    await waitForFreeLine(Number.POSITIVE_INFINITY);
    await load().catch(() => {});
  }
}

/**
 * Lets the service worker keep all files of the app. On a first visit and after
 * each release, it hasn't seen the files with which the page started, so these
 * come first. The page itself follows, and then files that have not been used yet,
 * unless the user wants to save data.
 */
async function fillFileCache() {
  const { origin, pathname } = window.location;
  const loadedFiles = performance.getEntriesByType('resource').map(({ name }) => name);
  const isLasting = (url: string) => url.startsWith(`${origin}/`) && LASTING_APP_FILES.test(url);
  const unusedFiles = navigator.connection?.saveData ? [] : await fetchFileList();
  const files = [...loadedFiles.filter(isLasting), origin + pathname, ...unusedFiles.filter(isLasting)];
  const cacheName = (await caches.keys()).findLast((name) => name.startsWith(APP_FILES_CACHE_PREFIX));
  for (const url of new Set(files)) {
    const stored = await caches.match(url, { cacheName, ignoreVary: true });
    if (stored && isRequestedFile(url, stored)) continue;
    await waitForFreeLine(Number.POSITIVE_INFINITY);
    // The service worker stores the answer to each request, so requesting a file is enough.
    await fetch(url);
  }
}

async function fetchFileList() {
  try {
    const names: string[] = await (await fetch('files.json', { cache: 'no-cache' })).json();
    return names.map((name) => new URL(name, document.baseURI).href);
  } catch {
    return []; // only a release has such a list
  }
}
