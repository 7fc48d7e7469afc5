/*
 * Looks up messages, and facts derived from them, in the global state without changing it. Most
 * lookups go from a chat id to that chat's map of messages by id, with scheduled messages in a map
 * of their own, and many then follow ids from the message to its chat, thread, peers or sticker
 * sets. Focus and downloads belong to a tab and come from its record, by default that of the
 * current tab. Unsent files and pending deletions are read from the outbox. Missing data mostly
 * gives undefined, false or an empty result, so callers must expect these.
 */
import { EMPTY_LIST } from '../../shared/collections';
import { ApiMessageEntityTypes } from '../../shared/constants';
import { memoizeLastCall } from '../../shared/memoize';
import type {
  AppMessage,
  AppMessageEntity,
  AppSponsoredMessage,
  AppSticker,
  AppStickerSetInfo,
} from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { isChatChannel, isCommonBoxChat } from '../helpers/chats';
import { getMessageOriginalId } from '../helpers/keys';
import { getSendingState, isLocalServiceNotification, isMessageLocal, type SendingState } from '../helpers/messages';
import type { ActiveDownloads, ChatMessages, GlobalState, MessageListType, ScheduledMessages } from '../types';
import { selectChat } from './chats';
import { selectTabRecord } from './tabs';
import { selectEditingId, selectEditingScheduledId, selectScheduledIds, selectThreadByMessage } from './threads';
import { selectPeer, selectUser } from './users';

export function selectChatMessages(global: GlobalState, chatId: string): Record<number, AppMessage> | undefined {
  // The cast adds `undefined`, because a chat may have no entry here.
  return (global.messages.byChatId[chatId] as ChatMessages | undefined)?.byId;
}

export function selectChatScheduledMessages(
  global: GlobalState,
  chatId: string,
): Record<number, AppMessage> | undefined {
  return (global.scheduledMessages.byChatId[chatId] as ScheduledMessages | undefined)?.byId;
}

/** Scheduled messages have their own sequence of ids, so the same id can belong to two messages of a chat. */
export function selectMessagesByListType(global: GlobalState, chatId: string, type: MessageListType) {
  return type === 'scheduled' ? selectChatScheduledMessages(global, chatId) : selectChatMessages(global, chatId);
}

export function selectChatMessage(global: GlobalState, chatId: string, messageId: number): AppMessage | undefined {
  return selectChatMessages(global, chatId)?.[messageId];
}

export function selectScheduledMessage(global: GlobalState, chatId: string, messageId: number): AppMessage | undefined {
  return selectChatScheduledMessages(global, chatId)?.[messageId];
}

export function selectEditingMessage(global: GlobalState, chatId: string, threadId: number, listType: MessageListType) {
  if (listType === 'scheduled') {
    const messageId = selectEditingScheduledId(global, chatId);
    // The id being edited is kept per chat here, not per thread, so it only counts if the thread
    // lists it. While 7 is edited in one thread, another thread of the chat gets undefined.
    const isListed = messageId && selectScheduledIds(global, chatId, threadId)?.includes(messageId);
    return isListed ? selectScheduledMessage(global, chatId, messageId) : undefined;
  }
  const messageId = selectEditingId(global, chatId, threadId);
  return messageId ? selectChatMessage(global, chatId, messageId) : undefined;
}

/** Searches all messages, so it is only for actions, and too slow for containers. */
export function selectChatMessagesByPollId(global: GlobalState, pollId: string): AppMessage[] {
  // Several messages can carry the same poll, hence the array. Scheduled messages aren't searched.
  return Object.values(global.messages.byChatId).flatMap(({ byId }) =>
    Object.values(byId).filter(({ content }) => content.poll?.id === pollId),
  );
}

/**
 * Private chats and basic groups share one sequence of message ids, so the id is enough to
 * find the chat. Searches all chats, so it is only for actions, and too slow for containers.
 */
export function selectCommonBoxChatId(global: GlobalState, messageId: number) {
  // The last message of a chat is part of the chat itself, so this can find chats whose messages
  // haven't loaded.
  const chat = Object.values(global.chats.byId).find(
    (current) => isCommonBoxChat(current) && current.lastMessage?.id === messageId,
  );
  if (chat) return chat.id;

  return Object.keys(global.messages.byChatId).find((chatId) => {
    const current = selectChat(global, chatId);
    // Chats outside the common sequence can hold a message with the same id, so the kind of chat
    // must be checked before the id proves anything.
    return current && isCommonBoxChat(current) && selectChatMessage(global, chatId, messageId);
  });
}

