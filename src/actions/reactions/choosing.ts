import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getChosenReactions, getMessageKey, isMessageLocal, isSameReaction } from '../../global/helpers';
import {
  selectChat,
  selectChatMessage,
  selectDefaultReaction,
  selectIsCurrentUserPremium,
  selectMaxUserReactions,
  selectReactedMessage,
  selectTabRecord,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppReaction, AppSticker } from '../../shared/types';
import { makeUniqueId } from '../../shared/uniqueId';
import { applyOwnReactions, holdOwnReactions, releaseOwnReactions } from '../messages/updates/reactions';
import { showPremiumEmojiHint } from '../stickers/premiumEmojiHint';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Adds the reaction, or removes it if it is already chosen. */
    toggleReaction: {
      chatId: string;
      messageId: number;
      reaction: AppReaction;
      shouldAddToRecent?: boolean;
      tabId?: number;
    };
    sendDefaultReaction: { chatId: string; messageId: number; tabId?: number };
  }
}

addActionHandler('toggleReaction', async (global, actions, payload) => {
  const { chatId, reaction, shouldAddToRecent, tabId } = payload;
  const chat = selectChat(global, chatId);
  const pressed = selectChatMessage(global, chatId, payload.messageId);
  if (!chat || !pressed) return;

  const message = selectReactedMessage(global, pressed);

  const former = getChosenReactions(message);
  const others = former.filter((chosen) => !isSameReaction(chosen, reaction));
  const isRemoval = others.length < former.length;
  if (!isRemoval && selectIsPremiumReaction(global, reaction) && !selectIsCurrentUserPremium(global)) {
    showPremiumEmojiHint(tabId);
    return;
  }

  // If there are too many, the oldest ones are removed.
  const chosen = isRemoval ? others : [...former, reaction].slice(-selectMaxUserReactions(global));

  const effect = { containerId: getMessageKey(message), reaction, tabId };
  if (isRemoval) actions.stopActiveReaction(effect);
  else actions.startActiveReaction(effect);

  const messageId = message.id;
  const choice = { id: makeUniqueId(), chosen };
  // The master tab receives the server's updates and needs the choice before they
  // arrive. So with several tabs, the choice doesn't wait for the end of an animation.
  const forceOnHeavyAnimation = Object.keys(global.byTabId).length > 1;
  setGlobal(holdOwnReactions(getGlobal(), message, choice), { forceOnHeavyAnimation });
  const isDone = await callApi('sendReaction', { chat, messageId, reactions: chosen, shouldAddToRecent });
  const newGlobal = getGlobal();
  const released = releaseOwnReactions(newGlobal, message, choice);
  const isLastChoice = released !== newGlobal;
  if (isDone) {
    setGlobal(released);
    const { isDisputed } = selectTabRecord(newGlobal)?.unconfirmedReactions?.[effect.containerId] ?? {};
    if (isLastChoice && isDisputed) actions.loadMessageReactions({ chatId, ids: [messageId] });
    return;
  }
  // Other people may have reacted in the meantime, so the current counts are used.
  const current = selectChatMessage(released, chatId, messageId);
  if (isLastChoice) setGlobal(current ? applyOwnReactions(released, current, former) : released);
  // The earlier choice may have been rejected, too, so the reactions are loaded again.
  actions.loadMessageReactions({ chatId, ids: [messageId] });
});

function selectIsPremiumReaction({ customEmojis }: GlobalState, { documentId }: AppReaction) {
  const customEmoji: AppSticker | undefined = documentId ? customEmojis.byId[documentId] : undefined;
  return Boolean(customEmoji && !customEmoji.isFree);
}

addActionHandler('sendDefaultReaction', (global, actions, { chatId, messageId, tabId }) => {
  const reaction = selectDefaultReaction(global, chatId);
  const message = selectChatMessage(global, chatId, messageId);
  if (!reaction || !message || isMessageLocal(message) || message.content.action) return;
  actions.toggleReaction({ chatId, messageId, reaction, tabId });
});
