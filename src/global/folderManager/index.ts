import { type CallbackSet, makeCallbackSet } from '../../shared/callbackSet';
import { ALL_FOLDER_ID, IS_DEBUG } from '../../shared/constants';
import { throttle } from '../../shared/schedulers';
import { addActionHandler, addGlobalListener, getGlobal } from '..';
import { ChatFolders, type UnreadCounters } from './chatFolders';

export type { UnreadCounters };

type CountByFolderId = Record<number, number | undefined>;
type UnreadCountersByFolderId = Record<number, UnreadCounters | undefined>;

const UPDATE_THROTTLE_MS = 500;
const SLOW_PASS_MS = 6;

let isStarted = false;
let folders = new ChatFolders();
let callbacks = makeCallbacks();

/** Optional, since the getters below call it as well. */
export function initFolderManager() {
  if (isStarted) return;
  isStarted = true;

  // Not delayed until the page is idle. So the chat moves up in the same frame in which its new message appears.
  addGlobalListener(throttle(updateFolderManager, UPDATE_THROTTLE_MS));
  addActionHandler('reset', () => {
    folders = new ChatFolders();
    callbacks = makeCallbacks();
  });
  if (IS_DEBUG) Object.assign(globalThis, { DEBUG_getFolderManager: () => folders.inspect() });

  updateFolderManager();
}

/**
 * Returns pinned chats first, then the others by their last
 * event. Returns nothing until the folder's chats have loaded.
 */
export function getOrderedChatIds(folderId: number): string[] | undefined {
  return getFolders().readList(folderId)?.orderedIds;
}

export function getPinnedChatsCount(folderId: number) {
  return getFolders().readList(folderId)?.pinnedCount ?? 0;
}

export function getChatsCountByFolderId(): CountByFolderId {
  return getFolders().chatsCountById;
}

export function getUnreadCountersByFolderId(): UnreadCountersByFolderId {
  return getFolders().unreadCountersById;
}

export function getAllNotificationsCount() {
  return getUnreadCountersByFolderId()[ALL_FOLDER_ID]?.notificationsCount ?? 0;
}

export function getChatOrder(chatId: string) {
  return getFolders().getChatOrder(chatId);
}

/** Returns a function that removes the callback, like the next two functions. Signing out removes all callbacks. */
export function addOrderedIdsCallback(folderId: number, callback: (orderedIds: string[]) => void) {
  const callbackSet = callbacks.orderedIds.get(folderId) ?? makeCallbackSet<[orderedIds: string[]]>();
  callbacks.orderedIds.set(folderId, callbackSet);
  return callbackSet.addCallback(callback);
}

export function addChatsCountCallback(callback: (countByFolderId: CountByFolderId) => void) {
  return callbacks.chatsCount.addCallback(callback);
}

export function addUnreadCountersCallback(callback: (countersByFolderId: UnreadCountersByFolderId) => void) {
  return callbacks.unreadCounters.addCallback(callback);
}

function getFolders() {
  initFolderManager();
  return folders;
}

function updateFolderManager() {
  const startedAt = IS_DEBUG ? performance.now() : 0;
  // `folders` and `callbacks` are read only once, because a callback may sign out, which replaces both.
  const [current, { orderedIds, chatsCount, unreadCounters }] = [folders, callbacks];
  const { chatsCountById, unreadCountersById } = current;
  const shownLists = Array.from(orderedIds)
    .filter(([, { hasCallbacks }]) => hasCallbacks())
    .map(([folderId, { runCallbacks }]) => ({ folderId, runCallbacks, ids: current.readList(folderId)?.orderedIds }));

  current.update(getGlobal());

  for (const { folderId, runCallbacks, ids } of shownLists) {
    const newIds = current.readList(folderId)?.orderedIds;
    if (newIds && newIds !== ids) runCallbacks(newIds);
  }
  if (current.chatsCountById !== chatsCountById) chatsCount.runCallbacks(current.chatsCountById);
  if (current.unreadCountersById !== unreadCountersById) unreadCounters.runCallbacks(current.unreadCountersById);

  if (IS_DEBUG) {
    const duration = performance.now() - startedAt;
    if (duration > SLOW_PASS_MS) console.warn(`Slow \`updateFolderManager\`: ${Math.round(duration)} ms`);
  }
}

function makeCallbacks() {
  return {
    /** The callbacks for the list of each folder, by the id of the folder. */
    orderedIds: new Map<number, CallbackSet<[orderedIds: string[]]>>(),
    chatsCount: makeCallbackSet<[countByFolderId: CountByFolderId]>(),
    unreadCounters: makeCallbackSet<[countersByFolderId: UnreadCountersByFolderId]>(),
  };
}
