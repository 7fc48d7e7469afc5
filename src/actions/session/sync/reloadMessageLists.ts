import { callApi } from '../../../app/callApi';
import { getGlobal, setGlobal } from '../../../global';
import { sortIdsAsc } from '../../../global/helpers';
import {
  addChatMessagesById,
  listLoadedIds,
  replaceTabThreadParam,
  safeReplaceViewportIds,
  updateChats,
  updateThread,
  updateThreadInfoList,
  updateUsers,
} from '../../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectChatMessages,
  selectCurrentMessageList,
  selectIsChatOpen,
  selectNewestKnownId,
  selectReadingPlace,
  selectRunAround,
  selectTabRecord,
  selectThreadParam,
  selectViewportIds,
} from '../../../global/selectors';
import type { ChatMessages, GlobalState, MessageListEntry, ThreadState } from '../../../global/types';
import { dedupe, dropFalsy, indexByKey, mapObjectValues, omitAbsentFields } from '../../../shared/collections';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { LoadMoreDirection } from '../../../shared/enums';
import { isLocalMessageId } from '../../../shared/messageIds';
import { keepChanges } from '../../../shared/requests';
import type { AppChat, AppMessage } from '../../../shared/types';
import { addDiscussion } from '../../chats/opening/openThread';
import { dropSentDraft } from '../../messages/drafts';
import { getSlicePage } from '../../messages/history';
import { HistoryRequest, outdateHistoryRequests } from '../../messages/historyRequests';
import { listUnfinishedArrivals } from '../../messages/updates/arrivals';

/**
 * Replaces the stored messages by those that the tabs show, loaded again. Other chats load when they are
 * opened. Returns false if the worker's client has ended in the meantime, because the answers are then invalid.
 */
export async function reloadOpenMessageLists() {
  const global = getGlobal();
  outdateHistoryRequests();
  const request = new HistoryRequest();
  const tabIds = Object.keys(global.byTabId).map(Number);
  const loadedLists = await Promise.all(
    tabIds.map(async (tabId) => {
      const list = selectCurrentMessageList(global, tabId);
      const chat = list && selectChat(global, list.chatId);
      const loaded =
        chat &&
        !chat.isRestricted &&
        (await fetchMessageList(chat, list.threadId, selectReadingId(global, list, tabId)));
      return loaded && { tabId, list, loaded };
    }),
  );

  request.close();
  if (!isClientAtWork(getGlobal())) return false;
  // The messages are being loaded again by a later call.
  if (request.isOutdated) return true;

  // Adds arriving messages to the chat list, because after removing
  // the messages, only the list has the last message of each chat.
  const former = listUnfinishedArrivals(getGlobal());
  let newGlobal = dropHistories(former, global);
  for (const { tabId, list, loaded } of dropFalsy(loadedLists)) {
    const chat = selectChat(former, list.chatId);
    if (!chat || !selectIsChatOpen(former, list.chatId, tabId)) continue;

    const messages = request.withoutDeleted(chat, loaded.history.messages).map((message) => {
      const stored = selectChatMessage(former, list.chatId, message.id);
      return stored ? keepChanges(message, stored, selectChatMessage(global, list.chatId, message.id)) : message;
    });
    const newerMessages = findNewerMessages(former, global, list, messages);
    const history = { ...loaded.history, messages: [...messages, ...newerMessages] };
    newGlobal = showReloadedList(newGlobal, former, tabId, list, { ...loaded, history });
  }
  const users = keepChanges(newGlobal.users, former.users, global.users);
  const chats = keepChanges(newGlobal.chats, former.chats, global.chats);
  setGlobal({ ...keepPlayedMessages(newGlobal, former), users, chats });
  return true;
}

/** The client ends when the screen is locked, the user signs out, or another tab becomes the master. */
function isClientAtWork(global: GlobalState) {
  return global.connectionState === 'connectionStateReady' && Boolean(selectTabRecord(global)?.isMasterTab);
}

