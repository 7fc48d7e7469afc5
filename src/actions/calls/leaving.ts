import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addReloadGuard } from '../../app/page/newRelease';
import { addBeforeLockCallback } from '../../app/session/screenLock';
import { addBeforeUnloadCallback } from '../../framework';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { patchActiveGroupCall, patchGroupCallParticipant, removeGroupCall, writeTabState } from '../../global/reducers';
import { isPhoneCallRinging, selectActiveGroupCall, selectIsInCall, selectTabRecord } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppGroupCallParticipant, AppPhoneCall } from '../../shared/types';
import type { GroupCallReference } from './entries';
import { getPhoneCallKey, isSamePhoneCall, ownCalls } from './ownCalls';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Ends the phone call, even if it runs in another tab. */
    hangUp:
      | {
          /** The two people can't hear each other any longer. Both are told so. */
          isLost?: boolean;
          isPageUnload?: boolean;
          tabId?: number;
        }
      | undefined;
    /** Leaves the voice chat, even if it runs in another tab. */
    leaveGroupCall:
      | {
          /** The user has joined the voice chat on another device and stays in it there. */
          isJoinedElsewhere?: boolean;
          /** Ends the voice chat for all participants. */
          shouldDiscard?: boolean;
          shouldRemove?: boolean;
          /** The voice chat that the user joins afterwards. */
          rejoin?: GroupCallReference;
          isPageUnload?: boolean;
          tabId?: number;
        }
      | undefined;
  }
}

/** How long the screen shows that the call is ending. */
const HANGING_UP_MS = 500;
/** How long the screen shows why the other person has ended the call. */
const DISCARDED_MS = 250;
/** Longer than the time that a call can ring, plus the time for connecting. */
export const RINGING_MS = 120_000;
/** How long two people who have accepted a call can take to connect. */
export const CONNECT_MS = 30_000;

// These handlers don't stop the connection of the call, which
// may run in another tab. That tab notices the end by itself.

addActionHandler('hangUp', (global, actions, payload) => {
  const { isLost, isPageUnload, tabId } = payload ?? {};
  const { phoneCall: call } = global;
  if (!call || (call.isHangingUp && !isPageUnload)) return undefined;

  ownCalls.endedPhoneCall = call;
  void callApi('destroyPhoneCallState');
  const isOver = call.state === 'discarded';
  if (call.id && !isOver) void callApi('discardCall', { call, isLost, isPageUnload });
  if (isLost) reportLostCall(tabId);
  if (isPageUnload || !call.id) {
    actions.afterHangUp();
    return removePhoneCall(global, tabId);
  }

  setTimeout(
    () => {
      if (isSamePhoneCall(call, getGlobal().phoneCall)) setGlobal(removePhoneCall(getGlobal(), tabId));
      getActions().afterHangUp();
    },
    isOver ? DISCARDED_MS : HANGING_UP_MS,
  );
  return isOver ? undefined : { ...global, phoneCall: { ...call, isHangingUp: true } };
});

export function reportLostCall(tabId?: number) {
  getActions().showNotification({ message: translate('The connection was lost, so the call has ended'), tabId });
}

/**
 * Ends a call that has not connected in time. The other person may have disappeared,
 * or the update about the end was missed while there was no connection.
 */
export function endUnlessConnected(call: AppPhoneCall, ms: number) {
  setTimeout(() => {
    const { phoneCall } = getGlobal();
    if (!isSamePhoneCall(call, phoneCall) || phoneCall.isConnected || phoneCall.isReconnecting) return;
    getActions().hangUp();
  }, ms);
}

/** Also resets the window of calls to its full size for the next one. */
export function removePhoneCall(global: GlobalState, tabId?: number): GlobalState {
  return writeTabState({ ...global, phoneCall: undefined }, { isPhoneCallMinimized: undefined }, tabId);
}

addActionHandler('leaveGroupCall', async (global, actions, payload) => {
  const { isJoinedElsewhere, shouldDiscard, shouldRemove, rejoin, isPageUnload, tabId } = payload ?? {};
  const call = selectActiveGroupCall(global);
  if (!call) return;

  const self = call.participants[global.currentUserId!] as AppGroupCallParticipant | undefined;
  const withoutSelf = patchGroupCallParticipant(global, call.id, global.currentUserId!, { isLeft: true });
  const left = patchActiveGroupCall(withoutSelf, { connectionState: 'disconnected' });
  const { byId } = left.groupCalls;
  setGlobal(writeTabState({ ...left, groupCalls: { byId } }, { isCallPanelVisible: undefined }, tabId));

  // A waiting request to join is cancelled, since it could otherwise be sent after the one to leave. `afterHangUp` may
  // make another tab the master, which closes the connection of these requests. So they are answered first.
  void callApi('abortRequestGroup', 'call');
  if (!isJoinedElsewhere) await callApi('leaveGroupCall', { call, source: self?.source, isPageUnload });
  if (shouldDiscard) await callApi('discardGroupCall', { call });
  if (shouldRemove) setGlobal(removeGroupCall(getGlobal(), call.id));
  actions.afterHangUp();
  if (rejoin) actions.requestMasterAndJoinGroupCall({ ...rejoin, tabId });
});

function endCalls(isPageUnload?: boolean) {
  const { phoneCall, groupCalls, currentUserId } = getGlobal();
  // An incoming call can still be answered in another window or on another device.
  if (phoneCall && !isPhoneCallRinging(phoneCall, currentUserId)) getActions().hangUp({ isPageUnload });
  if (groupCalls.activeGroupCallId) getActions().leaveGroupCall({ isPageUnload });
}

addActionHandler('signOut', () => endCalls());
addBeforeLockCallback(() => endCalls());
addBeforeUnloadCallback(() => {
  if (selectTabRecord(getGlobal()).isMasterTab) endCalls(true);
});
addReloadGuard(() => selectTabRecord(getGlobal()).isMasterTab && selectIsInCall(getGlobal()));

/** Ends calls of a former master tab that has closed without ending them. */
addActionHandler('switchMultitabRole', ({ phoneCall, groupCalls, currentUserId }, actions, { isMasterTab }) => {
  if (!isMasterTab) return;
  if (
    phoneCall &&
    !isPhoneCallRinging(phoneCall, currentUserId) &&
    ownCalls.phoneCallKey !== getPhoneCallKey(phoneCall)
  ) {
    actions.hangUp();
  }
  const { activeGroupCallId } = groupCalls;
  if (activeGroupCallId && ownCalls.groupCallId !== activeGroupCallId) actions.leaveGroupCall();
});
