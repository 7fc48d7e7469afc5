import { useMemo } from '../../../framework';
import { getMessageText } from '../../../global/helpers';
import { getMinMediaWidth } from '../../common/media/mediaBoxSize';
import type { MessageEntryProps } from '../messageList/entryProps';
import type { MessageLook } from './messageLook';

/** The line beside forwarded content, and the room around it, in px. */
const FORWARDED_INDENT = 28;

/**
 * Some content decides how wide its bubble is, unless it is too narrow for the text. All in px and known before anything
 * is loaded, so that nothing moves when it is.
 */
export function useContentFrame(
  { message, list: { noAvatars } }: MessageEntryProps,
  { kind, shownAlbum: album, isForwarded, commentsInfo }: MessageLook,
  isMobile: boolean,
) {
  const width = useMemo(
    () => kind?.measureWidth?.({ message, album, isForwarded, noAvatars, isMobile }),
    [kind, message, album, isForwarded, noAvatars, isMobile],
  );
  if (width === undefined) return undefined;

  const boxWidth = Math.max(width, getMinMediaWidth(getMessageText(message), Boolean(commentsInfo)));
  return {
    width: boxWidth + (isForwarded ? FORWARDED_INDENT : 0),
    /** Of content that stands in the middle, with room on both sides. */
    contentWidth: width < boxWidth ? width : undefined,
  };
}
