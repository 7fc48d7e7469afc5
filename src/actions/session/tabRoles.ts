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
    /** Runs the action in this tab as soon as it is the master. */
    requestMasterAndCallAction: ActionCall & { tabId?: number };
    clearMultitabNextAction: { tabId?: number } | undefined;
    /**
     * Called at the end of a call. During a call, its tab stays the
     * master. After it, a tab that is waiting for the role gets it.
     */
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
  // The tab that is signing out also starts the next client.
  if (global.passcode.isScreenLocked || global.isLoggingOut) return;
  if (!canGoOn(global)) {
    signOut({ forceInitApi: true });
    return;
  }

  const { connectionState } = global;
  const newGlobal: GlobalState = {
    ...global,
    // Code that waits for the connection has to notice the change to "ready".
    connectionState: connectionState === 'connectionStateReady' ? 'connectionStateConnecting' : connectionState,
    // Without the records of the previous worker, the new one can't
    // handle updates of channels until the chats have loaded again.
    isSynced: global.isSynced && hasRecordStoreMirror(),
  };
  setGlobal(newGlobal, { forceOnHeavyAnimation: true });
  initApi();
}

/**
 * If the user didn't want to stay signed in, the session may be lost together with
 * its window. Then the chats have to be removed before somebody else signs in.
 */
function canGoOn({ authState, passcode }: GlobalState) {
  if (authState !== 'authorizationStateReady' || passcode.hasPasscode || IS_MOCKED_CLIENT) return true;
  return hasStoredSession(true) || Boolean(loadStoredSession());
}

addActionHandler('onSomeTabSwitchedMultitabRole', async ({ passcode }) => {
  await restoreEncryptedSession(passcode);
  askMaster();
});

function askMaster() {
  void callApi('broadcastLocalDbUpdateFull', readCurrentTabId());
  // A tab that was the master for a moment has told all others that there
  // is no connection, although the master's worker is still connected.
  void callApi('reportConnection');
}

/** The closed tab may have left only the encrypted session. */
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
  // An incoming call doesn't end, because it can still be answered in this tab.
  const isTalking = phoneCall && !phoneCall.isHangingUp && !isPhoneCallRinging(phoneCall, currentUserId);
  if (isTalking) actions.hangUp();
  if (groupCalls.activeGroupCallId) actions.leaveGroupCall();
  // During a call, `afterHangUp` requests the role.
  if (!isTalking && !groupCalls.activeGroupCallId) requestMasterRole();
  return writeTabState(global, { multitabNextAction: call }, tabId);
});

addActionHandler('clearMultitabNextAction', (global, _actions, payload) =>
  writeTabState(global, { multitabNextAction: undefined }, payload?.tabId),
);

addActionHandler('afterHangUp', (global) => {
  if (selectTabRecord(global).multitabNextAction) requestMasterRole();
});
