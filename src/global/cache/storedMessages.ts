import { dropKeys, mapObjectValues, selectKeys } from '../../shared/collections';
import { ALL_FOLDER_ID, CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import type { AppMessage } from '../../shared/types';
import { getOrderedChatIds } from '../folderManager';
import { withoutFiles } from '../reducers/localFiles';
import { patch } from '../reducers/patch';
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

/** Keeps only messages that have not been sent. The others can be loaded from the server. */
export function reduceScheduledMessages({ scheduledMessages }: GlobalState): GlobalState['scheduledMessages'] {
  const byChatId: Record<string, ScheduledMessages> = {};
  for (const [chatId, { byId, hash }] of Object.entries(scheduledMessages.byChatId)) {
    const unsentIds = findUnsentIds({ byId });
    if (!unsentIds.length) continue;
    byChatId[chatId] = { byId: mapObjectValues(selectKeys(byId, unsentIds), forgetLocalFiles), hash };
  }
  return { byChatId };
}

/** Removes the local address of GIFs, which can be loaded from the server. */
export function reduceOutbox({ outbox }: GlobalState): GlobalState['outbox'] {
  return mapObjectValues(outbox, (entry): OutboxEntry => {
    if (!entry.message?.gif) return entry;
    return { ...entry, message: { ...entry.message, gif: dropKeys(entry.message.gif, ['blobUrl']) } };
  });
}

/**
 * Messages that could not be sent exist only on this device. They are kept, so that the user can copy or delete them.
 */
export function findUnsentIds({ byId }: Pick<ChatMessages, 'byId'>) {
  return Object.keys(byId).map(Number).filter(isLocalMessageId);
}

/** Returns whether the chat has messages or drafts that the server doesn't have yet. */
function holdsUnsent(messages: ChatMessages) {
  const threads = Object.values(messages.threadsById);
  return findUnsentIds(messages).length > 0 || threads.some(({ draft }) => draft?.isLocal);
}

/**
 * Removes the addresses of local files, which are only valid in this page. The next start loads the
 * files of sent messages from the server.
 */
export function forgetLocalFiles(fullMessage: AppMessage): AppMessage {
  // Transcriptions are not stored. With these fields, the next start
  // would wait for one forever, or never request a failed one again.
  const wasTranscribed = fullMessage.transcriptionId !== undefined || fullMessage.isTranscriptionError;
  const message = wasTranscribed ? dropKeys(fullMessage, ['transcriptionId', 'isTranscriptionError']) : fullMessage;
  return patch(message, { content: withoutFiles(message.content) });
}

/**
 * Keeps the main thread, the threads that are open in a tab or have a draft that the
 * server doesn't have yet, and the comment counters of channel posts. Of all other
 * threads, only the read position is kept, since topics without it count as new.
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
      // Only the messages that were last on the screen are stored.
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
