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

/** Of one picture of an album: the album itself has the id of its main message. */
export function getAlbumItemHtmlId(messageId: number) {
  return `album-media-${toHtmlIdPart(messageId)}`;
}

/** A dot would begin a class name in a selector. */
function toHtmlIdPart(messageId: number) {
  return String(messageId).replace('.', '-');
}

/** Stays the same while a message is being sent and afterwards. */
export function getMessageOriginalId({ id, previousLocalId }: Pick<AppMessage, 'id' | 'previousLocalId'>) {
  return previousLocalId ?? id;
}

export function getChatThreadKey(chatId: string, threadId: number) {
  return `${chatId}_${threadId}`;
}

/** A search through all chats finds messages under the id of their chat and their own. */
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
