import { Bundles, ensureBundleLoaded } from '../../app/bundles';
import { callApi } from '../../app/callApi';
import { isPaymentError } from '../../app/errors/apiErrorTexts';
import { resumeLanguage } from '../../app/localization';
import { clearWebAuthToken } from '../../app/page/locationHash';
import { findNewRelease } from '../../app/page/newRelease';
import { setUnstoredSession, storeSessionUserId } from '../../app/session/sessionStorage';
import { runWebSync } from '../../app/session/webSync';
import { shareSecrets } from '../../app/tabs';
import { addGlobalListener, getGlobal } from '../../global';
import { runActionCall } from '../../global/actionCalls';
import type { AppActions } from '../../global/actionPayloads';
import { sortPeersWithStories, updateUserEntry, updateUserFullInfoEntry } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { mapObjectValues } from '../../shared/collections';
import { storeServerTimeOffset } from '../../shared/serverTime';
import type { AppConnectionState, AppUpdate, AppUpdateOf } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Updates from the worker. Each module handles those of its topic. */
    apiUpdate: AppUpdate;
  }
}

const MAX_RESTART_DELAY_MS = 30_000;

/** The number of restarts since the last connection. */
let restartCount = 0;

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateApiReady':
      void resumeLanguage(global.settings.byKey.language);
      return undefined;
    case 'updateAuthorizationState':
      return applyAuthorizationState(global, update);
    case 'updateAuthorizationError':
      return { ...global, authError: update.message, authIsLoading: false };
    case 'updateWebAuthTokenFailed':
      clearWebAuthToken();
      return { ...global, isSigningInByLink: undefined };
    case 'updateConnectionState':
      return applyConnectionState(global, actions, update.connectionState);
    case 'updateServerUnknown':
      findNewRelease();
      return undefined;
    case 'updateSession':
      keepSession(global, actions, update);
      return undefined;
    case 'updateServerTimeOffset':
      return applyServerTimeOffset(global, update.serverTimeOffset);
    case 'updateCurrentUser':
      return applyCurrentUser(global, update);
    case 'requestReconnectApi':
      actions.initApi();
      // The other tabs need the records of the new worker.
      void callApi('broadcastLocalDbUpdateFull');
      return applyConnectionState({ ...global, isSynced: false }, actions, 'connectionStateConnecting');
    case 'requestSync':
      // The sync can wait for the bundle, because it loads everything that has changed until then.
      void ensureBundleLoaded(Bundles.Main).then(() => actions.sync());
      return undefined;
    case 'error':
      if (isPaymentError(update.error)) return undefined;
      for (const { id: tabId } of findUsedTabs(global)) actions.showDialog({ data: update.error, tabId });
      return undefined;
    case 'updateFetchingDifference':
      return { ...global, isFetchingDifference: update.isFetching };
    default:
      return undefined;
  }
});

/** Returns the window in which the user is. If they have just left the client, this may be any window. */
function findUsedTabs({ byTabId }: GlobalState) {
  const tabs = Object.values(byTabId);
  const used = tabs.filter(({ isBlurred }) => isBlurred === false);
  return used.length ? used : tabs;
}

function applyAuthorizationState(global: GlobalState, update: AppUpdateOf<'updateAuthorizationState'>): GlobalState {
  const { authorizationState: authState, isCodeViaApp, hint, noReset, qrCode } = update;
  const signIn = { ...global, authState, authIsLoading: false, authIsLoadingQrCode: false };
  switch (authState) {
    case 'authorizationStateWaitCode':
      // The texts of the chats load while the user looks for the code. The sign-in has its own.
      void resumeLanguage(global.settings.byKey.language);
      return { ...signIn, authIsCodeViaApp: isCodeViaApp };
    case 'authorizationStateWaitPassword':
      return { ...signIn, authHint: hint, ...(noReset && { isSigningInByLink: undefined }) };
    case 'authorizationStateWaitQrCode':
      return { ...signIn, authQrCode: qrCode };
    case 'authorizationStateReady':
      if (global.authState === authState) return signIn;
      runWebSync(true).catch(() => {});
      return {
        ...signIn,
        isLoggingOut: false,
        byTabId: mapObjectValues(global.byTabId, (tab) => ({ ...tab, isInactive: false })),
      };
    default:
      return signIn;
  }
}

