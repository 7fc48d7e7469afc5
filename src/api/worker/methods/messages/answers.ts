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

/** Stores messages whose media later downloads or forwards refer to. */
export function addMessagesToLocalDb(messages: readonly Api.TypeMessage[]) {
  for (const message of messages) if (hasStorableMedia(message)) addMessageToLocalDb(message);
}

/** Stores an answer with messages and builds their records. All such answers pass here. */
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
