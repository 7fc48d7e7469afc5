/*
 * Describes a message of only emoji as content without a bubble. Counts up to
 * `BIG_EMOJI_MAX_COUNT` add their own class name, and higher ones share the general one.
 */
import { joinClassNames } from '../../../../../shared/classNames';
import { BIG_EMOJI_MAX_COUNT } from '../../../../../shared/constants';
import type { AppMessage } from '../../../../../shared/types';
import type { BubbleShape } from '../contentKind';

export function getEmojiShape({ emojiOnlyCount = 0 }: AppMessage): BubbleShape {
  const isCounted = emojiOnlyCount <= BIG_EMOJI_MAX_COUNT;
  return { isCustomShape: true, className: joinClassNames('emoji-only', isCounted && `emoji-only-${emojiOnlyCount}`) };
}
