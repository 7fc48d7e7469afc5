/*
 * Calculates how large photos, videos, GIFs, stickers and thumbnails are shown. For message media,
 * the width of the bubble minus its indent and a maximum height form a box, and for the media
 * viewer the free part of the window does. `fitSizeInBox` then fits the media into that box. The
 * window is read anew in each call that depends on it, so callers have to calculate again when it
 * changes.
 */
import { HAS_COARSE_POINTER, REM, viewportTracker } from '../../../framework';
import { getKnownDimensions, getPhotoPreviewSize } from '../../../global/helpers';
import type { AppDimensions, AppPhoto, AppSticker, AppVideo } from '../../../shared/types';

// These sizes are in rem, all others in px. They grow with the font size that the user has chosen for the page.
const MEDIA_MAX_SIZE_REM = 13;
const MEDIA_MAX_SIZE_REM_SMALL = 11;

export const ROUND_VIDEO_SIZE_PX = 240;
/**
 * Narrower GIFs are enlarged to this width, as far as the box allows.
 */
export const GIF_MIN_WIDTH_PX = 300;
export const PROFILE_PHOTO_DEFAULT_SIZE: AppDimensions = { width: 640, height: 640 };
export const PROFILE_VIDEO_DEFAULT_SIZE: AppDimensions = { width: 800, height: 800 };
/** The id of a sticker with a raised thumb. It's shown as a square, whatever size its file has. */
export const SQUARE_STICKER_ID = '4986041492570112461';

/**
 * Used if a photo or video has no known size. A GIF is then enlarged like other small ones, to 300
 * × 300 if the bubble is wide enough.
 */
const UNKNOWN_SIZE: AppDimensions = { width: 100, height: 100 };
/**
 * In px, and inclusive.
 */
const LOW_WINDOW_MAX_HEIGHT = 640;

const OWN_MESSAGE_WIDTH = 30 * REM;
const MESSAGE_WIDTH = 29 * REM;
/**
 * The part of the window's width that a bubble leaves free on mobile, both sides together.
 */
const MOBILE_MARGINS = 4.5 * REM;
const MOBILE_MARGINS_WITH_AVATAR = 7 * REM;
const FORWARD_INDENT = 1.625 * REM;
const WEB_PAGE_INDENT = 1.625 * REM;
const FORWARDED_WEB_PAGE_INDENT = 2.25 * REM;
const MEDIA_MAX_HEIGHT = 27 * REM;
const SQUARISH_GIF_MAX_HEIGHT = 20 * REM;

/** The properties of a message that limit the size of its media. */
type MessageFrame = {
  fromOwnMessage?: boolean;
  asForwarded?: boolean;
  isWebPageMedia?: boolean;
  noAvatars?: boolean;
  isMobile?: boolean;
};

/** Fits a size into a box. The proportions stay the same, and small sizes aren't enlarged. */
export function fitSizeInBox(maxWidth: number, maxHeight: number, width: number, height: number): AppDimensions {
  // The width has to be above 0, or there is no usable ratio.
  const ratio = height / width;
  const fittingWidth = Math.min(width, maxWidth);
  const fittingHeight = Math.round(fittingWidth * ratio);
  // The width is limited first, and the height decides only if the result is still too high. For
  // 1000 × 3000 in a box of 480 × 432, the width 480 would need a height of 1440, so the result is
  // 432 / 3 = 144 by 432.
  return fittingHeight > maxHeight
    ? { width: Math.round(maxHeight / ratio), height: maxHeight }
    : { width: fittingWidth, height: fittingHeight };
}

export function getMessageMediaMaxWidth(frame: MessageFrame) {
  return getBubbleWidth(frame) - getIndent(frame);
}

function getBubbleWidth({ fromOwnMessage, noAvatars, isMobile }: MessageFrame) {
  const width = fromOwnMessage ? OWN_MESSAGE_WIDTH : MESSAGE_WIDTH;
  if (!isMobile) return width;

  const margins = fromOwnMessage || noAvatars ? MOBILE_MARGINS : MOBILE_MARGINS_WITH_AVATAR;
  // A narrow window makes the bubble smaller, but a wide one never makes it larger than on a
  // desktop.
  return Math.min(width, viewportTracker.get().width - margins);
}