/** Keeps voice messages and music that are playing, since they continue while other chats are open. */
function keepPlayedMessages(global: GlobalState, former: GlobalState) {
  return Object.values(former.byTabId).reduce((result, { audioPlayer: { chatId, messageId } }) => {
    const message = chatId && messageId ? selectChatMessage(former, chatId, messageId) : undefined;
    const isKnown = !message || selectChatMessage(result, message.chatId, message.id);
    return isKnown ? result : addChatMessagesById(result, message.chatId, { [message.id]: message });
  }, global);
}

/** Returns a visible message if the user has scrolled up. Otherwise, the list starts with the unread messages. */
function selectReadingId(global: GlobalState, { chatId, threadId }: MessageListEntry, tabId: number) {
  const isLoaded = Boolean(selectViewportIds(global, chatId, threadId, tabId)?.length);
  const place = selectReadingPlace(global, chatId, threadId, tabId);
  return isLoaded && place !== 'end' ? place.messageId : undefined;
}

async function fetchMessageList(chat: AppChat, threadId: number, readingId: number | undefined) {
  const isMainThread = threadId === CHAT_MAIN_THREAD_ID;
  const offsetId = readingId ?? (isMainThread ? chat.lastReadInboxMessageId : threadId);
  // Loads as many messages as a list can show, so that the position stays the same.
  const directions = readingId ? [LoadMoreDirection.Backwards, LoadMoreDirection.Forwards] : [LoadMoreDirection.Around];
  const [discussion, ...slices] = await Promise.all([
    // Topics begin with their first message, and not with one that they discuss.
    isMainThread || chat.isForum ? undefined : callApi('fetchDiscussionMessage', { chat, messageId: threadId }),
    ...directions.map((direction) =>
      callApi('fetchMessages', { chat, threadId, ...getSlicePage(offsetId, direction) }),
    ),
  ]);
  const loaded = dropFalsy(slices);
  if (loaded.length < slices.length) return undefined;

  const history = {
    messages: loaded.flatMap(({ messages }) => messages),
    users: loaded.flatMap(({ users }) => users),
    chats: loaded.flatMap(({ chats }) => chats),
  };
  return { history, discussion };
}

type LoadedList = NonNullable<Awaited<ReturnType<typeof fetchMessageList>>>;

/**
 * Removes messages that can be loaded again. Unsent messages, drafts
 * and edits stay, and so do messages that are newer than the answers.
 */
function dropHistories(global: GlobalState, asked: GlobalState): GlobalState {
  const byChatId: Record<string, ChatMessages> = {};
  for (const [chatId, chatMessages] of Object.entries(global.messages.byChatId)) {
    const askedById = selectChatMessages(asked, chatId) ?? {};
    const kept = Object.values(chatMessages.byId).filter((message) =>
      isLocalMessageId(message.id) ? !message.isDeleting : message !== askedById[message.id],
    );
    byChatId[chatId] = {
      byId: indexByKey(kept, 'id'),
      threadsById: mapObjectValues(chatMessages.threadsById, keepOwnState),
    };
  }
  return {
    ...global,
    messages: { ...global.messages, byChatId },
    byTabId: mapObjectValues(global.byTabId, (tab) => ({ ...tab, tabThreads: {} })),
  };
}

/** Returns messages that arrived after the request, if they directly follow the loaded ones. */
function findNewerMessages(
  global: GlobalState,
  asked: GlobalState,
  { chatId, threadId }: MessageListEntry,
  history: readonly AppMessage[],
) {
  const lastId = Math.max(...history.map(({ id }) => id));
  if (lastId < (selectNewestKnownId(asked, chatId, threadId) ?? 0)) return [];
  const run = selectRunAround(global, chatId, threadId, lastId) ?? [];
  const newIds = run.filter((id) => id > lastId && !isLocalMessageId(id));
  return dropFalsy(newIds.map((id) => selectChatMessage(global, chatId, id)));
}

/**
 * The counters and read positions are as new as the lists, or newer: the worker sends them just before the messages, and
 * the topics of forums may have loaded in the meantime.
 */
