import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { areRunsJoined, getChatThreadKey, sortIdsAsc, uniteAscending } from '../../global/helpers';
import { addChatMessagesById, addFoundPeers, listLoadedIds, safeReplaceViewportIds } from '../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectCurrentMessageList,
  selectFirstMessageId,
  selectFocusedMessageId,
  selectReadingPlace,
  selectRealLastReadId,
  selectRunAround,
  selectViewportIds,
} from '../../global/selectors';
import { MESSAGE_LIST_SLICE, MESSAGE_LIST_VIEWPORT_LIMIT } from '../../global/sliceSizes';
import type { GlobalState } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { LoadMoreDirection } from '../../shared/enums';
import { isLocalMessageId } from '../../shared/messageIds';
import { type NoneToVoid, scheduleAtTickEnd, sleep } from '../../shared/schedulers';
import type { AppMessage } from '../../shared/types';
import { dropSentDraft } from './drafts';
import { HistoryRequest } from './historyRequests';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Changes which messages of a thread are shown in a tab. Uses loaded messages at once, and then loads missing
     * ones. Without a thread, the open one is used. Without a direction, the list starts at the first unread messages.
     */
    loadViewportMessages:
      | {
          chatId?: string;
          threadId?: number;
          direction?: LoadMoreDirection;
          /** Only loads messages, so that they are available for the next scroll. */
          isBudgetPreload?: boolean;
          /** Updates the list even during an animation. */
          shouldForceRender?: boolean;
          /** Called after each loaded slice, or at once if there is nothing to load. */
          onLoaded?: NoneToVoid;
          /** Called if the chat isn't known. */
          onError?: NoneToVoid;
          tabId?: number;
        }
      | undefined;
  }
}

type ViewportPlace = { chatId: string; threadId: number; tabId: number };
type SliceRequest = ViewportPlace & {
  offsetId: number | undefined;
  direction: LoadMoreDirection;
  isBudgetPreload: boolean;
  onLoaded: NoneToVoid | undefined;
};

const FIRST_RETRY_MS = 1000;
const MAX_RETRY_MS = 60_000;
const HALF_SLICE = Math.round(MESSAGE_LIST_SLICE / 2);

/** The last requested position of each list. Answers to earlier requests no longer change what is shown. */
const latestMoves = new Map<string, string>();

addActionHandler('reset', () => latestMoves.clear());

addActionHandler('loadViewportMessages', (global, actions, payload = {}) => {
  const { isBudgetPreload = false, shouldForceRender, onLoaded, onError, tabId = readCurrentTabId() } = payload;
  const { chatId, threadId } = payload.chatId && payload.threadId ? payload : readOpenThread(global, tabId);
  const chat = chatId && selectChat(global, chatId);
  if (!chat || !threadId || chat.isRestricted) {
    onError?.();
    return;
  }

  const place: ViewportPlace = { chatId: chat.id, threadId, tabId };
  const viewportIds = selectViewportIds(global, chat.id, threadId, tabId) ?? [];
  const direction = viewportIds.length ? (payload.direction ?? LoadMoreDirection.Around) : LoadMoreDirection.Around;
  const isJump = direction === LoadMoreDirection.Around;
  const offsetId = isJump
    ? (selectFocusedMessageId(global, chat.id, threadId, tabId) ?? selectOpeningId(global, place))
    : viewportIds.at(direction === LoadMoreDirection.Backwards ? 0 : -1);
  if (!isJump && isEndOfHistory(place, offsetId, direction)) return;

  const run = selectRunAround(global, chat.id, threadId, offsetId) ?? [];
  const { newViewportIds, areSomeLocal, areAllLocal } = getViewportSlice(run, offsetId, direction);
  const request: SliceRequest = { ...place, offsetId, direction, isBudgetPreload, onLoaded };
  if (isJump || !isBudgetPreload) latestMoves.set(getListKey(place), describeMove(request));
  // Late slices are only added to the list, so it can become too long on slow connections.
  const isTooLong = viewportIds.length > MESSAGE_LIST_VIEWPORT_LIMIT + MESSAGE_LIST_SLICE && newViewportIds.length > 0;
  if ((areSomeLocal || isTooLong) && (isJump || !isBudgetPreload)) {
    const newGlobal = safeReplaceViewportIds(global, chat.id, threadId, newViewportIds, tabId);
    setGlobal(newGlobal, { forceOnHeavyAnimation: shouldForceRender });
  }

  if (isJump && areAllLocal) {
    onLoaded?.();
    return;
  }
  // Messages that have already loaded are shown first.
  scheduleAtTickEnd(async () => {
    if (!areAllLocal) await loadViewportSlice(request);
    if (isJump || isBudgetPreload) return;
    actions.loadViewportMessages({ ...place, direction, isBudgetPreload: true, onLoaded });
  });
});

