/*
 * Brings the stored histories up to date by fetching what each tab shows and dropping the rest.
 * The tabs are handled one after another; the first list that arrives empties all histories, and
 * later ones are added to that emptied state. The state from before the emptying is kept as
 * `former`, because pinned messages, last topic messages and thread infos are taken over from it.
 * If no list could be loaded, the histories are emptied all the same.
 */
import { callApi } from '../../../app/callApi';
import { indexByKey, mapObjectValues, omitAbsentFields } from '../../../shared/collections';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { isLocalMessageId } from '../../../shared/messageIds';
import type { AppChat, AppMessage } from '../../../shared/types';
import { getGlobal, setGlobal } from '../..';
import { sortIdsAsc } from '../../helpers';
import {
  addChatMessagesById,
  safeReplaceViewportIds,
  ThreadsDraft,
  updateChats,
  updateThreadInfoList,
  updateUsers,
} from '../../reducers';
import { selectChat, selectChatMessages, selectCurrentMessageList } from '../../selectors';
import { MESSAGE_LIST_SLICE } from '../../sliceSizes';
import type { ChatMessages, GlobalState, MessageListEntry, ThreadState } from '../../types';
import { listLoadedIds, selectRunAround } from '../messages/historyRuns';

/**
 * Replaces all stored histories by fresh ones of what the tabs show. The others load again when they are opened.
 */
export async function reloadOpenMessageLists() {
  /** The state whose histories the new ones have replaced. */
  let former: GlobalState | undefined;

  for (const tabId of Object.keys(getGlobal().byTabId).map(Number)) {
    const list = selectCurrentMessageList(getGlobal(), tabId);
    const chat = list && selectChat(getGlobal(), list.chatId);
    const loaded = chat && (await fetchMessageList(chat, list.threadId));

    const global = getGlobal();
    // The user may have gone to another chat during the request; its answer is then left unused.
    if (!loaded || selectCurrentMessageList(global, tabId)?.chatId !== chat.id) continue;
    // Emptied once. Doing it for each tab would throw away the lists that earlier rounds have just
    // stored.
    const emptied = former ? global : dropHistories(global);
    former ??= global;
    setGlobal(showReloadedList(emptied, former, list, loaded));
  }

  // No tab showed a list, or none of the answers could be used.
  if (!former) setGlobal(dropHistories(getGlobal()));
}

/**
 * Asks for a slice around the read position of the chat, or around the id of the thread. The
 * offset moves it by half a slice and one more: a slice of 60 would give -31.
 */
async function fetchMessageList(chat: AppChat, threadId: number) {
  const isMainThread = threadId === CHAT_MAIN_THREAD_ID;
  const [history, discussion] = await Promise.all([
    callApi('fetchMessages', {
      chat,
      threadId,
      offsetId: isMainThread ? chat.lastReadInboxMessageId : threadId,
      addOffset: -(Math.round(MESSAGE_LIST_SLICE / 2) + 1),
      limit: MESSAGE_LIST_SLICE,
    }),
    isMainThread ? undefined : callApi('fetchDiscussionMessage', { chat, messageId: threadId }),
  ]);
  // The list counts as loaded without a discussion, but not without a history.
  return history && { history, discussion };
}

type LoadedList = NonNullable<Awaited<ReturnType<typeof fetchMessageList>>>;

/** What no server knows stays: unsent messages, and how far the user has come with writing and editing. */
function dropHistories(global: GlobalState): GlobalState {
  // Every chat keeps an entry, even if none of its messages stay.
  const byChatId: Record<string, ChatMessages> = {};
  for (const [chatId, chatMessages] of Object.entries(global.messages.byChatId)) {
    // A local message that is being deleted is not carried over.
    const unsent = Object.values(chatMessages.byId).filter(({ id, isDeleting }) => isLocalMessageId(id) && !isDeleting);
    byChatId[chatId] = {
      byId: indexByKey(unsent, 'id'),
      threadsById: mapObjectValues(chatMessages.threadsById, keepOwnState),
    };
  }
  return {
    ...global,
    messages: { ...global.messages, byChatId },
    byTabId: mapObjectValues(global.byTabId, (tab) => ({ ...tab, tabThreads: {} })),
  };
}

/**
 * Fields not named here are dropped, `threadInfo` among them; `restoreThreadInfos` brings that one
 * back for reloaded chats.
 */
