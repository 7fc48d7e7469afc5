import { APP_FILES_CACHE_PREFIX, LASTING_APP_FILES } from '../../shared/appFiles';
import { Bundles, loadBundle } from '../bundles';

/** Fetches what people need who lose their line now, also if they load the page again. */
export async function prepareForOffline() {
  // Without a line, or in a browser that keeps nothing, files are still asked for when they are needed.
  if (navigator.serviceWorker?.controller) await fillFileCache().catch(() => {});
  await loadBundle(Bundles.Extra).catch(() => {});
  await loadBundle(Bundles.Calls).catch(() => {});
}

/**
 * On a first visit and after each release the service worker has not seen the files with which the page began. They come
 * first, then the page, which is of no use without them, and then what nobody has opened yet.
 */
async function fillFileCache() {
  const { origin, pathname } = window.location;
  const loadedFiles = performance.getEntriesByType('resource').map(({ name }) => name);
  const isLasting = (url: string) => url.startsWith(`${origin}/`) && LASTING_APP_FILES.test(url);
  const files = [...loadedFiles.filter(isLasting), origin + pathname, ...(await fetchFileList()).filter(isLasting)];
  const cacheName = (await caches.keys()).findLast((name) => name.startsWith(APP_FILES_CACHE_PREFIX));
  for (const url of new Set(files)) {
    // The service worker keeps all that passes by it.
    if (!(await caches.match(url, { cacheName, ignoreVary: true }))) await fetch(url);
  }
}

async function fetchFileList() {
  try {
    const names: string[] = await (await fetch('files.json')).json();
    return names.map((name) => new URL(name, document.baseURI).href);
  } catch {
    return []; // only a release has such a list
  }
}
