import { dropKeys, mapObjectValues, selectKeys } from '../../shared/collections';
import { ALL_FOLDER_ID, CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import type { AppMessage } from '../../shared/types';
import { getOrderedChatIds } from '../folderManager';
import { selectCurrentMessageList } from '../selectors/messageLists';
import { selectChatMessage } from '../selectors/messages';
import { selectViewportIds } from '../selectors/threads';
import type {
  ChatMessages,
  GlobalState,
  MessageListEntry,
  OutboxEntry,
  ScheduledMessages,
  ThreadState,
} from '../types';

const GLOBAL_CACHE_MESSAGE_CHAT_LIMIT = 30;

export function reduceMessages(global: GlobalState): GlobalState['messages'] {
  const openLists = getOpenLists(global);
  const chatIds = new Set([
    ...openLists.map(({ chatId }) => chatId),
    ...Object.keys(global.messages.byChatId).filter((id) => holdsUnsent(global.messages.byChatId[id])),
    global.currentUserId,
    ...Object.values(global.byTabId).map(({ forumPanelChatId }) => forumPanelChatId),
    ...(getOrderedChatIds(ALL_FOLDER_ID) ?? []).slice(0, GLOBAL_CACHE_MESSAGE_CHAT_LIMIT),
  ]);

  const byChatId: Record<string, ChatMessages> = {};
  for (const chatId of chatIds) {
    const stored = chatId && (global.messages.byChatId[chatId] as ChatMessages | undefined);
    if (!stored) continue;

    const openThreadIds = openLists.filter((list) => list.chatId === chatId).map(({ threadId }) => threadId);
    const threadsById = reduceThreads(stored.threadsById, openThreadIds);
    const threads = Object.values(threadsById);
    if (!threads.length) continue;

    const topics = Object.values(global.chats.byId[chatId]?.topics ?? {});
    const messageIds = new Set([
      ...threads.flatMap(({ lastViewportIds }) => lastViewportIds ?? []),
      ...topics.map(({ lastMessageId }) => lastMessageId),
      ...findUnsentIds(stored),
    ]);
    const byId = mapObjectValues(selectKeys(stored.byId, Array.from(messageIds)), forgetLocalFiles);
    byChatId[chatId] = { byId, threadsById };
  }
  return { byChatId, sponsoredByChatId: {} };
}

/** The others are on the server. */
export function reduceScheduledMessages({ scheduledMessages }: GlobalState): GlobalState['scheduledMessages'] {
  const byChatId: Record<string, ScheduledMessages> = {};
  for (const [chatId, { byId, hash }] of Object.entries(scheduledMessages.byChatId)) {
    const unsentIds = findUnsentIds({ byId });
    if (!unsentIds.length) continue;
    byChatId[chatId] = { byId: mapObjectValues(selectKeys(byId, unsentIds), forgetLocalFiles), hash };
  }
  return { byChatId };
}

/** A GIF is known to the server, and shows from there. */
export function reduceOutbox({ outbox }: GlobalState): GlobalState['outbox'] {
  return mapObjectValues(outbox, (entry): OutboxEntry => {
    if (!entry.message?.gif) return entry;
    return { ...entry, message: { ...entry.message, gif: dropKeys(entry.message.gif, ['blobUrl']) } };
  });
}

/** What could not be sent stands nowhere else, and waits for the user to take it back or copy it. */
export function findUnsentIds({ byId }: Pick<ChatMessages, 'byId'>) {
  return Object.keys(byId).map(Number).filter(isLocalMessageId);
}

/** Messages, or drafts that the server does not have yet. */
function holdsUnsent(messages: ChatMessages) {
  const threads = Object.values(messages.threadsById);
  return findUnsentIds(messages).length > 0 || threads.some(({ draft }) => draft?.isLocal);
}

/** Nobody can reach the files of this page after it. The next one asks the server for what was sent from here. */
export function forgetLocalFiles(fullMessage: AppMessage): AppMessage {
  // The transcriptions are not stored: it would wait for one for ever, or never ask again for one that failed.
  const wasTranscribed = fullMessage.transcriptionId !== undefined || fullMessage.isTranscriptionError;
  const message = wasTranscribed ? dropKeys(fullMessage, ['transcriptionId', 'isTranscriptionError']) : fullMessage;
  const { photo, video, document } = message.content;
  if (!photo?.blobUrl && !video?.blobUrl && !document?.previewBlobUrl) return message;
  const content = {
    ...message.content,
    ...(photo && { photo: dropKeys(photo, ['blobUrl', 'thumbnail']) }),
    ...(video && { video: dropKeys(video, ['blobUrl', 'thumbnail']) }),
    ...(document && { document: dropKeys(document, ['previewBlobUrl']) }),
  };
  return { ...message, content };
}

/**
 * Keeps the chat itself, the threads that are open in some tab or hold a text that the server does not have yet, and the
 * counters under channel posts. Of others only how far they were read, as topics count as new without it.
 */
function reduceThreads(threadsById: Record<number, ThreadState>, openThreadIds: readonly number[]) {
  const reduced: Record<number, ThreadState> = {};
  for (const [key, thread] of Object.entries(threadsById)) {
    const threadId = Number(key);
    const { threadInfo, draft } = thread;
    const isKept =
      threadId === CHAT_MAIN_THREAD_ID ||
      openThreadIds.includes(threadId) ||
      threadInfo?.isCommentsInfo ||
      draft?.isLocal;
    if (!isKept) {
      if (threadInfo?.lastReadInboxMessageId) reduced[threadId] = { threadInfo };
      continue;
    }

    reduced[threadId] = {
      ...thread,
      // Only the messages of the last viewport are stored.
      listedIds: thread.lastViewportIds,
      outlyingLists: undefined,
      pinnedIds: undefined,
      typingStatus: undefined,
    };
  }
  return reduced;
}

export function getOpenLists(global: GlobalState): MessageListEntry[] {
  return Object.keys(global.byTabId).flatMap((tabId) => selectCurrentMessageList(global, Number(tabId)) ?? []);
}

export function getVisibleMessages(global: GlobalState, lists: readonly MessageListEntry[]): AppMessage[] {
  const tabIds = Object.keys(global.byTabId).map(Number);
  return lists.flatMap(({ chatId, threadId }) =>
    tabIds.flatMap((tabId) =>
      (selectViewportIds(global, chatId, threadId, tabId) ?? []).flatMap(
        (messageId) => selectChatMessage(global, chatId, messageId) ?? [],
      ),
    ),
  );
}
