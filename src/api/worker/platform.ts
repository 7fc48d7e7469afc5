let canPlayWebm = false;

/** Called at the start, since only the page can find this out. */
export function storeIsWebmSupported(isSupported: boolean) {
  canPlayWebm = isSupported;
}

export function isWebmSupported() {
  return canPlayWebm;
}
