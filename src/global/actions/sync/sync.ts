/*
 * Reloads the chats and messages once the connection and the sign-in are both ready. The listener
 * runs `sync` in the master tab, which loads the active chats and passes `finishSync` on as the
 * `onReplace` callback. After that, the open message lists are reloaded, the global is marked as
 * synced, and the archive and the current user follow.
 */
import { callApi } from '../../../app/callApi';
import { IS_DEBUG } from '../../../shared/constants';
import { addActionHandler, addGlobalListener, getActions, getGlobal, setGlobal } from '../..';
import { readCurrentTabId } from '../../currentTabId';
import { initFolderManager } from '../../folderManager';
import type { TabState } from '../../types';
import { reloadOpenMessageLists } from './reloadMessageLists';

export interface SyncActions {
  /** Brings the lists of chats and messages back in line with the server after updates may have been missed. */
  sync: undefined;
}

const SAFETY_TIMEOUT_MS = 15_000;

let safetyTimer: ReturnType<typeof setTimeout> | undefined;
let wasReady = false;

addGlobalListener((global) => {
  const isReady = global.connectionState === 'connectionStateReady' && global.authState === 'authorizationStateReady';
  const hasBecomeReady = isReady && !wasReady;
  wasReady = isReady;

  const tab = global.byTabId[readCurrentTabId()] as TabState | undefined;
  if (hasBecomeReady && tab?.isMasterTab && !global.isSynced) getActions().sync();
});

addActionHandler('sync', (global, actions) => {
  if (IS_DEBUG) console.log('>>> START SYNC');
  // A second sync within 15 seconds replaces the timer. Otherwise the first timer would end
  // `isSyncing` while the second sync still runs.
  clearTimeout(safetyTimer);
  safetyTimer = setTimeout(() => setGlobal({ ...getGlobal(), isSyncing: false }), SAFETY_TIMEOUT_MS);

  actions.loadAllChats({ listType: 'active', shouldReplace: true, onReplace: finishSync });
  return { ...global, isSyncing: true };
});

async function finishSync() {
  await reloadOpenMessageLists();

  // Reads the global again, since it may have changed during the await.
  setGlobal({ ...getGlobal(), isSyncing: false, isSynced: true, isFetchingDifference: false });
  if (IS_DEBUG) console.log('>>> FINISH SYNC');
  initFolderManager();

  const actions = getActions();
  actions.loadAllChats({ listType: 'archived', shouldReplace: true });
  void callApi('fetchCurrentUser');
  actions.preloadTopChatMessages();
}