/** Returns the message around which a list opens: where the user has left it, or the last one that they have read. */
function selectOpeningId(global: GlobalState, { chatId, threadId, tabId }: ViewportPlace) {
  const readingPlace = selectReadingPlace(global, chatId, threadId, tabId);
  if (readingPlace !== 'end') return readingPlace.messageId;
  const lastReadId = selectRealLastReadId(global, chatId, threadId);
  // If nothing in the chat has been read yet, the list starts with its first message.
  return lastReadId === 0 ? 1 : lastReadId;
}

function readOpenThread(global: GlobalState, tabId: number): { chatId?: string; threadId?: number } {
  return selectCurrentMessageList(global, tabId) ?? {};
}

/**
 * Tells whether there is nothing to load beyond the message:
 * after an unsent message, or before the first one of a thread.
 */
function isEndOfHistory({ chatId, threadId }: ViewportPlace, edgeId: number | undefined, direction: LoadMoreDirection) {
  if (edgeId === threadId && direction === LoadMoreDirection.Backwards) return true;
  // The notes of the app have local ids as well, but can be anywhere in the chat of the service account.
  return edgeId !== undefined && isLocalMessageId(edgeId) && chatId !== SERVICE_NOTIFICATIONS_USER_ID;
}

/**
 * Returns the ids to show around an offset, and whether enough of them have loaded.
 * Scrolling shows one slice on each side of the offset, a jump half a slice.
 */
export function getViewportSlice(
  sourceIds: readonly number[],
  offsetId: number | undefined,
  direction: LoadMoreDirection,
) {
  const count = sourceIds.length;
  const index = count && offsetId ? findPlace(sourceIds, offsetId) : -1;
  const isBackwards = direction === LoadMoreDirection.Backwards;
  const isAround = direction === LoadMoreDirection.Around;

  const nextIndex = index < 0 ? count : index + 1;
  const anchor = isBackwards ? index : nextIndex;
  const half = isAround ? HALF_SLICE : MESSAGE_LIST_SLICE;
  const from = anchor - half;
  const to = anchor + half - 1;
  const newViewportIds = sourceIds.slice(Math.max(0, from), to + 1);

  if (isAround) {
    return {
      newViewportIds,
      areSomeLocal: newViewportIds.length > 0,
      areAllLocal: newViewportIds.length === MESSAGE_LIST_SLICE,
    };
  }
  return {
    newViewportIds,
    areSomeLocal: isBackwards ? anchor >= 0 : anchor < count,
    areAllLocal: isBackwards ? from >= 0 : to <= count - 1,
  };
}

/** Returns the index of the message, or of the one before it. */
function findPlace(ids: readonly number[], offsetId: number) {
  const index = ids.findLastIndex((id) => id <= offsetId);
  return Math.max(index, 0);
}

