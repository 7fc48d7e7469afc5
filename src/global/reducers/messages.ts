/*
 * Adds, changes and deletes the messages of a chat, including scheduled and sponsored ones.
 * Messages live in a map by id, while threads and tabs refer to them by lists of ids, so a
 * deletion has to update both sides: it takes the ids out of threads and viewports, closes open
 * lists, and finally removes the records. Changes to the id lists of threads are collected in a
 * `ThreadsDraft` and committed together. The helpers return the given map or list if nothing
 * changes, which keeps the identity of unaffected parts of the state.
 */
import { isLocalMessageId } from '../../shared/messageIds';
import type { AppMessage, AppSponsoredMessage } from '../../shared/types';
import { selectIdsByThread, selectTabThread } from '../selectors/threads';
import type { ChatMessages, GlobalState, ScheduledMessages, TabState, TabThread, ThreadState } from '../types';
import { closeMessageList } from './messageLists';
import { patch, patchEntries, withoutItems } from './patch';
import { ThreadsDraft, updateThread, writeChatMessages } from './threads';

type MessagesById = Record<number, AppMessage>;

/**
 * Passes on only the map. Ids in the lists of threads aren't cleaned up here, so use
 * `deleteChatMessages` to remove messages.
 */
export function replaceChatMessages(global: GlobalState, chatId: string, byId: MessagesById): GlobalState {
  return writeChatMessages(global, chatId, { byId });
}

/** Adds only missing messages, because a stored one may be newer than the given one. */
export function addMessages(global: GlobalState, messages: readonly AppMessage[]): GlobalState {
  // Groups the messages first, so that the stored map of each chat is copied at most once. If an
  // id occurs twice in a chat, the later message wins.
  const byChatId = new Map<string, MessagesById>();
  for (const message of messages) {
    const byId = byChatId.get(message.chatId) ?? {};
    byId[message.id] = message;
    byChatId.set(message.chatId, byId);
  }
  return addMessagesByChat(global, byChatId);
}

export function addChatMessagesById(global: GlobalState, chatId: string, newById: MessagesById): GlobalState {
  return addMessagesByChat(global, new Map([[chatId, newById]]));
}

export function updateChatMessage(
  global: GlobalState,
  chatId: string,
  messageId: number,
  changes: Partial<AppMessage>,
): GlobalState {
  // For an unknown message `patch` starts from nothing, so the result has an id only if the
  // changes contain one. A change like `{ isPinned: true }` is dropped then, since it would leave
  // a record without the rest of the message.
  const byId = readChatMessages(global, chatId)?.byId ?? {};
  const message = patch(byId[messageId], changes);
  return message.id ? writeChatMessages(global, chatId, { byId: patch(byId, { [messageId]: message }) }) : global;
}

/** Changes many messages at once, since copying the large map for each of them is slow. */
export function updateChatMessages(
  global: GlobalState,
  chatId: string,
  messageIds: readonly number[],
  changes: Partial<AppMessage>,
): GlobalState {
  return updateEachChatMessage(global, chatId, new Map(messageIds.map((id) => [id, changes])));
}

/** Like `updateChatMessages`, but with separate changes for each message. */
export function updateEachChatMessage(
  global: GlobalState,
  chatId: string,
  changesById: ReadonlyMap<number, Partial<AppMessage>>,
): GlobalState {
  // Unlike `updateChatMessage`, this never creates a record: ids that aren't stored are skipped by
  // `patchMessages`.
  const byId = readChatMessages(global, chatId)?.byId;
  return byId ? writeChatMessages(global, chatId, { byId: patchMessages(byId, changesById) }) : global;
}

export function updateScheduledMessages(
  global: GlobalState,
  chatId: string,
  messageIds: readonly number[],
  changes: Partial<AppMessage>,
): GlobalState {
  const byId = readScheduledMessages(global, chatId)?.byId;
  if (!byId) return global;
  const changesById = new Map(messageIds.map((id) => [id, changes]));
  return replaceScheduledMessages(global, chatId, patchMessages(byId, changesById));
}

export function updateScheduledMessageEntry(
  global: GlobalState,
  chatId: string,
  messageId: number,
  changes: Partial<AppMessage>,
): GlobalState {
  const byId = readScheduledMessages(global, chatId)?.byId ?? {};
  const message = patch(byId[messageId], changes);
  return message.id ? replaceScheduledMessages(global, chatId, patch(byId, { [messageId]: message })) : global;
}

