/*
 * Connects one message input to four kinds of suggestions: stickers, custom emoji, emoji and
 * mentions. withGlobal collects the settings and data, the hooks turn the typed text into a query
 * and its results, and the tooltips show these and call back into the hooks to insert a choice or
 * to close. Stickers differ, since a chosen one goes to the parent instead of into the text. Their
 * list, like that of custom emoji, comes back through the global state after the hook has asked
 * for it.
 */
import Vexel, { memo, useSelectedRange } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectChatFullInfo, selectIsCurrentUserPremium, selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { BASE_EMOJI_KEYWORD_LANG } from '../../../shared/constants';
import type { AppChatMember, AppSticker } from '../../../shared/types';
import CustomEmojiTooltip from './CustomEmojiTooltip';
import EmojiTooltip from './EmojiTooltip';
import MentionTooltip from './MentionTooltip';
import StickerTooltip from './StickerTooltip';
import type { WatchedInput } from './types';
import { useCustomEmojiSuggest } from './useCustomEmojiSuggest';
import { useEmojiAutocomplete } from './useEmojiAutocomplete';
import { useMentionAutocomplete } from './useMentionAutocomplete';
import { useStickerSuggest } from './useStickerSuggest';

export type SuggestionsProps = WatchedInput & {
  chatId: string;
  threadId: number;
  noMentions?: boolean;
  /** If it's missing, no stickers are suggested. */
  onStickerSelect?: (sticker: AppSticker) => void;
};

type Keywords = Record<string, string[]>;
type StateProps = {
  recentEmojis: string[];
  baseEmojiKeywords?: Keywords;
  /**
   * Undefined if the user's language is the base language, or if its keywords aren't in the global
   * state.
   */
  emojiKeywords?: Keywords;
  groupChatMembers?: AppChatMember[];
  topInlineBotIds?: string[];
  currentUserId?: string;
  customEmojiForEmoji?: AppSticker[];
  /**
   * Holds the stickers together with the emoji they were found for, so that a list for another
   * emoji can be told apart.
   */
  stickersForEmoji: GlobalState['stickers']['forEmoji'];
  shouldSuggestStickers: boolean;
  shouldSuggestCustomEmoji: boolean;
  isCurrentUserPremium: boolean;
  /** This window is inactive. It shows a draft that the user writes elsewhere, but needs no suggestions for it. */
  isWrittenElsewhere: boolean;
};

/**
 * One shared array keeps the reference equal between renders while there is nothing to show. A new
 * one each time would look like a changed prop to the tooltips.
 */
const NO_STICKERS: AppSticker[] = [];

/** Shows suggestions for the word or emoji that the user is typing. */
const Suggestions = ({
  chatId,
  threadId,
  noMentions,
  onStickerSelect,
  isEnabled,
  inputRef,
  getHtml,
  stickersForEmoji,
  shouldSuggestStickers,
  shouldSuggestCustomEmoji,
  isCurrentUserPremium,
  isWrittenElsewhere,
  ...found
}: SuggestionsProps & StateProps) => {
  const getSelectedRange = useSelectedRange('[contenteditable="true"]');
  // The remaining props travel in found, and each hook picks the fields it needs. The selected
  // range is used by the hooks for mentions and custom emoji, which look at the text before the
  // caret. The other two read the whole text.
  const input = { inputRef, getHtml, getSelectedRange, ...found };

  const mentions = useMentionAutocomplete({ ...input, isEnabled: isEnabled && !noMentions });
  const canSuggest = isEnabled && !isWrittenElsewhere;
  // The list of emoji follows the same setting as the stickers, not the one for custom emoji.
  const emojis = useEmojiAutocomplete({ ...input, isEnabled: canSuggest && shouldSuggestStickers });
  const customEmojis = useCustomEmojiSuggest({ ...input, isEnabled: canSuggest && shouldSuggestCustomEmoji });
  // Without onStickerSelect the hook is disabled as well, so that no stickers are requested that
  // couldn't be shown.
  const { stickerEmoji, closeStickerTooltip } = useStickerSuggest({
    ...input,
    isEnabled: canSuggest && shouldSuggestStickers && Boolean(onStickerSelect),
  });
  // The global state may still hold the list for an earlier emoji. If the input changes from 🐱 to
  // 🐶, the stickers for 🐱 don't match stickerEmoji, and the tooltip gets an empty list until those
  // for 🐶 are there.
  const stickers = (stickersForEmoji.emoji === stickerEmoji && stickersForEmoji.stickers) || NO_STICKERS;

  return (
    <>
      {onStickerSelect && (
        <StickerTooltip
          chatId={chatId}
          threadId={threadId}
          isOpen={Boolean(stickerEmoji) && stickers.length > 0}
          stickers={stickers}
          isCurrentUserPremium={isCurrentUserPremium}
          onStickerSelect={onStickerSelect}
          onClose={closeStickerTooltip}
        />
      )}
      <CustomEmojiTooltip
        isOpen={customEmojis.isCustomEmojiTooltipOpen}
        customEmojis={found.customEmojiForEmoji ?? NO_STICKERS}
        onCustomEmojiSelect={customEmojis.insertCustomEmoji}
        onClose={customEmojis.closeCustomEmojiTooltip}
      />
      <EmojiTooltip
        isOpen={emojis.isEmojiTooltipOpen}
        emojis={emojis.filteredEmojis}
        customEmojis={emojis.filteredCustomEmojis}
        onEmojiSelect={emojis.insertEmoji}
        onCustomEmojiSelect={emojis.insertCustomEmoji}
        onClose={emojis.closeEmojiTooltip}
      />
      <MentionTooltip
        isOpen={mentions.isMentionTooltipOpen}
        filteredUsers={mentions.mentionFilteredUsers}
        onInsertUserName={mentions.insertMention}
        onClose={mentions.closeMentionTooltip}
      />
    </>
  );
};

export default memo(
  withGlobal<SuggestionsProps>((global, { chatId }): StateProps => {
    const { language, shouldSuggestStickers, shouldSuggestCustomEmoji } = global.settings.byKey;
    // If the language is the base language, its keywords are passed once, as baseEmojiKeywords,
    // since merging them with themselves would change nothing.
    return {
      recentEmojis: global.recentEmojis,
      baseEmojiKeywords: global.emojiKeywords[BASE_EMOJI_KEYWORD_LANG]?.keywords,
      emojiKeywords: language === BASE_EMOJI_KEYWORD_LANG ? undefined : global.emojiKeywords[language]?.keywords,
      groupChatMembers: selectChatFullInfo(global, chatId)?.members,
      topInlineBotIds: global.topInlineBots.userIds,
      currentUserId: global.currentUserId,
      customEmojiForEmoji: global.customEmojis.forEmoji.stickers,
      stickersForEmoji: global.stickers.forEmoji,
      shouldSuggestStickers,
      shouldSuggestCustomEmoji,
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
      isWrittenElsewhere: Boolean(selectTabRecord(global).isBlurred),
    };
  })(Suggestions),
);
