/*
 * Turns a colon and the letters after it into a list of emoji, and puts the chosen one in their
 * place. The typed query leads to the loaded emoji data, then to the found emoji, and from these
 * to matching custom emoji. A choice from the list and the automatic completion after a second
 * colon share one function for the replacement.
 */
import {
  placeCaretAtEnd,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  usePromiseResult,
  useStableCallback,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectCustomEmojisForEmojis } from '../../../global/selectors';
import { dedupeByField } from '../../../shared/collections';
import type { AppFormattedText, AppSticker } from '../../../shared/types';
import { type Emoji, loadEmojiData } from '../../../text/emoji/emojiData';
import { toCustomEmojiText } from '../../common/customEmoji/toCustomEmojiText';
import { readInputText } from '../input/readInputText';
import { replaceBeforeCaret } from '../input/replaceBeforeCaret';
import { getRecentEmojis, indexEmojis, searchEmojis } from './emojiSearch';
import { findEmojiQuery } from './triggers';
import type { WatchedInput } from './types';
import { useTypedQuery } from './useTypedQuery';

type Options = WatchedInput & {
  recentEmojis: readonly string[];
  baseEmojiKeywords?: Record<string, string[]>;
  emojiKeywords?: Record<string, string[]>;
};

const NO_EMOJIS: Emoji[] = [];

/**
 * Suggests emoji for a colon and a word. If another colon follows the word, the first emoji that was found replaces
 * both.
 */
export function useEmojiAutocomplete({ isEnabled, inputRef, getHtml, ...options }: Options) {
  const { recentEmojis, baseEmojiKeywords, emojiKeywords } = options;
  // The last query that was completed automatically, which keeps the effect below from completing
  // it twice in a row.
  const completedQueryRef = usePersistentRef<string>();

  const find = useStableCallback(() => {
    const input = inputRef.current;
    // Looking for a colon first avoids reading the input for most text. A newline at the end would
    // become part of the query, and ":fire:" would no longer end with its colon.
    return input && getHtml().includes(':') ? findEmojiQuery(readInputText(input).replace(/\n$/, '')) : undefined;
  });
  // No signal for the selection is passed, since the query is taken from the end of the whole
  // text, wherever the caret is.
  const [query, closeEmojiTooltip] = useTypedQuery(find, isEnabled, getHtml);
  const isAsked = query !== undefined;
  const { result: data } = usePromiseResult(async () => (isAsked ? loadEmojiData() : undefined), [isAsked]);

  // A name is needed between the colons: ":a:" is complete, but "::" isn't.
  const isForced = isAsked && query.length > 2 && query.endsWith(':');
  const found = useMemo(() => {
    if (!data || !isAsked) return NO_EMOJIS;
    // ":fire:" and ":fire " both give "fire". A lone colon gives an empty filter, which leads to
    // the recent emoji.
    const filter = query.slice(1, isForced ? -1 : undefined).trimEnd();
    return filter
      ? searchEmojis(indexEmojis(data, baseEmojiKeywords, emojiKeywords), filter)
      : getRecentEmojis(data, recentEmojis);
  }, [query, data, baseEmojiKeywords, emojiKeywords, recentEmojis]);

  const filteredCustomEmojis = useMemo(
    () =>
      dedupeByField(
        selectCustomEmojisForEmojis(
          getGlobal(),
          found.map(({ native }) => native),
        ),
        'id',
      ),
    [found],
  );

  const replace = (typed: string | undefined, text: AppFormattedText) => {
    const input = inputRef.current;
    if (!input || !typed) return;
    // The query was found at the end of the text, but the replacement works before the caret, so
    // the caret has to go there first.
    placeCaretAtEnd(input, true);
    replaceBeforeCaret(input, typed, text);
    closeEmojiTooltip();
  };
  // The text is read again, since the user may have typed more after the list was created.
  const insert = useStableCallback((text: AppFormattedText) => replace(find(), text));
  const insertEmoji = useStableCallback((native: string) => insert({ text: native }));
  const insertCustomEmoji = useStableCallback((customEmoji: AppSticker) => insert(toCustomEmojiText(customEmoji)));

  useDeferredEffect(() => {
    // Once the query is incomplete again, the same name may be completed anew.
    if (isAsked && !isForced) completedQueryRef.current = undefined;
    // If the user undoes the replacement, the word stays as it was typed.
    if (!isForced || !found.length || completedQueryRef.current === query) return;
    completedQueryRef.current = query;
    const typed = find();
    // The user may have typed on before this runs. If the query was ":fire:" and the text is now
    // ":fire: b", the rest " b" is kept after the emoji.
    if (typed?.startsWith(query)) replace(typed, { text: found[0].native + typed.slice(query.length) });
  }, [query, found]);

  return {
    isEmojiTooltipOpen: found.length > 0 && !isForced,
    closeEmojiTooltip,
    filteredEmojis: found,
    filteredCustomEmojis,
    insertEmoji,
    insertCustomEmoji,
  };
}
