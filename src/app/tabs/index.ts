import { addBeforeUnloadCallback, HAS_BROADCAST_CHANNEL, safeExec } from '../../framework';
import { addGlobalListener, getActions, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import type { GlobalState } from '../../global/types';
import { makeCallbackSet } from '../../shared/callbackSet';
import {
  applyRecordStoreMirrorUpdate,
  callWorkerDirect,
  cancelApiProgress,
  handleWorkerMethodCallback,
  handleWorkerMethodResponse,
  replaceRecordStoreMirror,
  startApiConnector,
  waitForMaster,
} from '../apiConnector';
import { reloadForVersion } from '../page/newRelease';
import { getPasscodeKey, setPasscodeKey } from '../session/passcode';
import { getUnstoredSession, setUnstoredSession } from '../session/sessionStorage';
import { type Channel, makeTabs } from './makeTabs';
import { announceMasterRole, storeMasterToken } from './masterRole';
import { holdTabLock, isOtherTabOpen, watchTabLock } from './tabLocks';

const MULTITAB_STORAGE_KEY = 'pv-multitab';

export { addMasterRoleCallback } from './masterRole';

const { addCallback: addTabClosedCallback, runCallbacks: runTabClosedCallbacks } = makeCallbackSet<[token: number]>();

export { addTabClosedCallback };

const token = readCurrentTabId();
// Requested while the other modules load, because the page waits for it before the first render.
const ownLock = HAS_BROADCAST_CHANNEL ? holdTabLock(token) : undefined;

const tabs = HAS_BROADCAST_CHANNEL
  ? makeTabs<GlobalState>({
      token,
      appVersion: __APP_VERSION__,
      openChannel: (name) => new BroadcastChannel(name) as Channel,
      setTimer: (run, ms) => void setTimeout(run, ms),
      now: Date.now,
      watchTab: watchTabLock,
      getSecrets: () => ({ currentPasscodeHash: getPasscodeKey(), unstoredSession: getUnstoredSession() }),
      takeSecrets({ currentPasscodeHash, unstoredSession }) {
        if (currentPasscodeHash) setPasscodeKey(currentPasscodeHash);
        if (unstoredSession) setUnstoredSession(unstoredSession);
      },
      getGlobal,
      setGlobal,
      reloadForVersion,
      callWorker: callWorkerDirect as (name: string, ...args: unknown[]) => Promise<unknown>,
      cancelProgress: cancelApiProgress,
      startApi: (initialArgs) => void startApiConnector(getActions().apiUpdate, initialArgs),
      handleWorkerMethodResponse,
      handleWorkerMethodCallback,
      applyRecordStoreMirrorUpdate,
      replaceRecordStoreMirror,
      onMasterChange(masterToken) {
        storeMasterToken(masterToken);
        if (masterToken === undefined) waitForMaster();
        else announceMasterRole(masterToken === token);
      },
      onTabClosed: runTabClosedCallbacks,
    })
  : undefined;

/** Resolves when the state of the other tabs has arrived, or if there seem to be no others. */
export async function joinOtherTabs() {
  if (!tabs) return;
  await ownLock;

  addGlobalListener(tabs.postChanges);
  // Without locks, the entry in `localStorage` tells whether there are other tabs. It is less reliable:
  // it remains after a crash of the browser, and is missing if the storage is full or was cleared.
  const mayHaveState = (await isOtherTabOpen(token)) ?? Boolean(localStorage.getItem(MULTITAB_STORAGE_KEY));
  await tabs.startSync(mayHaveState);

  safeExec(() => localStorage.setItem(MULTITAB_STORAGE_KEY, '1'));
  addBeforeUnloadCallback(() => {
    if (Object.keys(getGlobal().byTabId).length === 1) localStorage.removeItem(MULTITAB_STORAGE_KEY);
  });
}

export function startMasterElection() {
  if (!tabs) return;
  tabs.startMasterElection();
  addBeforeUnloadCallback(tabs.leave);
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) tabs.replaceSleepingMaster();
  });
  // The browser can restore a page that has already left the other tabs.
  window.addEventListener('pageshow', ({ persisted }) => {
    if (persisted) window.location.reload();
  });
}

export const isMasterTabByElection = () => Boolean(tabs?.isMaster());
export const getKnownTabTokens = () => tabs?.getKnownTabTokens() ?? [token];
export const requestMasterRole = () => tabs?.requestMasterRole();
export const shareSecrets = () => tabs?.shareSecrets();
