/**
 * Files of the app that the service worker can keep. Most have a hash of their content
 * in their names. The scripts that run before the app, and the emoji, keep their
 * names, but they change only with a release, and each release has a cache of its own.
 */
export const LASTING_APP_FILES =
  /[0-9a-f]{20}.*\.(js|css|woff2?|svg|png|jpe?g|vxs|json|wasm)$|\/(compatibility|redirect)\.js$|\/img-apple-\d+\//;

/** The name of each release's cache starts with this. */
export const APP_FILES_CACHE_PREFIX = 'pv-assets';
