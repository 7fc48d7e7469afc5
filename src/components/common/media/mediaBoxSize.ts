import { REM } from '../../../framework';
import { getMessageText } from '../../../global/helpers';
import type { AppDimensions, AppMessage } from '../../../shared/types';
import { calculateInlineImageDimensions, calculateVideoDimensions } from '../helpers/mediaSizes';

/** All sizes are in px. */
export const MIN_MEDIA_WIDTH_WITH_TEXT = 20 * REM;
export const MIN_MEDIA_HEIGHT = 5 * REM;
const MIN_MEDIA_WIDTH = 12 * REM;
const LONG_TEXT_LENGTH = 40;
/** Media that are only slightly smaller than the smallest bubble are enlarged to fill it. */
const SNAP_DISTANCE = 12;

type MediaBoxSize = AppDimensions & { isSmall: boolean };

/**
 * Returns the minimum width for media with the given text. A long text would have too many line breaks below a narrow
 * picture.
 */
export function getMinMediaWidth(text?: string, hasCommentButton?: boolean) {
  return hasCommentButton || (text?.length ?? 0) > LONG_TEXT_LENGTH ? MIN_MEDIA_WIDTH_WITH_TEXT : MIN_MEDIA_WIDTH;
}

/**
 * Returns the displayed size of the photo or video in a message or its link preview. It's known before anything is
 * loaded.
 */
export function getMediaBoxSize(
  message: AppMessage,
  asForwarded?: boolean,
  noAvatars?: boolean,
  isMobile?: boolean,
): MediaBoxSize {
  const { width, height } = measureMedia(message, asForwarded, noAvatars, isMobile);
  const minWidth = getMinMediaWidth(getMessageText(message));

  const widthFactor = snapTo(minWidth, width);
  const factor = snapTo(MIN_MEDIA_HEIGHT, height * widthFactor) === 1 ? widthFactor : MIN_MEDIA_HEIGHT / height;
  const box = { width: Math.round(width * factor), height: Math.round(height * factor) };
  return { ...box, isSmall: box.width < minWidth || box.height < MIN_MEDIA_HEIGHT };
}

function measureMedia(
  { isOutgoing, content }: AppMessage,
  asForwarded?: boolean,
  noAvatars?: boolean,
  isMobile?: boolean,
): AppDimensions {
  const { photo = content.webPage?.photo, video = content.webPage?.video, webPage } = content;
  const frame = { fromOwnMessage: isOutgoing, asForwarded, noAvatars, isMobile };
  if (photo) return calculateInlineImageDimensions(photo, { ...frame, isWebPageMedia: Boolean(webPage?.photo) });
  if (video) return calculateVideoDimensions(video, { ...frame, isWebPageMedia: Boolean(webPage?.video) });
  return { width: 0, height: 0 };
}

/**
 * Returns the factor that enlarges a length to the wanted one. If the difference is too large, the length stays the
 * same.
 */
function snapTo(wanted: number, length: number) {
  return length < wanted && wanted - length < SNAP_DISTANCE ? wanted / length : 1;
}