export function replaceScheduledMessages(global: GlobalState, chatId: string, byId: MessagesById): GlobalState {
  // The stored hash is kept, and a chat without scheduled messages starts with 0. The
  // `scheduledIds` of threads are left alone.
  const stored = readScheduledMessages(global, chatId) ?? { byId: {}, hash: 0 };
  return patch(global, {
    scheduledMessages: patch(global.scheduledMessages, {
      byChatId: patch(global.scheduledMessages.byChatId, { [chatId]: patch(stored, { byId }) }),
    }),
  });
}

export function updateSponsoredMessage(
  global: GlobalState,
  chatId: string,
  message: AppSponsoredMessage | undefined,
): GlobalState {
  const { sponsoredByChatId } = global.messages;
  return patch(global, {
    messages: patch(global.messages, { sponsoredByChatId: patch(sponsoredByChatId, { [chatId]: message }) }),
  });
}

export function deleteChatMessages(global: GlobalState, chatId: string, ids: readonly number[]): GlobalState {
  const byId = readChatMessages(global, chatId)?.byId;
  if (!byId) return global;

  const mirroredPosts = ids.map((id) => byId[id]).filter((message) => message?.forwardInfo?.isLinkedChannelPost);

  let newGlobal = deleteFromThreads(global, chatId, selectIdsByThread(global, chatId, ids));
  newGlobal = closeThreads(newGlobal, chatId, ids);
  for (const { forwardInfo } of mirroredPosts) {
    const { fromChatId, fromMessageId } = forwardInfo!;
    // The comments of a post can also be stored as a thread of the channel. If message 2 mirrors
    // post 20, thread 20 there is removed, but only if that post is stored.
    const isPostStored = fromChatId && fromMessageId && readChatMessages(global, fromChatId)?.byId[fromMessageId];
    if (isPostStored) newGlobal = updateThread(newGlobal, fromChatId, fromMessageId, undefined);
  }
  return writeChatMessages(newGlobal, chatId, { byId: omitMessages(byId, ids) });
}

export function deleteChatScheduledMessages(global: GlobalState, chatId: string, ids: readonly number[]): GlobalState {
  const byId = readScheduledMessages(global, chatId)?.byId;
  if (!byId) return global;

  const deletedIds = new Set(ids);
  const draft = new ThreadsDraft(global);
  for (const threadId of readThreadIds(global, chatId)) {
    const scheduledIds = draft.read(chatId, threadId)?.scheduledIds;
    // Threads without the list are skipped, so they don't get an empty one. From [1, 2] and [2],
    // deleting 2 leaves [1] and [].
    if (scheduledIds) draft.merge(chatId, threadId, { scheduledIds: withoutItems(scheduledIds, deletedIds) });
  }
  return replaceScheduledMessages(draft.commit(), chatId, omitMessages(byId, ids));
}

/**
 * Known messages stay as they are, except for incomplete ones: there the given message fills the
 * gaps, and the fields already stored win.
 */
function addMessagesByChat(global: GlobalState, newByChatId: ReadonlyMap<string, MessagesById>): GlobalState {
  const changed = new Map<string, ChatMessages>();
  for (const [chatId, newById] of newByChatId) {
    const stored = readChatMessages(global, chatId) ?? { byId: {}, threadsById: {} };
    const added = new Map<string, AppMessage>();
    for (const [id, message] of Object.entries(newById)) {
      const known = stored.byId[Number(id)] as AppMessage | undefined;
      if (!known) added.set(id, message);
      // An edit may have created an incomplete record, if the message was not loaded yet.
      else if (known.isOutgoing === undefined) added.set(id, { ...message, ...known });
    }
    // A chat that gains nothing is left out, so `patchEntries` and `patch` hand back the given
    // state if no chat does.
    if (added.size) changed.set(chatId, { ...stored, byId: patchEntries(stored.byId, added) });
  }
  return patch(global, {
    messages: patch(global.messages, { byChatId: patchEntries(global.messages.byChatId, changed) }),
  });
}

