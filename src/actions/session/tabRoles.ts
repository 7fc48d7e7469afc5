import { hasRecordStoreMirror } from '../../app/apiConnector';
import { callApi } from '../../app/callApi';
import { unsubscribeFromPush } from '../../app/notifications';
import { decryptSessionWithCurrentKey } from '../../app/session/passcode';
import { hasStoredSession, loadStoredSession } from '../../app/session/sessionStorage';
import { scheduleWebSync, stopWebSync } from '../../app/session/webSync';
import { requestMasterRole } from '../../app/tabs';
import { handleError } from '../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { runActionCall } from '../../global/actionCalls';
import type { AppActions } from '../../global/actionPayloads';
import { startGlobalCaching, stopGlobalCaching } from '../../global/cache';
import { readCurrentTabId } from '../../global/currentTabId';
import { writeTabState } from '../../global/reducers';
import { isPhoneCallRinging, selectTabRecord } from '../../global/selectors';
import type { GlobalState, PasscodeState } from '../../global/types';
import { IS_MOCKED_CLIENT } from '../../shared/constants';
import { restoreSession } from './session';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    switchMultitabRole: { isMasterTab: boolean; tabId?: number };
    onSomeTabSwitchedMultitabRole: undefined;
    /** Runs the action here once this tab is the master. */
    requestMasterAndCallAction: ActionCall & { tabId?: number };
    clearMultitabNextAction: { tabId?: number } | undefined;
    /** A call keeps the lead where it runs. Now the tab that waits for it may have it. */
    afterHangUp: undefined;
  }
}

addActionHandler('switchMultitabRole', (global, actions, { isMasterTab, tabId = readCurrentTabId() }) => {
  if (selectTabRecord(global, tabId)?.isMasterTab === isMasterTab) {
    askMaster();
    return undefined;
  }

  if (isMasterTab) {
    void takeLead(actions);
    scheduleWebSync();
  } else {
    void unsubscribeFromPush();
    actions.destroyConnection();
    stopWebSync();
    stopGlobalCaching();
    actions.onSomeTabSwitchedMultitabRole();
  }
  return writeTabState(global, { isMasterTab }, tabId);
});

async function takeLead({ initApi, signOut }: AppActions) {
  const { passcode } = getGlobal();
  await restoreEncryptedSession(passcode);

  const global = getGlobal();
  if (!selectTabRecord(global).isMasterTab) return;
  if (hasStoredSession(true)) startGlobalCaching();
  // Who signs out starts the next client as well.
  if (global.passcode.isScreenLocked || global.isLoggingOut) return;
  if (!canGoOn(global)) {
    signOut({ forceInitApi: true });
    return;
  }

  const { connectionState } = global;
  const newGlobal: GlobalState = {
    ...global,
    // What waits for a ready connection has to see it become ready.
    connectionState: connectionState === 'connectionStateReady' ? 'connectionStateConnecting' : connectionState,
    // A worker without the records of the last one takes no news of channels before it has loaded the chats.
    isSynced: global.isSynced && hasRecordStoreMirror(),
  };
  setGlobal(newGlobal, { forceOnHeavyAnimation: true });
  initApi();
}

/** A session that was not to be kept goes with its window, and whoever signs in next must not find its chats here. */
function canGoOn({ authState, passcode }: GlobalState) {
  if (authState !== 'authorizationStateReady' || passcode.hasPasscode || IS_MOCKED_CLIENT) return true;
  return hasStoredSession(true) || Boolean(loadStoredSession());
}

addActionHandler('onSomeTabSwitchedMultitabRole', async ({ passcode }) => {
  await restoreEncryptedSession(passcode);
  askMaster();
});

function askMaster() {
  void callApi('broadcastLocalDbUpdateFull');
  // A tab that led for a moment has told all others that there is none, and the master's worker is still connected.
  void callApi('reportConnection');
}

/** The tab that closed may have left the session in its encrypted form only. */
async function restoreEncryptedSession({ hasPasscode, isScreenLocked }: PasscodeState) {
  if (!hasPasscode || isScreenLocked) return;
  try {
    const { sessionJson } = await decryptSessionWithCurrentKey();
    restoreSession(sessionJson);
  } catch (error) {
    handleError(error);
  }
}

addActionHandler('requestMasterAndCallAction', (global, actions, { tabId = readCurrentTabId(), ...call }) => {
  if (selectTabRecord(global, tabId)?.isMasterTab) {
    runActionCall(actions, call);
    return undefined;
  }

  const { phoneCall, groupCalls, currentUserId } = global;
  // One that rings can still be answered here.
  const isTalking = phoneCall && !phoneCall.isHangingUp && !isPhoneCallRinging(phoneCall, currentUserId);
  if (isTalking) actions.hangUp();
  if (groupCalls.activeGroupCallId) actions.leaveGroupCall();
  // Otherwise `afterHangUp` asks for it.
  if (!isTalking && !groupCalls.activeGroupCallId) requestMasterRole();
  return writeTabState(global, { multitabNextAction: call }, tabId);
});

addActionHandler('clearMultitabNextAction', (global, _actions, payload) =>
  writeTabState(global, { multitabNextAction: undefined }, payload?.tabId),
);

addActionHandler('afterHangUp', (global) => {
  if (selectTabRecord(global).multitabNextAction) requestMasterRole();
});
