import { useMemo } from '../../../framework';
import { getMessageText } from '../../../global/helpers';
import { getMinMediaWidth } from '../../common/media/mediaBoxSize';
import type { MessageEntryProps } from '../messageList/entryProps';
import type { MessageLook } from './messageLook';

/** The width of the line beside forwarded content and of the space around it, in px. */
const FORWARDED_INDENT = 28;

/**
 * Returns the width of the bubble for content with a fixed size, such as a picture. A text can make the bubble wider.
 * The width is in px and known before anything is loaded, so that nothing moves later.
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
    /** Set if the bubble is wider than the content, which is then centred. */
    contentWidth: width < boxWidth ? width : undefined,
  };
}
