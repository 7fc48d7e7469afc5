import type { Size } from '../../../framework';
import { clampValue } from '../../../shared/numbers';

/** The position of a slide's top left corner in px, and its zoom factor. */
export type Transform = { x: number; y: number; scale: number };
export type Point = { x: number; y: number };
/** The position of the picture while its slide is at rest. */
export type MediaBox = { left: number; top: number; right: number; bottom: number };

export const AT_REST: Transform = { x: 0, y: 0, scale: 1 };

export function isAtRest({ x, y, scale }: Transform) {
  return x === 0 && y === 0 && scale === 1;
}

/** Changes the zoom so that the given point stays in place. */
export function zoomAround(transform: Transform, point: Point, scale: number): Transform {
  const growth = scale / transform.scale;
  return {
    x: point.x - (point.x - transform.x) * growth,
    y: point.y - (point.y - transform.y) * growth,
    scale,
  };
}

/**
 * Limits the position, so that a zoomed picture covers the window. The padding leaves room for the head of the viewer.
 */
export function keepInView(
  { x, y, scale }: Transform,
  media: MediaBox | undefined,
  viewport: Size,
  topPadding = 0,
): Transform {
  if (!media) return { x, y, scale };

  return {
    x: keepAxis(x, scale, media.left, media.right, viewport.width),
    y: keepAxis(y, scale, media.top, media.bottom, viewport.height, topPadding),
    scale,
  };
}

function keepAxis(position: number, scale: number, start: number, end: number, length: number, padding = 0) {
  const max = Math.max(padding - start * scale, (length - length * scale) / 2);
  const min = length - end * scale;
  return min > max ? max : clampValue(position, min, max);
}

export function toCssTransform({ x, y, scale }: Transform) {
  return `translate3d(${x.toFixed(3)}px, ${y.toFixed(3)}px, 0px) scale(${scale.toFixed(3)})`;
}