function keepOwnState(thread: ThreadState): ThreadState {
  const { draft, noWebPage, editingId, editingDraft, editingScheduledId, editingScheduledDraft } = thread;
  const { scheduledIds, pinnedIds } = thread;
  return omitAbsentFields({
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

/**
 * The order matters: messages are stored first, then their ids are listed, and the viewports are
 * cut from that list.
 */
function showReloadedList(
  global: GlobalState,
  former: GlobalState,
  { chatId, threadId }: MessageListEntry,
  { history, discussion }: LoadedList,
): GlobalState {
  const { messages, chats, users } = history;
  // With 210 as the first message of the thread, a slice from 210 to 240 gets `topMessages` in
  // front. A slice from 300 to 330 does not, as the messages between would be missing without a
  // sign.
  const reachesStart = !messages.length || messages.some(({ id }) => id === discussion?.firstMessageId);
  const listed = [
    ...(reachesStart ? (discussion?.topMessages ?? []) : []),
    ...messages,
    ...(chatId === SERVICE_NOTIFICATIONS_USER_ID ? getServiceMessages(global) : []),
  ];

  let newGlobal = addChatMessagesById(global, chatId, indexByKey(listed, 'id'));
  // `keepOwnState` keeps the pinned ids, but `dropHistories` has removed the messages behind them,
  // so these are fetched from the former state.
  newGlobal = addChatMessagesById(newGlobal, chatId, indexByKey(findShownOutsideLists(former, chatId), 'id'));
  newGlobal = restoreThreadInfos(newGlobal, former, chatId);
  // Comes after the restoring, so that the infos from the fresh discussion are laid over the
  // former ones.
  if (discussion) newGlobal = updateThreadInfoList(newGlobal, discussion.threadInfoUpdates);

  const loadedIds = sortIdsAsc(listed.map(({ id }) => id));
  // Zero stands for an empty list; if no run is found around it, the viewport is empty.
  const [firstId = 0] = loadedIds;
  // Unsent messages take their places among the loaded ones.
  newGlobal = listLoadedIds(newGlobal, chatId, threadId, loadedIds, !messages.length);
  // Read back from the state instead of using `loadedIds`, since the listing may have added unsent
  // ids.
  const run = selectRunAround(newGlobal, chatId, threadId, firstId) ?? [];
  const viewportIds = run.filter((id) => id >= firstId);
  // Covers each tab with the same chat and thread open, not just the one that the list was fetched
  // for.
  for (const tabId of Object.keys(newGlobal.byTabId).map(Number)) {
    const open = selectCurrentMessageList(newGlobal, tabId);
    if (open?.chatId !== chatId || open.threadId !== threadId) continue;
    newGlobal = safeReplaceViewportIds(newGlobal, chatId, threadId, viewportIds, tabId);
  }
  return updateUsers(updateChats(newGlobal, indexByKey(chats, 'id')), indexByKey(users, 'id'));
}

/**
 * Kept in the state apart from the histories, so they outlast `dropHistories` and can be listed
 * again.
 */
function getServiceMessages({ serviceNotifications }: GlobalState): AppMessage[] {
  return serviceNotifications.filter(({ isDeleted }) => !isDeleted).map(({ message }) => message);
}

/** The pinned messages in the header, and the last ones of the topics in the chat list. */
function findShownOutsideLists(global: GlobalState, chatId: string) {
  const messagesById = selectChatMessages(global, chatId) ?? {};
  const threads = Object.values(global.messages.byChatId[chatId]?.threadsById ?? {});
  const topics = Object.values(selectChat(global, chatId)?.topics ?? {});
  // Ids whose message was not stored before either are left out.
  return [...threads.flatMap(({ pinnedIds = [] }) => pinnedIds), ...topics.map(({ lastMessageId }) => lastMessageId)]
    .map((id) => messagesById[id])
    .filter(Boolean);
}

/** The worker tells them apart from the messages and a moment earlier, so they are as new as the history. */
function restoreThreadInfos(global: GlobalState, former: GlobalState, chatId: string) {
  const draft = new ThreadsDraft(global);
  for (const [id, { threadInfo }] of Object.entries(former.messages.byChatId[chatId]?.threadsById ?? {})) {
    // Fills gaps only: an info that the emptied state has received since is not overwritten.
    if (threadInfo && !draft.read(chatId, Number(id))?.threadInfo) draft.merge(chatId, Number(id), { threadInfo });
  }
  return draft.commit();
}
