import { LARGE_SCREEN_MIN_WIDTH, MOBILE_MAX_WIDTH, TABLET_MAX_WIDTH } from '../../../shared/constants';
import { getDefaultLeftColumnWidth } from '../../../shared/leftColumnWidth';

const MESSAGES_WIDTH = 45.5;
const RIGHT_COLUMN_MAX_WIDTH = 26.5;
const TOOLBAR_MAX_WIDTH = 32;
const UNPIN_BUTTON_WIDTH = 16.125;

/**
 * Returns the scales and shifts that let the composer and the toolbars grow out of each other, since their widths
 * differ. `rem` is the root font size in px.
 */
export function getComposerTransforms(windowWidth: number, canPost: boolean, rem: number) {
  const isNarrow = windowWidth <= MOBILE_MAX_WIDTH * (rem / 16);
  const sidePadding = (isNarrow ? 1 : 2) * rem;
  const sendButtonWidth = canPost ? (isNarrow ? 3.375 : 4) * rem : 0;

  const middleWidth = getMiddleWidth(windowWidth, rem);
  const composerWidth = middleWidth - sidePadding - sendButtonWidth;
  const toolbarWidth = Math.min(
    middleWidth - sidePadding,
    isNarrow ? Number.POSITIVE_INFINITY : TOOLBAR_MAX_WIDTH * rem,
  );
  const unpinWidth = UNPIN_BUTTON_WIDTH * rem;
  const composerHiddenScale = toolbarWidth / composerWidth;
  const toolbarHiddenScale = composerWidth / toolbarWidth;

  return {
    composerHiddenScale,
    toolbarHiddenScale,
    composerTranslateX: (sendButtonWidth / 2) * toolbarHiddenScale,
    toolbarTranslateX: (-sendButtonWidth / 2) * composerHiddenScale,
    unpinHiddenScale: toolbarWidth / unpinWidth,
    toolbarUnpinHiddenScale: unpinWidth / toolbarWidth,
  };
}

function getMiddleWidth(windowWidth: number, rem: number) {
  // The breakpoints grow with the text size.
  const scale = rem / 16;
  let width = windowWidth;
  if (windowWidth > TABLET_MAX_WIDTH * scale) width -= getDefaultLeftColumnWidth(windowWidth, rem);
  if (windowWidth > LARGE_SCREEN_MIN_WIDTH * scale) width -= Math.min(0.25 * windowWidth, RIGHT_COLUMN_MAX_WIDTH * rem);
  return Math.min(width, MESSAGES_WIDTH * rem);
}
