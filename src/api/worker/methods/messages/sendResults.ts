import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppMessage, AppMessageContent } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppFormattedText } from '../../builders/formattedText';
import { toStoredMediaMessage } from '../../builders/input/inputPeers';
import { toAppMediaContent } from '../../builders/messages/messageContent';
import { hasStorableMedia } from '../../builders/messages/messages';
import { addMessageToLocalDb } from '../../localDb';
import { confirmSentMessage, scheduledListIdOf } from '../../updates/converter';
import { processUpdate } from '../../updates/manager';
import { queueUpdate } from '../../updates/queue';

/**
 * Who sends takes the updates itself, behind the news that the message has been sent. A server that was too busy to answer
 * may have sent it all the same, and knows a second try by its random id.
 */
export const SENDING_OPTIONS = { shouldIgnoreUpdates: true, shouldRetryOnTimeout: true } as const;

/** Tells the page which message of the server has taken the place of the local one. */
export function handleMessageSendResult(localMessage: AppMessage, answer: Api.TypeUpdates) {
  const carrier =
    answer instanceof Api.UpdateShortSentMessage
      ? answer
      : 'updates' in answer && answer.updates.find((update) => update instanceof Api.UpdateMessageID);
  if (carrier) reportSent(localMessage, carrier);
  processUpdate(answer);
}

/** The same for several messages of one request, by their random ids. */
export function handleMultiSendResult(localMessages: ReadonlyMap<bigint, AppMessage>, answer: Api.TypeUpdates) {
  for (const update of 'updates' in answer ? answer.updates : []) {
    const localMessage = update instanceof Api.UpdateMessageID && localMessages.get(update.randomId);
    if (localMessage) reportSent(localMessage, update);
  }
  // As a whole: the users and chats that it names belong to all of its updates.
  processUpdate(answer);
}

function reportSent(localMessage: AppMessage, carrier: Api.UpdateShortSentMessage | Api.UpdateMessageID) {
  const { id: localId, chatId, isScheduled } = localMessage;
  const { id } = carrier;
  const date = 'date' in carrier ? carrier.date : undefined;
  const isPast = Boolean(date && date <= serverNowSeconds());
  const isWaiting = Boolean(isScheduled) && !isPast;

  confirmSentMessage(id, isWaiting ? scheduledListIdOf(chatId) : chatId);
  queueUpdate({
    '@type': isWaiting ? 'updateScheduledMessageSendSucceeded' : 'updateMessageSendSucceeded',
    chatId,
    localId,
    message: {
      ...localMessage,
      content: { ...localMessage.content, ...('date' in carrier && takeSentContent(localMessage, carrier)) },
      id,
      // Present without a value, so that the page clears it.
      sendingState: undefined,
      ...(date && { date }),
    },
  });
}

/** What the server found in the text: links, mentions, a preview. */
function takeSentContent({ chatId, content }: AppMessage, sent: Api.UpdateShortSentMessage): AppMessageContent {
  const { id, entities, media } = sent;
  const storedMessage = toStoredMediaMessage(id, chatId, sent);
  if (hasStorableMedia(storedMessage)) addMessageToLocalDb(storedMessage);
  return {
    ...(content.text && entities && { text: toAppFormattedText(content.text.text, entities) }),
    ...(media && toAppMediaContent(media)),
  };
}
