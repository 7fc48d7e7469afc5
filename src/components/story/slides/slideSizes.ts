import { REM, type Size } from '../../../framework';

/**
 * In a window of this size, a story has its full size. In portrait windows, there is less room for previews beside it.
 */
const REFERENCE: Size = { width: 1200, height: 800 };
const UPRIGHT_WIDTH = 760;
const ACTIVE: Size = { width: 405, height: 720 };
const PREVIEW: Size = { width: 135, height: 240 };
const GAP = 40;
/** The height of the composer below a story. */
export const FOOT_HEIGHT = 3.5 * REM;

export type SlideSizes = { scale: number; active: Size; preview: Size };

export function getSlideSizes({ width, height }: Size): SlideSizes {
  const referenceWidth = width < height ? UPRIGHT_WIDTH : REFERENCE.width;
  const roomForStory = (height - FOOT_HEIGHT - GAP / 2) / ACTIVE.height;
  const scale = Math.min(width / referenceWidth, height / REFERENCE.height, roomForStory);
  return { scale, active: scaleSize(ACTIVE, scale), preview: scaleSize(PREVIEW, scale) };
}

/**
 * Returns the distance in pixels from the centre of the viewer to the left edge
 * of a slide. `offset` is the slide's position relative to the current one.
 */
export function getSlideLeft({ scale, active, preview }: SlideSizes, offset: number) {
  if (!offset) return -active.width / 2;
  const gap = roundToEven(GAP * scale);
  const inner = active.width / 2 + gap + (Math.abs(offset) - 1) * (preview.width + gap);
  return offset > 0 ? inner : -inner - preview.width;
}

function scaleSize({ width, height }: Size, scale: number): Size {
  return { width: roundToEven(width * scale), height: roundToEven(height * scale) };
}

/** Rounds to an even number. Half of it is a whole number of pixels too, so centred slides aren't blurred. */
function roundToEven(value: number) {
  return 2 * Math.round(value / 2);
}