function deleteFromThreads(
  global: GlobalState,
  chatId: string,
  idsByThread: ReadonlyMap<number, ReadonlySet<number>>,
): GlobalState {
  const draft = new ThreadsDraft(global);
  const changedTabs = new Map<string, TabState>();

  for (const [threadId, deletedIds] of idsByThread) {
    // Starts with the list remembered by the thread, which remains in use if no tab has a viewport
    // for it. Otherwise the shortened viewport of a tab takes its place, and with several tabs the
    // last one visited wins.
    let lastViewportIds = draft.read(chatId, threadId)?.lastViewportIds;

    for (const [tabId, tab] of Object.entries(global.byTabId)) {
      const viewportIds = selectTabThread(global, chatId, threadId, Number(tabId))?.viewportIds;
      if (!viewportIds) continue;
      lastViewportIds = withoutItems(viewportIds, deletedIds);
      // A tab can have viewports for several of the threads, so later changes build on the copy in
      // `changedTabs`. Starting from `tab` each time would lose the earlier ones.
      changedTabs.set(tabId, patchTabThread(changedTabs.get(tabId) ?? tab, chatId, threadId, lastViewportIds));
    }

    const thread = draft.read(chatId, threadId);
    if (!thread) continue;
    draft.merge(chatId, threadId, {
      ...deleteFromThread(thread, deletedIds),
      lastViewportIds: lastViewportIds && withoutItems(lastViewportIds, deletedIds),
    });
    // An unknown count stays unknown. Local ids were never part of the count: with 7 messages,
    // deleting 3 and the local 4.5 gives 6.
    if (thread.threadInfo?.messagesCount !== undefined) {
      const sentCount = Array.from(deletedIds).filter((id) => !isLocalMessageId(id)).length;
      draft.mergeInfo(chatId, threadId, { messagesCount: thread.threadInfo.messagesCount - sentCount });
    }
  }

  const newGlobal = draft.commit();
  return patch(newGlobal, { byTabId: patchEntries(newGlobal.byTabId, changedTabs) });
}

function deleteFromThread(thread: ThreadState, deletedIds: ReadonlySet<number>): Partial<ThreadState> {
  const { listedIds, outlyingLists, pinnedIds } = thread;
  // `map` creates a new outer array in any case, so the old one is returned below unless one of
  // the inner lists has changed. Lists that become empty are kept: [[3], [8, 9]] without 3 gives
  // [[], [8, 9]].
  const newOutlyingLists = outlyingLists?.map((list) => withoutItems(list, deletedIds));
  return {
    listedIds: listedIds && withoutItems(listedIds, deletedIds),
    outlyingLists: newOutlyingLists?.some((list, index) => list !== outlyingLists?.[index])
      ? newOutlyingLists
      : outlyingLists,
    pinnedIds: pinnedIds && withoutItems(pinnedIds, deletedIds),
  };
}

function patchTabThread(tab: TabState, chatId: string, threadId: number, viewportIds: number[]): TabState {
  const chatThreads = tab.tabThreads[chatId] as Record<number, TabThread>;
  return patch(tab, {
    tabThreads: patch(tab.tabThreads, {
      [chatId]: patch(chatThreads, { [threadId]: patch(chatThreads[threadId], { viewportIds }) }),
    }),
  });
}

/** Closes the comments and answers whose first message was deleted. New ones would no longer belong to them. */
function closeThreads(global: GlobalState, chatId: string, deletedIds: readonly number[]): GlobalState {
  let newGlobal = global;
  for (const [tabId, { messageLists }] of Object.entries(global.byTabId)) {
    // Only the list on top of each tab is checked, so lists further down stay in the stack. A tab
    // without lists gives undefined here and fails the comparison with `chatId`.
    const openList = messageLists[messageLists.length - 1];
    // A thread of comments or answers has the id of its first message, so `threadId` can be looked
    // up among the deleted ids. Lists of another type stay open.
    if (openList?.chatId === chatId && deletedIds.includes(openList.threadId) && openList.type === 'thread') {
      newGlobal = closeMessageList(newGlobal, Number(tabId));
    }
  }
  return newGlobal;
}

function patchMessages(byId: MessagesById, changesById: ReadonlyMap<number, Partial<AppMessage>>): MessagesById {
  const changed = new Map<number, AppMessage>();
  for (const [id, changes] of changesById) {
    if (byId[id]) changed.set(id, patch(byId[id], changes));
  }
  return patchEntries(byId, changed);
}

function omitMessages(byId: MessagesById, ids: readonly number[]): MessagesById {
  // Without this check unknown ids would still cause a copy, and the state would look changed.
  if (!ids.some((id) => id in byId)) return byId;
  const result = { ...byId };
  for (const id of ids) delete result[id];
  return result;
}

function readThreadIds(global: GlobalState, chatId: string) {
  return Object.keys(readChatMessages(global, chatId)?.threadsById ?? {}).map(Number);
}

function readChatMessages(global: GlobalState, chatId: string): ChatMessages | undefined {
  return global.messages.byChatId[chatId];
}

function readScheduledMessages(global: GlobalState, chatId: string): ScheduledMessages | undefined {
  return global.scheduledMessages.byChatId[chatId];
}
