import { callApi } from '../../app/callApi';
import { addBeforeLockCallback } from '../../app/session/screenLock';
import { addBeforeUnloadCallback } from '../../framework';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { patchActiveGroupCall, patchGroupCallParticipant, removeGroupCall, writeTabState } from '../../global/reducers';
import { isPhoneCallRinging, selectActiveGroupCall, selectTabRecord } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppPhoneCall } from '../../shared/types';
import type { GroupCallReference } from './entries';
import { getPhoneCallKey, isSamePhoneCall, ownCalls } from './ownCalls';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Ends the phone call, in whichever tab it runs. */
    hangUp: { isPageUnload?: boolean; tabId?: number } | undefined;
    /** Leaves the voice chat, in whichever tab the user speaks there. */
    leaveGroupCall:
      | {
          /** The user has joined it on another device, and stays in it there. */
          isJoinedElsewhere?: boolean;
          /** Ends it for everybody. */
          shouldDiscard?: boolean;
          shouldRemove?: boolean;
          /** Where to go from here. */
          rejoin?: GroupCallReference;
          isPageUnload?: boolean;
          tabId?: number;
        }
      | undefined;
  }
}

/** For so long the screen says that the call ends. */
const HANGING_UP_MS = 500;
/** For so long it says why the other side has ended it. */
const DISCARDED_MS = 250;
/** Longer than any server lets a call ring, and two look for each other. */
export const RINGING_MS = 120_000;
/** For so long two who have agreed to talk look for a way to each other. */
export const CONNECT_MS = 30_000;

// Nobody here speaks or listens: the tab that does notices by itself that its call is over.

addActionHandler('hangUp', (global, actions, payload) => {
  const { isPageUnload, tabId } = payload ?? {};
  const { phoneCall: call } = global;
  if (!call || (call.isHangingUp && !isPageUnload)) return undefined;

  ownCalls.endedPhoneCall = call;
  void callApi('destroyPhoneCallState');
  const isOver = call.state === 'discarded';
  if (call.id && !isOver) void callApi('discardCall', { call, isPageUnload });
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

/** The other side may have gone without a word, or the news of its end came while there was no connection. */
export function endUnlessConnected(call: AppPhoneCall, ms: number) {
  setTimeout(() => {
    const { phoneCall } = getGlobal();
    if (isSamePhoneCall(call, phoneCall) && !phoneCall.isConnected) getActions().hangUp();
  }, ms);
}

/** The next call opens in full size, whatever became of this one. */
export function removePhoneCall(global: GlobalState, tabId?: number): GlobalState {
  return writeTabState({ ...global, phoneCall: undefined }, { isPhoneCallMinimized: undefined }, tabId);
}

addActionHandler('leaveGroupCall', async (global, actions, payload) => {
  const { isJoinedElsewhere, shouldDiscard, shouldRemove, rejoin, isPageUnload, tabId } = payload ?? {};
  const call = selectActiveGroupCall(global);
  if (!call) return;

  const withoutSelf = patchGroupCallParticipant(global, call.id, global.currentUserId!, { isLeft: true });
  const left = patchActiveGroupCall(withoutSelf, { connectionState: 'disconnected' });
  const { byId } = left.groupCalls;
  setGlobal(writeTabState({ ...left, groupCalls: { byId } }, { isCallPanelVisible: undefined }, tabId));

  // A request to join that still waits must not come after this one. Nor may the next master end this one's connection.
  void callApi('abortRequestGroup', 'call');
  if (!isJoinedElsewhere) await callApi('leaveGroupCall', { call, isPageUnload });
  if (shouldDiscard) await callApi('discardGroupCall', { call });
  if (shouldRemove) setGlobal(removeGroupCall(getGlobal(), call.id));
  actions.afterHangUp();
  if (rejoin) actions.requestMasterAndJoinGroupCall({ ...rejoin, tabId });
});

function endCalls(isPageUnload?: boolean) {
  const { phoneCall, groupCalls, currentUserId } = getGlobal();
  // One that rings can still be answered in another window, or on another device.
  if (phoneCall && !isPhoneCallRinging(phoneCall, currentUserId)) getActions().hangUp({ isPageUnload });
  if (groupCalls.activeGroupCallId) getActions().leaveGroupCall({ isPageUnload });
}

addActionHandler('signOut', () => endCalls());
addBeforeLockCallback(() => endCalls());
addBeforeUnloadCallback(() => {
  if (selectTabRecord(getGlobal()).isMasterTab) endCalls(true);
});

/** The tab that led before may have gone without a word, and its voices with it. */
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
