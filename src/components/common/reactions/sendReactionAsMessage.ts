/*
 * Turns a reaction into a message: an emoticon is sent as plain text, and a custom emoji as the
 * text built from its entry in the global state. A custom emoji that isn't free only leads to a
 * hint for users without Premium.
 */
import { showPremiumEmojiHint } from '../../../actions/stickers/premiumEmojiHint';
import { getActions, getGlobal } from '../../../global';
import { selectIsCurrentUserPremium } from '../../../global/selectors';
import type { AppReaction } from '../../../shared/types';
import { toCustomEmojiText } from '../customEmoji/toCustomEmojiText';

/** Sends a reaction as a message to the author of the open story. */
export function sendReactionAsMessage({ emoticon, documentId }: AppReaction) {
  const global = getGlobal();
  const customEmoji = documentId ? global.customEmojis.byId[documentId] : undefined;
  // Without its entry, there is nothing to build the text from.
  if (documentId && !customEmoji) return;

  if (customEmoji && !customEmoji.isFree && !selectIsCurrentUserPremium(global)) {
    showPremiumEmojiHint();
    return;
  }
  getActions().sendMessage({
    ...(customEmoji ? toCustomEmojiText(customEmoji) : { text: emoticon }),
    isReaction: true,
  });
}
