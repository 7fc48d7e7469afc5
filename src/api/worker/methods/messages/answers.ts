import { dropFalsy } from '../../../../shared/collections';
import { Api } from '../../../kordex';
import { toAppChat } from '../../builders/chats';
import { hasStorableMedia, messageRecordOf } from '../../builders/messages/messages';
import { toAppUsersAndStatuses } from '../../builders/users';
import { addEntitiesToLocalDb, addMessageToLocalDb } from '../../localDb';
import { emitThreadInfoUpdates } from '../../updates/converter';

export type MessagesAnswer = {
  messages: Api.TypeMessage[];
  users: Api.TypeUser[];
  chats: Api.TypeChat[];
};

/** Keeps what later requests and downloads will name. */
export function addMessagesToLocalDb({ messages, users, chats }: MessagesAnswer) {
  addEntitiesToLocalDb([...users, ...chats]);
  for (const message of messages) {
    if (message instanceof Api.MessageService ? 'photo' in message.action : hasStorableMedia(message)) {
      addMessageToLocalDb(message as Api.Message | Api.MessageService);
    }
  }
}

export function toPeerRecords({ users, chats }: Omit<MessagesAnswer, 'messages'>) {
  return { users: toAppUsersAndStatuses(users).users, chats: dropFalsy(chats.map((chat) => toAppChat(chat))) };
}

/** The one way for loaded messages to reach the page. */
export function takeMessages(answer: MessagesAnswer) {
  addMessagesToLocalDb(answer);
  emitThreadInfoUpdates(answer.messages);
  return { messages: dropFalsy(answer.messages.map(messageRecordOf)), ...toPeerRecords(answer) };
}

export function hasMessages(
  answer: Api.messages.TypeMessages | undefined,
): answer is Exclude<Api.messages.TypeMessages, Api.messages.MessagesNotModified> {
  return Boolean(answer && 'messages' in answer);
}
