/*
 * Watches the input for a text that is one emoji and nothing else, and requests stickers for it.
 * The result arrives in the global state, not through the return value.
 */
import { useDeferredEffect, useStableCallback } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { EMOJI_REGEX } from '../../../shared/emoji/emojiRegex.generated';
import { readInputText } from '../input/readInputText';
import type { WatchedInput } from './types';
import { useTypedQuery } from './useTypedQuery';

const ONE_EMOJI = new RegExp(`^(?:${EMOJI_REGEX.source})$`);

/** Finds stickers if the input only contains a single emoji. Returns this emoji. */
export function useStickerSuggest({ isEnabled, inputRef, getHtml }: WatchedInput) {
  // "🐱" matches, but "🐱 hi" doesn't.
  const find = useStableCallback(() => inputRef.current && readInputText(inputRef.current).match(ONE_EMOJI)?.[0]);
  const [emoji, closeStickerTooltip] = useTypedQuery(find, isEnabled, getHtml);

  useDeferredEffect(() => {
    if (!emoji) return undefined;
    const { loadStickersForEmoji, clearStickersForEmoji } = getActions();
    // Stickers that are already there for this emoji aren't requested again.
    if (getGlobal().stickers.forEmoji.emoji !== emoji) loadStickersForEmoji({ emoji });
    // Runs when the emoji changes or the suggestion is closed, so no old list stays behind.
    return () => clearStickersForEmoji();
  }, [emoji]);

  return { stickerEmoji: emoji, closeStickerTooltip };
}
