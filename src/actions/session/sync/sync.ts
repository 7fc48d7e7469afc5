import { callApi } from '../../../app/callApi';
import { addActionHandler, addGlobalListener, getActions, getGlobal, setGlobal } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { initFolderManager } from '../../../global/folderManager';
import { selectChat, selectCurrentMessageList, selectPinnedIds, selectScheduledIds } from '../../../global/selectors';
import type { GlobalState, TabState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID, IS_DEBUG } from '../../../shared/constants';
import { makeLatestRequests } from '../../../shared/requests';
import { addUpdateHandler } from '../../addUpdateHandler';
import { saveLocalDrafts } from '../../messages/drafts';
import { reloadOpenMessageLists } from './reloadMessageLists';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the lists of chats and messages again, because updates may have been missed. */
    sync: undefined;
  }
}

const SAFETY_TIMEOUT_MS = 15_000;

/** What the page loads once, besides the chats, and then keeps by updates. */
const KEPT_BY_UPDATES = [
  'loadChatFolders',
  'loadNotificationSettings',
  'loadNotificationExceptions',
  'loadAuthorizations',
  'loadStickerSets',
  'loadFavoriteStickers',
  'loadRecentStickers',
  'loadSavedGifs',
  'loadRecentReactions',
  'loadRecentEmojiStatuses',
] as const;

let safetyTimer: ReturnType<typeof setTimeout> | undefined;
let wasReady = false;
/** The latest sync that hasn't finished. It may have been interrupted before anything was loaded. */
const syncs = makeLatestRequests();

// Handled as an update, because listeners of the global are
// delayed during animations, and could miss a short interruption.
addUpdateHandler((_global, _actions, update) => {
  if (update['@type'] === 'updateConnectionState' && update.connectionState !== 'connectionStateReady') {
    wasReady = false;
  }
  return undefined;
});

addGlobalListener((global) => {
  const isReady = global.connectionState === 'connectionStateReady' && global.authState === 'authorizationStateReady';
  const hasBecomeReady = isReady && !wasReady;
  wasReady = isReady;

  const tab = global.byTabId[readCurrentTabId()] as TabState | undefined;
  if (!hasBecomeReady || !tab?.isMasterTab) return;
  // If the window that has started a sync was closed, the sync has to start again.
  if (global.isSynced && !syncs.has() && !global.isSyncing) loadRemainingLists(global);
  else getActions().sync();
});

/** Loads the rest of lists that were interrupted between two pages, and saves drafts that a closed window has left. */
function loadRemainingLists({ chats }: GlobalState) {
  saveLocalDrafts(Object.keys(chats.byId));
  for (const listType of ['active', 'archived'] as const) {
    if (!chats.isFullyLoaded[listType]) getActions().loadAllChats({ listType });
  }
  getActions().loadAllStories();
  getActions().loadAllHiddenStories();
}

addActionHandler('sync', (global, actions) => {
  if (IS_DEBUG) console.log('>>> START SYNC');
  clearTimeout(safetyTimer);
  safetyTimer = setTimeout(() => setGlobal({ ...getGlobal(), isSyncing: false }), SAFETY_TIMEOUT_MS);

  const isLatest = syncs.begin();
  actions.loadAllChats({ listType: 'active', shouldReplace: true, onReplace: () => finishSync(isLatest) });
  // If this window closes before the end, the next master has to know that something is missing.
  return { ...global, isSyncing: true, isSynced: global.isSynced && false };
});

async function finishSync(isLatest: () => boolean) {
  // If the client has ended in the meantime, the next one starts a new sync.
  if (!(await reloadOpenMessageLists())) return;
  if (isLatest()) syncs.end();

  const global = getGlobal();
  const actions = getActions();
  reloadOpenForums();
  // At the start, nothing is loaded yet.
  if (global.isSynced !== undefined) {
    for (const load of KEPT_BY_UPDATES) actions[load]();
    reloadOpenLists(global);
  }
  // Stories that have ended are only noticed by loading the whole lists.
  const unknown = { hasNext: true, stateHash: undefined, hasNextInArchive: true, archiveStateHash: undefined };
  const stories = { ...global.stories, ...unknown };
  setGlobal({ ...global, stories, isSyncing: false, isSynced: true, isFetchingDifference: false });
  if (IS_DEBUG) console.log('>>> FINISH SYNC');
  initFolderManager();

  actions.loadAllChats({ listType: 'archived', shouldReplace: true });
  void callApi('fetchCurrentUser');
  actions.preloadTopChatMessages();
  actions.loadAllStories();
  actions.loadAllHiddenStories();
}

function reloadOpenLists(global: GlobalState) {
  const actions = getActions();
  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    const { chatId, threadId } = selectCurrentMessageList(global, tabId) ?? {};
    if (!chatId || !threadId) continue;
    if (selectPinnedIds(global, chatId, threadId)) actions.loadPinnedMessages({ chatId, threadId });
    if (selectScheduledIds(global, chatId, threadId)) actions.loadScheduledHistory({ chatId });
  }
}

/** While there was no connection, the topics may have been renamed, read or deleted. */
function reloadOpenForums() {
  const global = getGlobal();
  const actions = getActions();
  const forumIds = new Set<string>();
  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    const { chatId, threadId } = selectCurrentMessageList(global, tabId) ?? {};
    if (!chatId || !threadId || !selectChat(global, chatId)?.isForum) continue;

    forumIds.add(chatId);
    if (threadId === CHAT_MAIN_THREAD_ID) continue;
    actions.loadTopicById({ chatId, topicId: threadId, shouldCloseChatOnError: true, tabId });
  }
  for (const chatId of forumIds) actions.loadTopics({ chatId, force: true });
}
