/**
 * Files of the app that can be kept. The names of most change with their content. The scripts that run before the app and
 * the emoji keep their names, but change only with a release, whose service worker starts without the files of the last one.
 */
export const LASTING_APP_FILES =
  /[0-9a-f]{20}.*\.(js|css|woff2?|svg|png|jpe?g|vxs|json|wasm)$|\/(compatibility|redirect)\.js$|\/img-apple-\d+\//;
