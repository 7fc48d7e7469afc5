import { useMemo } from '../../../framework';
import { getMessageText } from '../../../global/helpers';
import { getMediaBoxSize, getMinMediaWidth } from '../../common/media/mediaBoxSize';
import type { MessageEntryProps } from '../messageList/entryProps';
import { calculateAlbumLayout, widenAlbum } from './content/album/albumLayout';
import type { MessageLook } from './messageLook';

/** The line beside forwarded content, and the room around it, in px. */
const FORWARDED_INDENT = 28;

/**
 * A picture decides how wide its bubble is, unless it is too narrow for the text. All in px and known before anything
 * is loaded, so that nothing moves when it is.
 */
export function useContentFrame(
  { message, noAvatars }: MessageEntryProps,
  { hasPicture, isForwarded, shownAlbum }: MessageLook,
  isMobile: boolean,
) {
  const { isOutgoing } = message;
  const minWidth = getMinMediaWidth(getMessageText(message));
  const albumLayout = useMemo(
    () =>
      shownAlbum &&
      widenAlbum(calculateAlbumLayout(isOutgoing, isForwarded, noAvatars, shownAlbum, isMobile), minWidth),
    [isOutgoing, isForwarded, noAvatars, shownAlbum, isMobile, minWidth],
  );
  if (!hasPicture) return undefined;

  const { width } = albumLayout?.containerStyle ?? getMediaBoxSize(message, isForwarded, noAvatars, isMobile);
  const boxWidth = Math.max(width, minWidth);
  return {
    width: boxWidth + (isForwarded ? FORWARDED_INDENT : 0),
    /** Of a picture that stands in the middle, with room on both sides. */
    contentWidth: width < boxWidth ? width : undefined,
    albumLayout,
  };
}
