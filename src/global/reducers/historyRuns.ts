import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import { areRunsJoined, mergeIdLists, sortIdsAsc, uniteAscending } from '../helpers/idLists';
import { selectNewestKnownId, selectRunAround } from '../selectors/messageLists';
import { selectChatMessages } from '../selectors/messages';
import { selectIsMessageInThread, selectThread, selectViewportIds } from '../selectors/threads';
import type { GlobalState } from '../types';
import { keepListIfEqual } from './patch';
import { safeReplaceViewportIds, updateThread } from './threads';

// The loaded ids of a thread form runs without gaps: `listedIds`, to which
// new messages are added, and `outlyingLists`. Runs must never be joined if
// there is a gap between them, because the missing messages would never load.

/** Adds a message that has just arrived or been sent to the thread's ids. */
export function listNewMessageId(global: GlobalState, chatId: string, threadId: number, id: number): GlobalState {
  const { listedIds = [], outlyingLists = [] } = selectThread(global, chatId, threadId) ?? {};
  const lastListedId = listedIds.at(-1);
  const newestId = selectNewestKnownId(global, chatId, threadId) ?? 0;
  const write = (listed: number[], outlying: number[][]) => writeRuns(global, chatId, threadId, listed, outlying);

  // A late message may be older than all listed ones.
  if (listedIds.length && id < listedIds[0]) return write(listedIds, mergeIdLists(outlyingLists, [id]));
  if (lastListedId === undefined || id <= lastListedId || lastListedId >= newestId) {
    return write(uniteAscending(listedIds, [id]), outlyingLists);
  }

  // There is a gap between the listed messages and this one. If
  // another run ends directly before it, it is added to that one.
  const newestRun = newestId < id ? outlyingLists.find((run) => run[run.length - 1] >= newestId) : undefined;
  const otherRuns = outlyingLists.filter((run) => run !== newestRun);
  return write(uniteAscending(newestRun ?? [], [id]), mergeIdLists(otherRuns, listedIds));
}

/** Adds a slice of the history. Its ids have to be ascending. */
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

/** Adds late messages to the lists on the screen if they belong between the visible ones. Applies to all tabs. */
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

/** Returns messages that were not sent, which are missing in the server's slices. */
function findUnsentIds(global: GlobalState, chatId: string, threadId: number, start: number, end: number) {
  // In this chat, local ids belong to the notes of the app, which are loaded like messages.
  if (chatId === SERVICE_NOTIFICATIONS_USER_ID) return [];

  const ids: number[] = [];
  for (const message of Object.values(selectChatMessages(global, chatId) ?? {})) {
    const { id, isDeleting } = message;
    if (!isLocalMessageId(id) || isDeleting || id < start || id > end) continue;
    if (selectIsMessageInThread(global, message, threadId)) ids.push(id);
  }
  return sortIdsAsc(ids);
}