function getIndent({ asForwarded, isWebPageMedia }: MessageFrame) {
  // Checked first, because the two indents don't add up: together they are 2.25 rem, not 3.25.
  if (asForwarded && isWebPageMedia) return FORWARDED_WEB_PAGE_INDENT;
  if (asForwarded) return FORWARD_INDENT;
  return isWebPageMedia ? WEB_PAGE_INDENT : 0;
}

export function fitMessageMediaSize({
  width,
  height,
  isGif,
  ...frame
}: MessageFrame & AppDimensions & { isGif?: boolean }): AppDimensions {
  const ratio = height / width;
  // Both limits are inclusive, so 4:3 in landscape is squarish with its ratio of 0.75.
  const isSquarishGif = isGif && ratio >= 0.75 && ratio <= 1.25;
  // `fitSizeInBox` doesn't enlarge, so a small GIF gets its larger size before: 200 × 160 becomes
  // 300 × 240 with the same ratio.
  const wantedWidth = isGif ? Math.max(width, GIF_MIN_WIDTH_PX) : width;
  return fitSizeInBox(
    getMessageMediaMaxWidth(frame),
    isSquarishGif ? SQUARISH_GIF_MAX_HEIGHT : MEDIA_MAX_HEIGHT,
    wantedWidth,
    wantedWidth * ratio,
  );
}

export function calculateInlineImageDimensions(photo: AppPhoto, frame: MessageFrame) {
  const { width, height } = getPhotoPreviewSize(photo) ?? UNKNOWN_SIZE;
  return fitMessageMediaSize({ ...frame, width, height });
}

export function calculateVideoDimensions(video: AppVideo, frame: MessageFrame) {
  const { width, height } = getKnownDimensions(video) ?? UNKNOWN_SIZE;
  return fitMessageMediaSize({ ...frame, width, height, isGif: video.isGif });
}

export function getStickerDisplaySize(sticker: AppSticker, isMobile?: boolean): AppDimensions {
  const { id, width } = sticker;
  // The width as the height gives the ratio 1, and so a square.
  const height = id === SQUARE_STICKER_ID ? width : sticker.height;
  const side = REM * (isMobile ? MEDIA_MAX_SIZE_REM_SMALL : MEDIA_MAX_SIZE_REM);
  // A missing side, or one of 0, also leads to a square.
  const ratio = width && height ? height / width : 1;
  // The longer side always gets the full length, so small stickers are enlarged too. With a side
  // of 208, 256 × 512 becomes 104 × 208.
  return ratio > 1 ? { width: Math.round(side / ratio), height: side } : { width: side, height: side * ratio };
}

export function getPictogramDimensions(): AppDimensions {
  return { width: 2 * REM, height: 2 * REM };
}

export function getDocumentThumbnailDimensions(isSmaller?: boolean): AppDimensions {
  const side = REM * (isSmaller ? 3 : 3.375);
  return { width: side, height: side };
}

/** Returns the part of the window that the controls and the caption of the media viewer leave free. */
export function getMediaViewerFrame(withFooter?: boolean, isVideo?: boolean): AppDimensions {
  const { width, height } = viewportTracker.get();
  const isLow = height <= LOW_WINDOW_MAX_HEIGHT;

  // In rem, for the controls above and below the media together.
  let reserve = 8.25;
  // With a coarse pointer, the footer changes nothing, and only a video in a low window needs more
  // than the default.
  if (withFooter && !HAS_COARSE_POINTER) reserve = isLow ? 10 : 12.5;
  else if (isVideo && isLow) reserve = 10;
  // Only the height is reduced; the media can take the whole width.
  return { width, height: height - reserve * REM };
}

export function fitMediaViewerSize(media: AppDimensions, withFooter?: boolean, isVideo = false) {
  const frame = getMediaViewerFrame(withFooter, isVideo);
  return fitSizeInBox(frame.width, frame.height, media.width, media.height);
}
