import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import type { AppMessage } from '../../shared/types';

const MESSAGE_KEY_PATTERN = /^msg(-?\d+)-(\d+)/;

export function getMessageKey({ chatId, id, previousLocalId }: Pick<AppMessage, 'chatId' | 'id' | 'previousLocalId'>) {
  const isLocalNotification = chatId === SERVICE_NOTIFICATIONS_USER_ID && isLocalMessageId(id);
  return `msg${chatId}-${isLocalNotification ? (previousLocalId ?? id) : id}`;
}

export function parseMessageKey(key: string) {
  const match = key.match(MESSAGE_KEY_PATTERN);
  return match ? { chatId: match[1], messageId: Number(match[2]) } : undefined;
}

export function getMessageHtmlId(messageId: number) {
  return `message${toHtmlIdPart(messageId)}`;
}

/** Returns the id for one picture of an album. The element of the whole album has the id of the main message. */
export function getAlbumItemHtmlId(messageId: number) {
  return `album-media-${toHtmlIdPart(messageId)}`;
}

/** Replaces the dot in the ids of local messages. In a selector, it would start a class name. */
function toHtmlIdPart(messageId: number) {
  return String(messageId).replace('.', '-');
}

/** Returns an id that stays the same while the message is being sent and afterwards. */
export function getMessageOriginalId({ id, previousLocalId }: Pick<AppMessage, 'id' | 'previousLocalId'>) {
  return previousLocalId ?? id;
}

export function getChatThreadKey(chatId: string, threadId: number) {
  return `${chatId}_${threadId}`;
}

/** Returns the key of a message in the results of a search through all chats. */
export function getFoundId(chatId: string, messageId: number) {
  return `${chatId}_${messageId}`;
}

export function parseFoundId(foundId: string) {
  const [chatId, messageId] = foundId.split('_');
  return { chatId, messageId: Number(messageId) };
}

export function getStoryKey(peerId: string, storyId: number) {
  return `story${peerId}-${storyId}`;
}
