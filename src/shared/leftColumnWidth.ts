import { LARGE_SCREEN_MIN_WIDTH, TABLET_MAX_WIDTH } from './constants';
import { clampValue } from './numbers';

const MIN_WIDTH = 16;
const MAX_WIDTH = 26.5;

/**
 * Returns the width of the column for users who haven't resized
 * it. All values are in px, including `rem`, the root font size.
 */
export function getDefaultLeftColumnWidth(windowWidth: number, rem: number) {
  // With larger texts, the breakpoints are at larger widths.
  const scale = rem / 16;
  if (windowWidth <= TABLET_MAX_WIDTH * scale) return MAX_WIDTH * rem;
  const share = windowWidth > LARGE_SCREEN_MIN_WIDTH * scale ? 0.25 : 0.4;
  return clampValue(share * windowWidth, MIN_WIDTH * rem, MAX_WIDTH * rem);
}
