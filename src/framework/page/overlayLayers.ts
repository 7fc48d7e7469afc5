let layerCount = 0;

/** While any such layer is open, keys typed outside a field are not meant for the composer. */
export function enterOverlayLayer() {
  layerCount++;
}

export function leaveOverlayLayer() {
  layerCount--;
}

export function hasOverlayLayer() {
  return layerCount > 0;
}
