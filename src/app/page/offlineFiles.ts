import { LASTING_APP_FILES } from '../../shared/appFiles';
import { Bundles, loadBundle } from '../bundles';

/** Fetches what people need who lose their line now, also if they load the page again. */
export async function prepareForOffline() {
  // Without a line, or in a browser that keeps nothing, files are still asked for when they are needed.
  if (navigator.serviceWorker?.controller) await fillFileCache().catch(() => {});
  await loadBundle(Bundles.Extra).catch(() => {});
  await loadBundle(Bundles.Calls).catch(() => {});
}

/** On a first visit and after each release the service worker has not seen the files with which the page began. */
async function fillFileCache() {
  const { origin, pathname } = window.location;
  const loadedFiles = performance.getEntriesByType('resource').map(({ name }) => name);
  const lastingFiles = loadedFiles.filter((url) => url.startsWith(`${origin}/`) && LASTING_APP_FILES.test(url));
  // The page itself comes last: it is of no use without its files.
  for (const url of new Set([...lastingFiles, ...(await fetchRoomFiles()), origin + pathname])) {
    // The service worker keeps all that passes by it.
    if (!(await caches.match(url, { ignoreVary: true }))) await fetch(url);
  }
}

/** What nobody has opened yet. The rooms are only fetched: they run when they are opened. */
async function fetchRoomFiles() {
  try {
    const names: string[] = await (await fetch('rooms.json')).json();
    return names.map((name) => new URL(name, document.baseURI).href);
  } catch {
    return []; // only a release has such a list
  }
}