function keepSession(global: GlobalState, actions: AppActions, { sessionData, userId }: AppUpdateOf<'updateSession'>) {
  if (global.authState !== 'authorizationStateReady' || !sessionData?.mainDcId) return;
  if (global.authRememberMe) {
    actions.saveSession({ sessionData, userId });
    return;
  }
  setUnstoredSession(sessionData);
  shareSecrets();
}

function applyServerTimeOffset(global: GlobalState, serverTimeOffset: number): GlobalState | undefined {
  storeServerTimeOffset(serverTimeOffset);
  // The offset often changes by a second. Other windows don't need an update for that.
  const isKnown = Math.abs(serverTimeOffset - (global.serverTimeOffset ?? Number.POSITIVE_INFINITY)) <= 1;
  return isKnown ? undefined : { ...global, serverTimeOffset };
}

let sharedTimeOffset: number | undefined;

addGlobalListener(({ serverTimeOffset }) => {
  if (serverTimeOffset === undefined || serverTimeOffset === sharedTimeOffset) return;
  sharedTimeOffset = serverTimeOffset;
  storeServerTimeOffset(serverTimeOffset);
});

function applyConnectionState(global: GlobalState, actions: AppActions, connectionState: AppConnectionState) {
  const { isMasterTab, multitabNextAction } = selectTabRecord(global);
  const isReady = connectionState === 'connectionStateReady';
  if (isReady) restartCount = 0;
  if (isReady && isMasterTab && multitabNextAction) {
    runActionCall(actions, multitabNextAction);
    actions.clearMultitabNextAction();
  }
  if (connectionState === global.connectionState) return global;

  if (isReady && global.isSynced) {
    for (const chatId of getOpenChannelIds(global)) actions.requestChannelDifference({ chatId });
  }
  if (connectionState === 'connectionStateBroken') restartApi(actions);
  return { ...global, connectionState };
}

function getOpenChannelIds({ byTabId, chats }: GlobalState) {
  const chatIds = Object.values(byTabId).flatMap(({ messageLists }) => messageLists.map(({ chatId }) => chatId));
  return new Set(
    chatIds.filter((id) => ['chatTypeChannel', 'chatTypeSuperGroup'].includes(chats.byId[id]?.type ?? '')),
  );
}

/** The delay grows with each attempt, so that repeated failures don't burden the servers. */
function restartApi(actions: AppActions) {
  const delay = restartCount ? Math.min(1000 * 2 ** (restartCount - 1), MAX_RESTART_DELAY_MS) : 0;
  restartCount++;
  if (!delay) {
    actions.signOut({ forceInitApi: true });
    return;
  }
  setTimeout(() => {
    // In the meantime, another tab may have become the master, and the user may have signed in there.
    if (getGlobal().connectionState === 'connectionStateBroken') actions.signOut({ forceInitApi: true });
  }, delay);
}

function applyCurrentUser(global: GlobalState, update: AppUpdateOf<'updateCurrentUser'>): GlobalState {
  const { currentUser, currentUserFullInfo } = update;
  storeSessionUserId(currentUser.id);
  const withUser = { ...updateUserEntry(global, currentUser.id, currentUser), currentUserId: currentUser.id };
  const withInfo = currentUserFullInfo
    ? updateUserFullInfoEntry(withUser, currentUser.id, currentUserFullInfo)
    : withUser;
  // The user's own stories come first, but may have loaded before it was known whose they are.
  return currentUser.id === global.currentUserId ? withInfo : sortPeersWithStories(withInfo, []);
}
