import { mergeIdLists, sortIdsAsc, uniteAscending } from '../../global/helpers';
import { safeReplaceViewportIds, updateThread } from '../../global/reducers';
import { keepListIfEqual } from '../../global/reducers/patch';
import {
  selectChatMessages,
  selectLastMessageId,
  selectListedIds,
  selectOutlyingListByMessageId,
  selectThread,
  selectThreadIdFromMessage,
  selectViewportIds,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';

// The loaded ids of a thread stand in runs that have no gap on the server: the listed ids, which new messages join, and
// outlying lists beside them. Were two runs joined over a gap, the messages between them would never be loaded.

/** Joins a message that has just arrived or been sent to the thread. */
export function listNewMessageId(global: GlobalState, chatId: string, threadId: number, id: number): GlobalState {
  const { listedIds = [], outlyingLists = [] } = selectThread(global, chatId, threadId) ?? {};
  const lastListedId = listedIds.at(-1);
  const newestId = selectNewestKnownId(global, chatId, threadId) ?? 0;
  const write = (listed: number[], outlying: number[][]) => writeRuns(global, chatId, threadId, listed, outlying);

  // One that comes late may have its place before all that is listed.
  if (listedIds.length && id < listedIds[0]) return write(listedIds, mergeIdLists(outlyingLists, [id]));
  if (lastListedId === undefined || id <= lastListedId || lastListedId >= newestId) {
    return write(uniteAscending(listedIds, [id]), outlyingLists);
  }

  // There are messages between the listed ones and this one. It continues the run that reaches up to it, if any.
  const newestRun = newestId < id ? outlyingLists.find((run) => run[run.length - 1] >= newestId) : undefined;
  const otherRuns = outlyingLists.filter((run) => run !== newestRun);
  return write(uniteAscending(newestRun ?? [], [id]), mergeIdLists(otherRuns, listedIds));
}

/** Takes in a slice of history, with ascending ids. */
export function listLoadedIds(
  global: GlobalState,
  chatId: string,
  threadId: number,
  ids: number[],
  isNewestSlice: boolean,
): GlobalState {
  const { listedIds = [], outlyingLists = [] } = selectThread(global, chatId, threadId) ?? {};
  const newestId = selectNewestKnownId(global, chatId, threadId);
  const lastId = ids.at(-1);
  const isAtNewest = isNewestSlice || (lastId !== undefined && newestId !== undefined && lastId >= newestId);

  let listed: number[];
  let outlying = outlyingLists;
  if (!listedIds.length || (isAtNewest && listedIds.every(isLocalMessageId))) {
    listed = ids;
  } else if (!ids.length || areRunsJoined(listedIds, ids)) {
    listed = uniteAscending(listedIds, ids);
  } else if (isAtNewest && ids[0] > listedIds[listedIds.length - 1]) {
    listed = ids;
    outlying = mergeIdLists(outlyingLists, listedIds);
  } else {
    const run = uniteAscending(ids, findUnsentIds(global, chatId, threadId, ids[0], ids[ids.length - 1]));
    return writeRuns(global, chatId, threadId, listedIds, mergeIdLists(outlyingLists, run));
  }

  const end = isAtNewest ? Number.POSITIVE_INFINITY : listed[listed.length - 1];
  const unsentIds = findUnsentIds(global, chatId, threadId, listed[0] ?? 0, end);
  return writeRuns(global, chatId, threadId, uniteAscending(listed, unsentIds), outlying);
}

/** The loaded ids around a message, whether or not it is loaded itself; without a message the listed ones. */
export function selectRunAround(global: GlobalState, chatId: string, threadId: number, id: number | undefined) {
  const listedIds = selectListedIds(global, chatId, threadId);
  if (id === undefined || !listedIds?.length) return listedIds;
  if (id >= listedIds[0] && id <= listedIds[listedIds.length - 1]) return listedIds;
  return selectOutlyingListByMessageId(global, chatId, threadId, id);
}

export function selectNewestKnownId(global: GlobalState, chatId: string, threadId: number) {
  const id = selectLastMessageId(global, chatId, threadId);
  // A message that is being sent stands behind the one whose number it begins with.
  return id && Math.floor(id);
}

/** Neighbours are joined as well: no message can come between 7 and 8. */
export function areRunsJoined(a: readonly number[], b: readonly number[]) {
  return a[0] <= Math.floor(b[b.length - 1]) + 1 && b[0] <= Math.floor(a[a.length - 1]) + 1;
}

function writeRuns(
  global: GlobalState,
  chatId: string,
  threadId: number,
  listedIds: number[],
  outlyingLists: number[][],
): GlobalState {
  let listed = listedIds;
  const outlying = outlyingLists.filter((run) => {
    if (!run.length || !listed.length || !areRunsJoined(listed, run)) return run.length > 0;
    listed = uniteAscending(listed, run);
    return false;
  });

  const stored = selectThread(global, chatId, threadId);
  const newGlobal = updateThread(global, chatId, threadId, {
    listedIds: keepListIfEqual(stored?.listedIds, listed),
    ...((stored?.outlyingLists || outlying.length) && {
      outlyingLists: keepListIfEqual(stored?.outlyingLists, outlying),
    }),
  });
  return fillViewports(newGlobal, chatId, threadId);
}

/** What comes late, between messages that are on screen already, has its place there in every tab. */
export function fillViewports(global: GlobalState, chatId: string, threadId: number): GlobalState {
  let newGlobal = global;
  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    const viewportIds = selectViewportIds(global, chatId, threadId, tabId);
    if (!viewportIds?.length) continue;
    const run = selectRunAround(global, chatId, threadId, viewportIds[0]) ?? [];
    const start = run.indexOf(viewportIds[0]);
    const end = run.lastIndexOf(viewportIds[viewportIds.length - 1]) + 1;
    if (start < 0 || end - start <= viewportIds.length) continue;
    newGlobal = safeReplaceViewportIds(newGlobal, chatId, threadId, run.slice(start, end), tabId);
  }
  return newGlobal;
}

/** What is being sent, or could not be sent, comes with no slice: the server has not seen it. */
function findUnsentIds(global: GlobalState, chatId: string, threadId: number, start: number, end: number) {
  // There the application's own notes have such ids, and they are loaded like messages.
  if (chatId === SERVICE_NOTIFICATIONS_USER_ID) return [];

  const ids: number[] = [];
  for (const message of Object.values(selectChatMessages(global, chatId) ?? {})) {
    const { id, isDeleting } = message;
    if (!isLocalMessageId(id) || isDeleting || id < start || id > end) continue;
    if (threadId === CHAT_MAIN_THREAD_ID || selectThreadIdFromMessage(global, message) === threadId) ids.push(id);
  }
  return sortIdsAsc(ids);
}
