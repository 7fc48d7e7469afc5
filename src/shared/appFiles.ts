/**
 * Files of the app that can be kept. The names of most change with their content. The scripts that run before the app and
 * the emoji keep their names, but change only with a release, which has a store of its own.
 */
export const LASTING_APP_FILES =
  /[0-9a-f]{20}.*\.(js|css|woff2?|svg|png|jpe?g|vxs|json|wasm)$|\/(compatibility|redirect)\.js$|\/img-apple-\d+\//;

/** The names of the stores begin with it, one for each release. */
export const APP_FILES_CACHE_PREFIX = 'pv-assets';