function keepOwnState(thread: ThreadState): ThreadState {
  const { threadInfo, draft, noWebPage, editingId, editingDraft, editingScheduledId, editingScheduledDraft } = thread;
  const { scheduledIds, pinnedIds } = thread;
  return omitAbsentFields({
    threadInfo,
    draft,
    noWebPage,
    editingId,
    editingDraft,
    editingScheduledId,
    editingScheduledDraft,
    scheduledIds,
    pinnedIds,
  });
}

function showReloadedList(
  global: GlobalState,
  former: GlobalState,
  tabId: number,
  { chatId, threadId }: MessageListEntry,
  { history, discussion }: LoadedList,
): GlobalState {
  const { chats, users } = history;
  const messages = history.messages.map((message) => keepWritingPlace(message, former));
  const reachesStart = !messages.length || messages.some(({ id }) => id === discussion?.firstMessageId);
  const listed = [
    ...(reachesStart ? (discussion?.topMessages ?? []) : []),
    ...messages,
    ...(chatId === SERVICE_NOTIFICATIONS_USER_ID ? getServiceMessages(global) : []),
  ];

  let newGlobal = addChatMessagesById(global, chatId, indexByKey(listed, 'id'));
  newGlobal = addChatMessagesById(newGlobal, chatId, indexByKey(findShownOutsideLists(former, chatId), 'id'));
  if (discussion) {
    newGlobal = addDiscussion(newGlobal, { chatId, threadId }, discussion);
    newGlobal = updateThreadInfoList(newGlobal, discussion.threadInfoUpdates);
  }

  const loadedIds = sortIdsAsc(dedupe(listed.map(({ id }) => id)));
  const [firstId = 0] = loadedIds;
  const lastId = loadedIds.at(-1) ?? Number.POSITIVE_INFINITY;
  // Also adds the unsent messages between the loaded ones.
  newGlobal = listLoadedIds(newGlobal, chatId, threadId, loadedIds, !messages.length);
  newGlobal = dropSentDraft(newGlobal, { chatId, threadId }, messages);
  const run = selectRunAround(newGlobal, chatId, threadId, firstId) ?? [];
  const viewportIds = run.filter((id) => id >= firstId && Math.floor(id) <= lastId);
  newGlobal = safeReplaceViewportIds(newGlobal, chatId, threadId, viewportIds, tabId);
  const lastReadingPlace = selectThreadParam(former, chatId, threadId, 'lastReadingPlace');
  if (lastReadingPlace) newGlobal = updateThread(newGlobal, chatId, threadId, { lastReadingPlace });
  const readingPlace = selectReadingPlace(former, chatId, threadId, tabId);
  newGlobal = replaceTabThreadParam(newGlobal, chatId, threadId, 'readingPlace', readingPlace, tabId);
  return updateUsers(updateChats(newGlobal, indexByKey(chats, 'id')), indexByKey(users, 'id'));
}

/** Keeps the id that determines the position of messages from this device. The server doesn't know it. */
function keepWritingPlace(message: AppMessage, former: GlobalState): AppMessage {
  const previousLocalId = selectChatMessage(former, message.chatId, message.id)?.previousLocalId;
  return previousLocalId ? { ...message, previousLocalId } : message;
}

function getServiceMessages({ serviceNotifications }: GlobalState): AppMessage[] {
  return serviceNotifications.filter(({ isDeleted }) => !isDeleted).map(({ message }) => message);
}

/**
 * Returns messages that are visible outside of lists: pinned ones
 * in the header, and the last ones of topics in the chat list.
 */
function findShownOutsideLists(global: GlobalState, chatId: string) {
  const messagesById = selectChatMessages(global, chatId) ?? {};
  const threads = Object.values(global.messages.byChatId[chatId]?.threadsById ?? {});
  const topics = Object.values(selectChat(global, chatId)?.topics ?? {});
  return [...threads.flatMap(({ pinnedIds = [] }) => pinnedIds), ...topics.map(({ lastMessageId }) => lastMessageId)]
    .map((id) => messagesById[id])
    .filter(Boolean);
}
