/*
 * Applies updates that change what belongs to an existing message: polls, reactions, paid media,
 * transcriptions, translations and emoji effects. The handler picks a case by the update's type
 * and returns either the next state or undefined if it has none to offer. Most of the work is
 * passed on to the neighbouring modules.
 */
import { addMessageTranslations, updateChatMessage } from '../../../global/reducers';
import { selectChat, selectChatMessage } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppUpdateOf } from '../../../shared/types';
import { addUpdateHandler } from '../../addUpdateHandler';
import { playEmojiInteraction } from './emojiInteractions';
import { applyPollUpdate, applyPollVote } from './polls';
import { applyReactionsUpdate, recountUnreadReactions } from './reactions';

addUpdateHandler((global, _actions, update) => {
  switch (update['@type']) {
    case 'updateMessagePoll':
      return applyPollUpdate(global, update);
    case 'updateMessagePollVote':
      return applyPollVote(global, update);
    case 'updateMessageReactions': {
      const { chatId, id, reactions } = update;
      const message = selectChatMessage(global, chatId, id);
      if (message) return applyReactionsUpdate(global, chatId, id, reactions, message.isOutgoing, message);
      // A message that isn't loaded has no former reactions to compare with, so the unread ones
      // are counted again instead. The result isn't used here, hence the undefined.
      recountUnreadReactions(global, update);
      return undefined;
    }
    case 'updateMessageExtendedMedia':
      return applyExtendedMedia(global, update);
    case 'updateTranscribedAudio': {
      const { transcriptionId, text, isPending } = update;
      // The entry is replaced as a whole, so a later update with the same `transcriptionId`
      // overwrites the pending text.
      const transcriptions = { ...global.transcriptions, [transcriptionId]: { transcriptionId, text, isPending } };
      return { ...global, transcriptions };
    }
    case 'updateMessageTranslations': {
      const { chatId, messageIds, toLanguageCode, translations } = update;
      return addMessageTranslations(global, chatId, messageIds, toLanguageCode, translations);
    }
    case 'updateStartEmojiInteraction':
      return playEmojiInteraction(global, update);
    default:
      return undefined;
  }
});

function applyExtendedMedia(
  global: GlobalState,
  { chatId, id, media, preview }: AppUpdateOf<'updateMessageExtendedMedia'>,
): GlobalState | undefined {
  const content = selectChatMessage(global, chatId, id)?.content;
  if (!content || !selectChat(global, chatId)) return undefined;
  // Media is handed over as the entire new content, without the invoice. A preview only replaces
  // `extendedMedia` and keeps the other fields of the invoice.
  if (media) return updateChatMessage(global, chatId, id, { content: media });

  const { invoice } = content;
  if (!invoice) return undefined;
  return updateChatMessage(global, chatId, id, {
    content: { ...content, invoice: { ...invoice, extendedMedia: preview } },
  });
}
