import { LASTING_APP_FILES } from '../shared/appFiles';
import { Bundles, loadBundle } from './bundles';

/** Fetches what people need who lose their line now, also if they load the page again. */
export async function prepareForOffline() {
  try {
    await loadBundle(Bundles.Extra);
    if (navigator.serviceWorker?.controller) await fillFileCache();
  } catch {
    // The line is lost already, or the browser keeps nothing: files are then asked for when they are needed.
  }
}

/** On a first visit and after each release the service worker has not seen the files with which the page began. */
async function fillFileCache() {
  const { origin, pathname } = window.location;
  const loadedFiles = performance.getEntriesByType('resource').map(({ name }) => name);
  const lastingFiles = loadedFiles.filter((url) => url.startsWith(`${origin}/`) && LASTING_APP_FILES.test(url));
  for (const url of new Set([origin + pathname, ...lastingFiles])) {
    // It keeps all that passes by it.
    if (!(await caches.match(url, { ignoreVary: true }))) await fetch(url);
  }
}
