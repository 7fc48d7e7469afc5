import { runWhenIdle } from '../../framework';
import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { mergeIdLists, sortIdsAsc } from '../../global/helpers';
import { patch } from '../../global/reducers/patch';
import { findRunWith, selectCurrentMessageList, selectTabRecord } from '../../global/selectors';
import { MESSAGE_LIST_VIEWPORT_LIMIT } from '../../global/sliceSizes';
import type { ChatMessages, GlobalState, TabThread, ThreadState } from '../../global/types';
import { dropFalsy, dropKeys, mapObjectValues, selectKeys } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import { throttle } from '../../shared/schedulers';
import { isHistoryOnItsWay } from './historyRequests';

// Removes messages that are far from those on the screen, since the page can stay open for weeks, and
// each new message copies the map of its chat's messages. Removed messages are loaded again when needed.

const MAX_STORED_MESSAGES = 1000;
const FORGETTING_PAUSE_MS = 60_000;

/** Chats that were checked and have not changed since. Each change creates a new record. */
const checkedChats = new WeakSet<ChatMessages>();

addGlobalListener(throttle(() => runWhenIdle(forgetInAllChats), FORGETTING_PAUSE_MS, false));

function forgetInAllChats() {
  const global = getGlobal();
  // The other tabs get the result from the master tab.
  if (!selectTabRecord(global)?.isMasterTab) return;
  // The answers to running requests may be older than an edit.
  // They can only be compared while the edited message is stored.
  if (isHistoryOnItsWay()) return;

  // Other tabs may be loading messages of their open chats, so these chats keep theirs.
  const otherTabIds = Object.keys(global.byTabId).filter((tabId) => Number(tabId) !== readCurrentTabId());
  const busyChatIds = new Set(otherTabIds.map((tabId) => selectCurrentMessageList(global, Number(tabId))?.chatId));
  // While the user selects messages, a range can begin far away.
  for (const { selectedMessages } of Object.values(global.byTabId)) busyChatIds.add(selectedMessages?.chatId);
  // The notes of the app in this chat can't be loaded from a server.
  busyChatIds.add(SERVICE_NOTIFICATIONS_USER_ID);

  let newGlobal = global;
  for (const [chatId, chatMessages] of Object.entries(global.messages.byChatId)) {
    if (checkedChats.has(chatMessages) || busyChatIds.has(chatId)) continue;
    if (Object.keys(chatMessages.byId).length > MAX_STORED_MESSAGES) newGlobal = forgetFarMessages(newGlobal, chatId);
    checkedChats.add(newGlobal.messages.byChatId[chatId]);
  }
  setGlobal(newGlobal);
}

/** Keeps the newest messages, those near the positions of the tabs, and all to which a tab or the chat refers. */
export function forgetFarMessages(global: GlobalState, chatId: string): GlobalState {
  const stored = global.messages.byChatId[chatId] as ChatMessages | undefined;
  if (!stored) return global;

  const tabs = Object.values(global.byTabId);
  const lists = tabs.flatMap(({ messageLists }) => messageLists.filter((list) => list.chatId === chatId));
  const openThreadIds = new Set([CHAT_MAIN_THREAD_ID, ...lists.map(({ threadId }) => threadId)]);

  const byTabId = mapObjectValues(global.byTabId, (tab) => {
    const threads = tab.tabThreads[chatId] as Record<number, TabThread> | undefined;
    if (!threads) return tab;
    return { ...tab, tabThreads: { ...tab.tabThreads, [chatId]: selectKeys(threads, Array.from(openThreadIds)) } };
  });
  const { byId, threadsById } = stored;
  const nearThreadsById = mapObjectValues(threadsById, (thread, key) => {
    const threadId = Number(key);
    if (!openThreadIds.has(threadId)) return dropKeys(thread, ['listedIds', 'outlyingLists', 'lastViewportIds']);
    const viewports = tabs.map(({ tabThreads }) => tabThreads[chatId]?.[threadId]?.viewportIds);
    return { ...thread, ...keepNearRuns(thread, [...viewports, thread.lastViewportIds]) };
  });

  const ids = sortIdsAsc(Object.keys(byId).map(Number));
  const namedIds = new Set([...openThreadIds, ...ids.slice(-MESSAGE_LIST_VIEWPORT_LIMIT)]);
  collectNumbers(global.chats.byId[chatId], namedIds);
  for (const thread of Object.values(nearThreadsById)) collectNumbers(dropKeys(thread, ['threadInfo']), namedIds);
  for (const tab of Object.values(byTabId)) {
    collectNumbers({ ...tab, tabThreads: tab.tabThreads[chatId] }, namedIds);
  }

  const keptById = selectKeys(
    byId,
    ids.filter((id) => namedIds.has(id) || isLocalMessageId(id)),
  );
  // The records of a channel post's comments are loaded again with the post.
  const keptThreadIds = Object.keys(nearThreadsById)
    .map(Number)
    .filter((threadId) => !nearThreadsById[threadId].threadInfo?.isCommentsInfo || threadId in keptById);
  const kept: ChatMessages = { byId: keptById, threadsById: selectKeys(nearThreadsById, keptThreadIds) };
  const byChatId = { ...global.messages.byChatId, [chatId]: kept };
  return patch(global, { byTabId, messages: { ...global.messages, byChatId } });
}

/** Keeps the ids that a list can show on each side of a viewport. This can split one list into two. */
function keepNearRuns(
  thread: ThreadState,
  viewports: readonly (number[] | undefined)[],
): Pick<ThreadState, 'listedIds' | 'outlyingLists'> {
  const { listedIds = [] } = thread;
  const newestIds = listedIds.slice(-MESSAGE_LIST_VIEWPORT_LIMIT);
  let runs = newestIds.length ? [newestIds] : [];
  for (const viewportIds of dropFalsy(viewports)) {
    if (!viewportIds.length) continue;
    const edges = [viewportIds[0], viewportIds[viewportIds.length - 1]];
    const run = findRunWith(thread, edges) ?? viewportIds;
    const [start, end] = edges.map((id) => run.indexOf(id));
    const nearIds = run.slice(Math.max(0, start - MESSAGE_LIST_VIEWPORT_LIMIT), end + 1 + MESSAGE_LIST_VIEWPORT_LIMIT);
    runs = mergeIdLists(runs, nearIds);
  }
  const listed = runs.find((run) => run.at(-1) === listedIds.at(-1));
  return { listedIds: listed, outlyingLists: runs.filter((run) => run !== listed) };
}

/**
 * Collects all numbers in a record. Whatever refers to a message
 * (search results, selection, pins, audio player) contains its id.
 */
function collectNumbers(value: unknown, numbers: Set<number>) {
  if (typeof value === 'number') {
    numbers.add(value);
  } else if (typeof value === 'string') {
    // The results of the global search are texts that consist of the ids of the chat and the message.
    const id = value.match(/_(\d+)$/)?.[1];
    if (id) numbers.add(Number(id));
  } else if (typeof value === 'object' && value !== null) {
    for (const part of Object.values(value)) collectNumbers(part, numbers);
  }
}
