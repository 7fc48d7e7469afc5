let layerCount = 0;

/** While an overlay layer is open, keys typed outside a field don't go to the composer. */
export function enterOverlayLayer() {
  layerCount++;
}

export function leaveOverlayLayer() {
  layerCount--;
}

export function hasOverlayLayer() {
  return layerCount > 0;
}
