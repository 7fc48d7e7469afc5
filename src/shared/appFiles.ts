/**
 * Files of the app that the service worker can keep. Most have a hash of their content
 * in their names. The scripts that run before the app, and the emoji, keep their
 * names, but they change only with a release, and each release has a cache of its own.
 */
export const LASTING_APP_FILES =
  /[0-9a-f]{20}.*\.(js|css|woff2?|svg|png|jpe?g|vxs|json|wasm)$|\/(compatibility|redirect)\.js$|\/img-apple-\d+\//;

/** The script with which the page of a release starts. Its name changes with its content. */
export const FIRST_SCRIPT = /assets\/index-\w+\.js/;

type FileResponse = { ok: boolean; headers: { get(name: string): string | null } };

export const isPage = ({ headers }: FileResponse) => Boolean(headers.get('Content-Type')?.startsWith('text/html'));

/**
 * Tells whether the response is the requested file. Proxies of hotels and companies answer all requests
 * with their own page, and some hosts answer a request for a missing file with the first page.
 */
export const isRequestedFile = (url: string, response: FileResponse) =>
  response.ok && !(isPage(response) && LASTING_APP_FILES.test(url));

/** The name of each release's cache starts with this. */
export const APP_FILES_CACHE_PREFIX = 'pv-assets';