/** Like `selectCommonBoxChatId`, for many ids in a single pass. Returns the ids by chat. */
export function selectCommonBoxIdsByChat(global: GlobalState, messageIds: readonly number[]) {
  const idsByChat = new Map<string, number[]>();
  const missingIds = new Set(messageIds);
  // A chat can be found by both loops below, so new ids are added to those it already has. If 12
  // is its last message and 10 and 11 are loaded, the ids 10, 11, 12 come back as 12, 10, 11. Ids
  // that aren't found are missing from the result.
  const take = (chatId: string, ids: readonly number[]) => {
    if (!ids.length) return;
    idsByChat.set(chatId, [...(idsByChat.get(chatId) ?? []), ...ids]);
    for (const id of ids) missingIds.delete(id);
  };

  for (const chat of Object.values(global.chats.byId)) {
    const lastId = chat.lastMessage?.id;
    if (lastId !== undefined && missingIds.has(lastId) && isCommonBoxChat(chat)) take(chat.id, [lastId]);
  }
  for (const [chatId, { byId }] of Object.entries(global.messages.byChatId)) {
    // Each id belongs to one chat at most, so the search can end once all are found.
    if (!missingIds.size) break;
    const chat = selectChat(global, chatId);
    if (chat && isCommonBoxChat(chat)) {
      take(
        chatId,
        Array.from(missingIds).filter((id) => byId[id]),
      );
    }
  }
  return idsByChat;
}

export function selectFocusedMessageId(
  global: GlobalState,
  chatId: string,
  threadId: number,
  tabId = readCurrentTabId(),
) {
  const focusedMessage = selectTabRecord(global, tabId)?.focusedMessage;
  // Also proves to the compiler that `focusedMessage` is defined in the next line.
  const isOfThread = focusedMessage?.chatId === chatId && focusedMessage.threadId === threadId;
  return isOfThread ? focusedMessage.messageId : undefined;
}

export function selectIsMessageFocused(
  global: GlobalState,
  { chatId, id, previousLocalId }: AppMessage,
  threadId: number,
  tabId = readCurrentTabId(),
) {
  const focusedId = selectFocusedMessageId(global, chatId, threadId, tabId);
  // The focus may still hold the local id that the message had before it was sent. Without the
  // check of `focusedId`, a message without `previousLocalId` would count as focused whenever
  // nothing is, since both are undefined.
  return Boolean(focusedId) && (focusedId === id || focusedId === previousLocalId);
}

export function selectActiveDownloads(
  global: GlobalState,
  chatId: string,
  tabId = readCurrentTabId(),
): ActiveDownloads | undefined {
  return selectTabRecord(global, tabId)?.activeDownloads.byChatId[chatId];
}

export function selectIsDownloading(
  global: GlobalState,
  { chatId, id, isScheduled }: AppMessage,
  tabId = readCurrentTabId(),
) {
  const downloads = selectActiveDownloads(global, chatId, tabId);
  // Downloads of scheduled messages are listed apart, because their ids can equal those of other
  // messages in the chat.
  return Boolean((isScheduled ? downloads?.scheduledIds : downloads?.ids)?.includes(id));
}

export function selectUploadProgress(global: GlobalState, message: AppMessage) {
  const uploads = global.fileUploads.byMessageLocalId as Record<string, { progress: number } | undefined>;
  return uploads[getMessageOriginalId(message)]?.progress;
}

/** Returns the author that is shown. For posts of a channel, that is always the channel. */
export function selectSender(global: GlobalState, message: AppMessage) {
  // Comes first, so a message without `senderId` has no author here, even in a channel.
  if (!message.senderId) return undefined;
  const chat = selectChat(global, message.chatId);
  return chat && isChatChannel(chat) ? chat : selectPeer(global, message.senderId);
}

export function selectForwardedSender(global: GlobalState, { forwardInfo, content }: AppMessage) {
  // The order matters: a story's peer wins over the forward info, and the source channel wins over
  // the user who posted there. A forward that names none of them gives undefined.
  if (content.storyData) return selectPeer(global, content.storyData.peerId);
  if (forwardInfo?.isChannelPost && forwardInfo.fromChatId) return selectChat(global, forwardInfo.fromChatId);
  return forwardInfo?.senderUserId ? selectUser(global, forwardInfo.senderUserId) : undefined;
}

export function selectOutgoingStatus(
  global: GlobalState,
  message: AppMessage,
  isScheduled = false,
): SendingState | 'read' {
  const { lastReadOutboxMessageId: chatReadId = 0 } = selectChat(global, message.chatId) ?? {};
  const { lastReadOutboxMessageId: threadReadId = 0 } = selectThreadByMessage(global, message)?.threadInfo ?? {};
  // The further of the two read positions counts: with 100 for the chat and 130 for the thread,
  // message 120 is read. Scheduled ids can't be compared with these positions. An unsent message
  // has an id just above that of the message before it, so it would look read as soon as a later
  // message was.
  const isRead = !isScheduled && !isMessageLocal(message) && Math.max(chatReadId, threadReadId) >= message.id;
  return isRead ? 'read' : getSendingState(message);
}

export function selectIsChatProtected(global: GlobalState, chatId: string) {
  return selectChat(global, chatId)?.isProtected ?? false;
}

