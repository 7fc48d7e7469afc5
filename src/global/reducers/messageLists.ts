/*
 * Changes what a tab shows of its messages: the stack of open message lists, the focused message,
 * the selection and the active downloads. The last entry of the stack is the open list, and when
 * that entry changes, the selection ends with it. A selection also ends when its last message is
 * deselected or deleted. The functions work on one tab, by default the current one, except for
 * `deselectMessages`, which goes through all tabs.
 */
import { CHAT_MAIN_THREAD_ID, IS_MOCKED_CLIENT, IS_TEST, PLACEHOLDER_CHAT_ID } from '../../shared/constants';
import type { FocusDirection } from '../../shared/enums';
import type { AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { isActionMessage, isMessageLocal } from '../helpers/messages';
import { selectMessagesByListType } from '../selectors/messages';
import { selectMessageIdsByGroupId } from '../selectors/selection';
import { selectTabRecord } from '../selectors/tabs';
import { findRunWith, selectMessageIdsByListType, selectThread } from '../selectors/threads';
import type { ActiveDownloads, GlobalState, MessageListEntry, MessageListType } from '../types';
import { appendNew, patch, withoutItem, withoutItems } from './patch';
import { writeTabState } from './tabs';

/** Opens a message list. Without a chat, closes the current one. */
export function updateCurrentMessageList(
  global: GlobalState,
  chatId: string | undefined,
  threadId = CHAT_MAIN_THREAD_ID,
  type: MessageListType = 'thread',
  shouldReplaceHistory = false,
  shouldReplaceLast = false,
  tabId = readCurrentTabId(),
): GlobalState {
  const stack = selectTabRecord(global, tabId)?.messageLists ?? [];
  const entry = chatId ? { chatId, threadId, type } : undefined;
  // In a test without the mocked client, every call starts a new stack, so closing a list leaves
  // none open.
  const shouldStartAnew = shouldReplaceHistory || (IS_TEST && !IS_MOCKED_CLIENT);
  const messageLists = shouldStartAnew ? (entry ? [entry] : []) : changeStack(stack, entry, shouldReplaceLast);
  // `changeStack` returns the same stack if the list is already open, so its selection stays. A
  // stack that is started anew has a new entry object, so the selection ends even for the same
  // list.
  if (messageLists.at(-1) === stack.at(-1)) return writeTabState(global, { messageLists }, tabId);
  // The selection ends, because the same ids can belong to other messages in the new list.
  return writeTabState(global, { messageLists, selectedMessages: undefined }, tabId);
}

/** Closes the current message list. The previous one appears again. */
export function closeMessageList(global: GlobalState, tabId: number): GlobalState {
  return updateCurrentMessageList(global, undefined, undefined, undefined, false, false, tabId);
}

export function updateFocusedMessage(
  {
    global,
    chatId,
    messageId,
    threadId = CHAT_MAIN_THREAD_ID,
    noHighlight = false,
    isResizingContainer = false,
    quote,
  }: {
    global: GlobalState;
    chatId?: string;
    messageId?: number;
    threadId?: number;
    noHighlight?: boolean;
    isResizingContainer?: boolean;
    quote?: string;
  },
  tabId = readCurrentTabId(),
): GlobalState {
  // All six fields are passed, so a missing `quote` overwrites the one of the previous focus.
  // `direction` isn't among them, since `updateFocusDirection` sets it.
  const changes = { chatId, threadId, messageId, noHighlight, isResizingContainer, quote };
  return writeTabState(
    global,
    { focusedMessage: patch(selectTabRecord(global, tabId)?.focusedMessage, changes) },
    tabId,
  );
}

export function updateFocusDirection(
  global: GlobalState,
  direction: FocusDirection | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  return writeTabState(
    global,
    { focusedMessage: patch(selectTabRecord(global, tabId)?.focusedMessage, { direction }) },
    tabId,
  );
}

export function replaceSelectedMessages(
  global: GlobalState,
  chatId: string,
  ids: number | readonly number[] | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  // Without `ids`, this gives a selection with no messages, which is not the same as none:
  // `clearSelectedMessages` removes it.
  const messageIds = typeof ids === 'number' ? [ids] : [...(ids ?? [])];
  return writeTabState(global, { selectedMessages: { chatId, messageIds } }, tabId);
}

export function clearSelectedMessages(global: GlobalState, tabId = readCurrentTabId()): GlobalState {
  return writeTabState(global, { selectedMessages: undefined }, tabId);
}

/**
 * With `withShift`, selects all messages from the last selected one to this one.
 * Changes nothing if some of those in between haven't loaded.
 */
export function toggleSelectedMessage(
  global: GlobalState,
  chatId: string,
  threadId: number,
  listType: MessageListType,
  messageId: number,
  groupedId?: string,
  childMessageIds?: number[],
  withShift = false,
  tabId = readCurrentTabId(),
): GlobalState {
  const albumIds = groupedId ? selectMessageIdsByGroupId(global, chatId, groupedId) : [];
  // An album is selected as a whole. If no ids are found for it, `childMessageIds` count, and
  // without these the message alone.
  const targetIds = albumIds.length ? albumIds : (childMessageIds ?? [messageId]);
  const selection = selectTabRecord(global, tabId)?.selectedMessages;
  if (!selection) return replaceSelectedMessages(global, chatId, targetIds, tabId);

  const { messageIds: selectedIds } = selection;
  const selected = new Set(selectedIds);
  let messageIds: number[];
  // Deselects only if all targets are selected. If just 5 is selected from the album 5, 6, 7, the
  // first call adds 6 and 7, and the next one removes all three.
  if (targetIds.every((id) => selected.has(id))) {
    const targets = new Set(targetIds);
    messageIds = selectedIds.filter((id) => !targets.has(id));
  } else if (withShift && selectedIds.length) {
    // The range starts at the message that was selected last, which needn't be the one with the
    // highest id.
    const ends = [selectedIds[selectedIds.length - 1], messageId];
    // In a thread, both ends have to be in the same run of loaded ids, because messages may be
    // missing between two runs.
    const listIds =
      listType === 'thread'
        ? findRunWith(selectThread(global, chatId, threadId) ?? {}, ends)
        : selectMessageIdsByListType(global, chatId, threadId, listType);
    if (!listIds) return global;

    const messagesById = selectMessagesByListType(global, chatId, listType);
    const range = readRange(listIds, ends).filter((id) => {
      const message = messagesById?.[id];
      return message && !isMessageLocal(message) && !isActionMessage(message);
    });
    // The range may end within an album, so `targetIds` has the rest of it.
    messageIds = appendNew(selectedIds, [...range, ...targetIds]);
  } else {
    messageIds = appendNew(selectedIds, targetIds);
  }

  return messageIds.length
    ? writeTabState(global, { selectedMessages: patch(selection, { messageIds }) }, tabId)
    : clearSelectedMessages(global, tabId);
}

/** Removes deleted messages from the selection of every tab. */
export function deselectMessages(
  global: GlobalState,
  chatId: string,
  ids: readonly number[],
  isScheduled = false,
): GlobalState {
  const deselectedIds = new Set(ids);
  let newGlobal = global;
  // The loop reads the tabs of `global` but collects its writes in `newGlobal`, so the changes of
  // earlier tabs aren't lost.
  for (const [tabId, { selectedMessages, messageLists }] of Object.entries(global.byTabId)) {
    // Scheduled messages have their own sequence of ids.
    if (selectedMessages?.chatId !== chatId || (messageLists.at(-1)?.type === 'scheduled') !== isScheduled) continue;

    const messageIds = withoutItems(selectedMessages.messageIds, deselectedIds);
    if (messageIds === selectedMessages.messageIds) continue;
    const selection = messageIds.length ? { chatId, messageIds } : undefined;
    newGlobal = writeTabState(newGlobal, { selectedMessages: selection }, Number(tabId));
  }
  return newGlobal;
}

export function addActiveMessageDownload(
  global: GlobalState,
  message: AppMessage,
  tabId = readCurrentTabId(),
): GlobalState {
  return changeActiveDownloads(global, message, tabId, (ids) => appendNew(ids, [message.id]));
}

export function removeActiveMessageDownload(
  global: GlobalState,
  message: AppMessage,
  tabId = readCurrentTabId(),
): GlobalState {
  // Without this check, the removal would create an entry for a chat that has no downloads.
  if (!selectTabRecord(global, tabId)?.activeDownloads.byChatId[message.chatId]) return global;
  return changeActiveDownloads(global, message, tabId, (ids) => ids && withoutItem(ids, message.id));
}

/**
 * From [A, B], opening C gives [A, B, C], or [A, C] with `shouldReplaceLast`, and closing gives
 * [A].
 */
function changeStack(stack: MessageListEntry[], entry: MessageListEntry | undefined, shouldReplaceLast: boolean) {
  if (!entry) return stack.length ? stack.slice(0, -1) : stack;

  const top = stack[stack.length - 1];
  // Only the top is compared, so a list further down can be opened again: [A, B] becomes [A, B,
  // A].
  if (top && top.chatId === entry.chatId && top.threadId === entry.threadId && top.type === entry.type) return stack;
  // The placeholder stands for a chat that is still being looked up, so it is replaced.
  if (top?.chatId === PLACEHOLDER_CHAT_ID || shouldReplaceLast) return [...stack.slice(0, -1), entry];
  return [...stack, entry];
}

function readRange(ids: readonly number[], ends: readonly number[]) {
  // The ends can come in either order, so their positions are sorted. For [3, 5, 8, 9] with the
  // ends 8 and 3, the positions 2 and 0 give [3, 5, 8]. An end that isn't found has the position
  // -1, which sorts first and gives an empty range.
  const [start, end] = ends.map((id) => ids.indexOf(id)).sort((a, b) => a - b);
  return start < 0 ? [] : ids.slice(start, end + 1);
}

function changeActiveDownloads(
  global: GlobalState,
  { chatId, isScheduled }: AppMessage,
  tabId: number,
  change: (ids: number[] | undefined) => number[] | undefined,
): GlobalState {
  const activeDownloads = selectTabRecord(global, tabId)?.activeDownloads ?? { byChatId: {} };
  const chatDownloads = activeDownloads.byChatId[chatId] as ActiveDownloads | undefined;
  // Scheduled messages have their own ids, so theirs are kept in a separate field.
  const field = isScheduled ? 'scheduledIds' : 'ids';
  const byChatId = patch(activeDownloads.byChatId, {
    [chatId]: patch(chatDownloads, { [field]: change(chatDownloads?.[field]) }),
  });
  return writeTabState(global, { activeDownloads: patch(activeDownloads, { byChatId }) }, tabId);
}
