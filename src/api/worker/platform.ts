let canPlayWebm = false;

/** Only the page can ask the browser; it tells the worker at start-up. */
export function storeIsWebmSupported(isSupported: boolean) {
  canPlayWebm = isSupported;
}

export function isWebmSupported() {
  return canPlayWebm;
}
