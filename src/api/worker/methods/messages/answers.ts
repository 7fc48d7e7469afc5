import { dropFalsy } from '../../../../shared/collections';
import type { Api } from '../../../kordex';
import { hasStorableMedia, messageRecordOf } from '../../builders/messages/messages';
import { addMessageToLocalDb } from '../../localDb';
import { emitThreadInfoUpdates } from '../../updates/converter';
import { takePeers } from '../answeredPeers';

export type MessagesAnswer = {
  messages: Api.TypeMessage[];
  users: Api.TypeUser[];
  chats: Api.TypeChat[];
};

/** Keeps the media that downloads and forwards will name. */
export function addMessagesToLocalDb(messages: readonly Api.TypeMessage[]) {
  for (const message of messages) if (hasStorableMedia(message)) addMessageToLocalDb(message);
}

/** The one way for loaded messages to reach the page. */
export function takeMessages(answer: MessagesAnswer) {
  const { messages } = answer;
  const peers = takePeers(answer);
  addMessagesToLocalDb(messages);
  emitThreadInfoUpdates(messages);
  return { messages: dropFalsy(messages.map(messageRecordOf)), ...peers };
}

export function hasMessages(
  answer: Api.messages.TypeMessages | undefined,
): answer is Exclude<Api.messages.TypeMessages, Api.messages.MessagesNotModified> {
  return Boolean(answer && 'messages' in answer);
}