export function selectIsMessageProtected(global: GlobalState, message: AppMessage | undefined) {
  return Boolean(message && (message.isProtected || selectIsChatProtected(global, message.chatId)));
}

export function selectHasProtectedMessage(global: GlobalState, chatId: string, messageIds?: readonly number[]) {
  // Without ids the answer is false even in a protected chat, whereas an empty list there gives
  // true. Messages that haven't loaded count as unprotected.
  if (!messageIds) return false;
  const messages = selectChatMessages(global, chatId);
  return selectIsChatProtected(global, chatId) || messageIds.some((id) => messages?.[id]?.isProtected);
}

export function selectCanForwardMessages(global: GlobalState, chatId: string, messageIds?: readonly number[]) {
  if (!messageIds || selectIsChatProtected(global, chatId)) return false;
  return messageIds.every((id) => {
    const message = selectChatMessage(global, chatId, id);
    // A message that hasn't loaded makes the whole selection impossible to forward. An empty list
    // passes, unless the chat is protected.
    return message && (message.isForwardingAllowed || isLocalServiceNotification(message));
  });
}

export function selectSponsoredMessage(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  if (!chat || !isChatChannel(chat)) return undefined;
  const message = global.messages.sponsoredByChatId[chatId] as AppSponsoredMessage | undefined;
  // `expiresAt` is in seconds, the clock in milliseconds. With 1000, the message is still returned
  // at 1000.4 seconds but not at 1000.5, which rounds to 1001. The result can thus change while
  // the global stays the same.
  return message && message.expiresAt >= Math.round(Date.now() / 1000) ? message : undefined;
}

export function selectLastServiceNotification({ serviceNotifications }: GlobalState) {
  // `reduce` without an initial value throws on an empty list.
  if (!serviceNotifications.length) return undefined;
  const last = serviceNotifications.reduce((latest, current) => (current.id > latest.id ? current : latest));
  // If the latest note is deleted, no older one takes its place.
  return last.isDeleted ? undefined : last;
}

/** Returns an empty list if there are no custom emoji, and nothing until all of them have loaded. */
export function selectMessageCustomEmojiSets(global: GlobalState, { content }: AppMessage) {
  const entities = content.text?.entities;
  return entities ? listCustomEmojiSets(entities, global.customEmojis.byId) : EMPTY_LIST;
}

/**
 * Both arguments come straight from the global, so an unchanged call can be recognised and
 * answered with the same array.
 */
const listCustomEmojiSets = memoizeLastCall(
  (
    entities: readonly AppMessageEntity[],
    customEmojisById: Record<string, AppSticker | undefined>,
  ): AppStickerSetInfo[] | undefined => {
    // An emoji that hasn't loaded stays in the list as undefined, which lets the loop below tell
    // it from a text without custom emoji.
    const customEmojis = entities.flatMap((entity) =>
      entity.type === ApiMessageEntityTypes.CustomEmoji ? [customEmojisById[entity.documentId]] : [],
    );
    if (!customEmojis.length) return EMPTY_LIST;

    const sets = new Map<string | undefined, AppStickerSetInfo>();
    for (const customEmoji of customEmojis) {
      if (!customEmoji) return undefined;
      const { stickerSetInfo } = customEmoji;
      const key = stickerSetInfo.shortName ?? stickerSetInfo.id;
      // Keeps one entry per set, in order of first use: emoji from sets A, B and A give A, B.
      if (!sets.has(key)) sets.set(key, stickerSetInfo);
    }
    return Array.from(sets.values());
  },
);

/**
 * Unlike `selectSender`, this gives the actual sender of a channel post, not the channel.
 */
export function selectSenderPeer(global: GlobalState, { senderId }: Pick<AppMessage, 'senderId'>) {
  return senderId ? selectPeer(global, senderId) : undefined;
}

/** Returns the original author of a forwarded message. */
export function selectSenderUserPeer(global: GlobalState, { forwardInfo }: Pick<AppMessage, 'forwardInfo'>) {
  return forwardInfo?.senderUserId ? selectPeer(global, forwardInfo.senderUserId) : undefined;
}

export function selectIsSendingFiles({ outbox }: GlobalState) {
  // Covers all chats. Entries of the outbox can lack a message, such as those for deletions.
  return Object.values(outbox).some(({ message }) => message?.attachment);
}

/** Returns the messages that the user has deleted in the chat while the server still has them. */
export function selectIdsToDelete({ outbox }: GlobalState, chatId: string, isScheduled = false) {
  const deletions = Object.values(outbox).flatMap((entry) => (entry.chatId === chatId && entry.deletion) || []);
  // `isScheduled` may be absent in a deletion, which counts as false and so matches the default.
  return deletions.filter((one) => Boolean(one.isScheduled) === isScheduled).flatMap(({ messageIds }) => messageIds);
}
