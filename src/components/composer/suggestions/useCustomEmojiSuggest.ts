import { type Signal, useDeferredEffect, useStableCallback } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { EMOJI_REGEX } from '../../../shared/emoji/emojiRegex.generated';
import type { AppSticker } from '../../../shared/types';
import { toCustomEmojiText } from '../../common/customEmoji/toCustomEmojiText';
import { readTextBeforeCaret } from '../input/readInputText';
import { replaceBeforeCaret } from '../input/replaceBeforeCaret';
import type { WatchedInput } from './types';
import { useTypedQuery } from './useTypedQuery';

type Options = WatchedInput & {
  getSelectedRange: Signal<Range | undefined>;
  /** The custom emoji that were found for the typed emoji. */
  customEmojiForEmoji?: readonly AppSticker[];
};

const EMOJI_RUN = new RegExp(`(${EMOJI_REGEX.source})\\1*$`);
/**
 * Only so many characters before the caret are searched. Of a longer row of the same emoji, only the end is replaced.
 */
const RUN_MAX_LENGTH = 400;

/** Suggests custom emoji for the emoji before the caret. If it's repeated in a row, all of them are replaced. */
export function useCustomEmojiSuggest({ isEnabled, inputRef, getHtml, ...options }: Options) {
  const { getSelectedRange, customEmojiForEmoji } = options;

  const findRun = () => readTextBeforeCaret(inputRef.current)?.slice(-RUN_MAX_LENGTH).match(EMOJI_RUN);
  const find = useStableCallback(() => findRun()?.[1]);
  const [emoji, closeCustomEmojiTooltip] = useTypedQuery(find, isEnabled, getHtml, getSelectedRange);

  useDeferredEffect(() => {
    if (!emoji) return undefined;
    const { loadCustomEmojiForEmoji, clearCustomEmojiForEmoji } = getActions();
    if (getGlobal().customEmojis.forEmoji.emoji !== emoji) loadCustomEmojiForEmoji({ emoji });
    return () => clearCustomEmojiForEmoji();
  }, [emoji]);

  const insertCustomEmoji = useStableCallback((customEmoji: AppSticker) => {
    const input = inputRef.current;
    const [run, single] = findRun() ?? [];
    if (!input || !run || !single) return;

    const {
      text,
      entities: [entity],
    } = toCustomEmojiText(customEmoji);
    const count = run.length / single.length;
    replaceBeforeCaret(input, run, {
      text: text.repeat(count),
      entities: Array.from({ length: count }, (_, index) => ({ ...entity, offset: index * text.length })),
    });
    closeCustomEmojiTooltip();
  });

  return {
    isCustomEmojiTooltipOpen: Boolean(emoji && customEmojiForEmoji?.length),
    closeCustomEmojiTooltip,
    insertCustomEmoji,
  };
}