async function loadViewportSlice(request: SliceRequest, retryMs = FIRST_RETRY_MS) {
  const { chatId, threadId, tabId, offsetId, direction, isBudgetPreload, onLoaded } = request;
  const asked = getGlobal();
  const chat = selectChat(asked, chatId);
  if (!chat) return;
  const page = getSlicePage(offsetId, direction);
  const historyRequest = new HistoryRequest();
  const result = await callApi('fetchMessages', { chat, threadId, ...page });
  historyRequest.close();
  if (!result) {
    if (retryMs > MAX_RETRY_MS || !isOpenAndEmpty(request)) return;
    // The connection may just be moving to another window. The chat must not stay empty afterwards.
    await sleep(retryMs);
    await loadViewportSlice(request, retryMs * 2);
    return;
  }

  let global = getGlobal();
  const messages = historyRequest.withoutDeleted(chat, result.messages);
  // Only the master tab receives the updates that make an answer
  // outdated. Other tabs notice it by messages that have been removed.
  const hasGone = ({ id }: AppMessage) =>
    selectChatMessage(asked, chatId, id) && !selectChatMessage(global, chatId, id);
  if (historyRequest.isOutdated || messages.some(hasGone)) {
    await loadViewportSlice(request);
    return;
  }

  const fetchedIds = sortIdsAsc(messages.map(({ id }) => id));
  const notes = chatId === SERVICE_NOTIFICATIONS_USER_ID ? selectNotesWithin(global, fetchedIds, request) : [];
  const ids = sortIdsAsc([...fetchedIds, ...notes.map(({ id }) => id)]);
  if (isThreadStart(global, request, ids)) ids.unshift(threadId);

  global = addChatMessagesById(global, chatId, indexByKey([...messages, ...notes], 'id'));
  global = listLoadedIds(global, chatId, threadId, ids, !offsetId);
  global = dropSentDraft(global, request, messages);
  global = addFoundPeers(global, result);

  const viewportIds = selectViewportIds(global, chatId, threadId, tabId) ?? [];
  const wasOvertaken = viewportIds.length && latestMoves.get(getListKey(request)) !== describeMove(request);
  // The message at the offset may have been deleted, together with all before it.
  const run =
    selectRunAround(global, chatId, threadId, offsetId) ?? selectRunAround(global, chatId, threadId, ids.at(0));
  if (run && !isBudgetPreload && !wasOvertaken) {
    const { newViewportIds } = getViewportSlice(run, offsetId, direction);
    const isJump = direction === LoadMoreDirection.Around || !viewportIds.length;
    if (isJump) {
      global = safeReplaceViewportIds(global, chatId, threadId, newViewportIds, tabId);
    } else if (areRunsJoined(newViewportIds, viewportIds)) {
      // The user may be looking at any of the messages on the screen, so new ones are only added.
      const shownIds = uniteAscending(viewportIds, newViewportIds);
      global = safeReplaceViewportIds(global, chatId, threadId, shownIds, tabId);
    }
  }
  setGlobal(global);
  onLoaded?.();
}

function isOpenAndEmpty({ chatId, threadId, tabId }: ViewportPlace) {
  const global = getGlobal();
  const open = readOpenThread(global, tabId);
  return open.chatId === chatId && open.threadId === threadId && !selectViewportIds(global, chatId, threadId, tabId);
}

/** The slice includes the message at its offset, so that it always overlaps with the loaded messages. */
export function getSlicePage(offsetId: number | undefined, direction: LoadMoreDirection) {
  const limit = MESSAGE_LIST_SLICE + (offsetId && direction !== LoadMoreDirection.Around ? 1 : 0);
  // The server doesn't know local ids, which have a fraction.
  const page = { offsetId: offsetId && Math.floor(offsetId), limit };
  switch (direction) {
    case LoadMoreDirection.Backwards:
      return { ...page, addOffset: offsetId ? -1 : undefined };
    case LoadMoreDirection.Forwards:
      return { ...page, addOffset: -(MESSAGE_LIST_SLICE + 1) };
    case LoadMoreDirection.Around:
      return { ...page, addOffset: -(HALF_SLICE + 1) };
  }
}

/** Tells whether the start of a thread has been reached. The answers for comments don't include the post. */
function isThreadStart(global: GlobalState, { chatId, threadId }: ViewportPlace, ids: readonly number[]) {
  if (threadId === CHAT_MAIN_THREAD_ID) return false;
  const firstMessageId = selectFirstMessageId(global, chatId, threadId);
  return firstMessageId !== threadId && (!ids.length || ids[0] === firstMessageId);
}

/**
 * Returns the notes of the app that belong between the loaded
 * messages of the service chat. The server doesn't know them.
 */
function selectNotesWithin(global: GlobalState, fetchedIds: readonly number[], { offsetId, direction }: SliceRequest) {
  const newestId = Math.floor(selectChat(global, SERVICE_NOTIFICATIONS_USER_ID)?.lastMessage?.id ?? 0);
  const [firstId = 0] = fetchedIds;
  const lastId = fetchedIds.at(-1) ?? 0;
  const isAtStart = fetchedIds.length <= 1 && direction === LoadMoreDirection.Backwards;
  const isAtEnd = !offsetId || lastId >= newestId;
  return global.serviceNotifications
    .filter(({ id, isDeleted }) => !isDeleted && (id > firstId || isAtStart) && (id < lastId || isAtEnd))
    .map(({ message }) => message);
}

function getListKey({ chatId, threadId, tabId }: ViewportPlace) {
  return `${tabId}_${getChatThreadKey(chatId, threadId)}`;
}

/** Returns the same text for repeated requests, which count as a single move in the list. */
function describeMove({ direction, offsetId }: SliceRequest) {
  return `${direction}_${offsetId}`;
}
