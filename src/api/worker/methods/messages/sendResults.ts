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
 * Options for requests that send messages. Their updates are processed only after the page knows that the message is
 * sent. If a busy server doesn't answer, the request is repeated: the server recognizes it by its random id, so the
 * message isn't sent twice.
 */
export const SENDING_OPTIONS = { shouldIgnoreUpdates: true, shouldRetryOnTimeout: true } as const;

/** Tells the page the server's id of a message that was shown as a local one. */
export function handleMessageSendResult(localMessage: AppMessage, answer: Api.TypeUpdates) {
  const carrier =
    answer instanceof Api.UpdateShortSentMessage
      ? answer
      : 'updates' in answer && answer.updates.find((update) => update instanceof Api.UpdateMessageID);
  if (carrier) reportSent(localMessage, carrier);
  processUpdate(answer);
}

/** Does the same for a request with several messages. The keys of `localMessages` are their random ids. */
export function handleMultiSendResult(localMessages: ReadonlyMap<bigint, AppMessage>, answer: Api.TypeUpdates) {
  for (const update of 'updates' in answer ? answer.updates : []) {
    const localMessage = update instanceof Api.UpdateMessageID && localMessages.get(update.randomId);
    if (localMessage) reportSent(localMessage, update);
  }
  // The answer is processed as a whole, since all of its updates share its users and chats.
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
      // The page deletes fields that are present with the value `undefined`.
      sendingState: undefined,
      ...(date && { date }),
    },
  });
}

/** Takes over what the server has found in the text: links, mentions and a link preview. */
function takeSentContent({ chatId, content }: AppMessage, sent: Api.UpdateShortSentMessage): AppMessageContent {
  const { id, entities, media } = sent;
  const storedMessage = toStoredMediaMessage(id, chatId, sent);
  if (hasStorableMedia(storedMessage)) addMessageToLocalDb(storedMessage);
  return {
    ...(content.text && entities && { text: toAppFormattedText(content.text.text, entities) }),
    ...(media && toAppMediaContent(media)),
  };
}
