/*
 * Starts, accepts and rates phone calls, and runs their connection steps. An outgoing call is
 * first written to the global state without an id, and `connectToActivePhoneCall` then sends it to
 * the server. Accepting a ringing call claims it for this tab and sends the answer. Both use
 * `takeSteps`, which hangs up on failure, and check after each wait whether the call is still
 * wanted. Later stages follow from updates handled in `phoneCallUpdates`, which uses `takeSteps`
 * too.
 */
import { silenceMessages } from '../../../app/audio';
import { callApi } from '../../../app/callApi';
import { handleError } from '../../../framework';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../../global';
import { addUsers, writeTabState } from '../../../global/reducers';
import { isPhoneCallRinging, selectPhoneCallPeer, selectTabRecord, selectUser } from '../../../global/selectors';
import type { SignalingMessage } from '../../../lib/calls/phone/signalling';
import { initializeCallSounds, stopCallLoops } from '../../../lib/calls/sounds';
import { indexByKey } from '../../../shared/collections';
import type { AppPhoneCall, AppUser } from '../../../shared/types';
import { makeUniqueId } from '../../../shared/uniqueId';
import { CONNECT_MS, endUnlessConnected, RINGING_MS } from '../leaving';
import { getPhoneCallKey, isSamePhoneCall, ownCalls } from '../ownCalls';
import { checkCallMediaPermissions } from '../permissions';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Starts a phone call. `connectToActivePhoneCall` then sends it to the server. */
    requestCall: { userId: string; isVideo?: boolean; tabId?: number };
    /** Called by the screen of a call that has no id yet. */
    connectToActivePhoneCall: undefined;
    acceptCall: { tabId?: number } | undefined;
    sendSignalingData: SignalingMessage;
    setCallRating: { rating: number; comment: string; tabId?: number };
    closeCallRatingModal: { tabId?: number } | undefined;
  }
}

/**
 * The `dialId` of the last call sent to the server. It stops the screen from sending the same call
 * twice while the id is still missing.
 */
let dialledId: string | undefined;

addActionHandler('requestCall', (global, actions, { userId, isVideo, tabId }) => {
  // A discarded record does not block a new call and is simply replaced.
  if (global.phoneCall && global.phoneCall.state !== 'discarded') {
    actions.toggleGroupCallPanel({ force: false, tabId });
    return undefined;
  }
  if (!selectUser(global, userId)) return undefined;

  silenceMessages();
  initializeCallSounds();
  void checkCallMediaPermissions(isVideo);
  // Leaves a voice chat, in which the microphone would otherwise still be heard.
  actions.leaveGroupCall({ tabId });

  const dialId = makeUniqueId();
  // Until the server assigns an id, `dialId` identifies the call and marks it as belonging to this
  // tab.
  ownCalls.phoneCallKey = dialId;
  // Drops updates left over from an earlier dial, which would otherwise wait in the list for this
  // call's answer.
  ownCalls.earlyUpdates = [];
  const phoneCall: AppPhoneCall = {
    id: '',
    dialId,
    state: 'requesting',
    participantId: userId,
    adminId: global.currentUserId,
    isVideo,
  };
  return writeTabState({ ...global, phoneCall }, { isPhoneCallMinimized: false }, tabId);
});

addActionHandler('connectToActivePhoneCall', async (global) => {
  const { phoneCall: call } = global;
  const user = selectPhoneCallPeer(global);
  if (!call || call.id || !user || dialledId === call.dialId) return;

  dialledId = call.dialId;
  endUnlessConnected(call, RINGING_MS);
  await takeSteps(call, async (isWanted) => {
    const config = await callApi('getDhConfig');
    // The result separates two reasons to stop: no config gives false, a failure, while a call no
    // longer wanted gives true and ends the steps quietly. The checks below follow the same
    // pattern.
    if (!config || !isWanted()) return Boolean(config);
    // The argument is true for the caller and false in `acceptCall`. The state has to exist before
    // the next step computes a value with it.
    await callApi('createPhoneCallState', [true]);
    if (!isWanted()) return true;
    const gAHash = await callApi('requestPhoneCall', [config]);
    if (!gAHash || !isWanted()) return Boolean(gAHash);

    const answer = await callApi('requestCall', { user, gAHash, isVideo: call.isVideo });
    if (!answer) return false;
    // If the user has hung up during the request, the other person's device is already ringing.
    if (isWanted()) takeAnswer(answer);
    else void callApi('discardCall', { call: answer.call });
    return true;
  });
});

/** Adds the id from the server to the call, and applies the updates that arrived before it. */
function takeAnswer({ users, call }: { users: AppUser[]; call: AppPhoneCall }) {
  const global = addUsers(getGlobal(), indexByKey(users, 'id'));
  // The id must be in the record before the updates are replayed. Without it, the handler in
  // `updates.ts` would take them for another call and put them back into `earlyUpdates`.
  setGlobal({ ...global, phoneCall: { ...global.phoneCall, ...call } });

  // While the call had no id, updates with other ids were collected as well, so only the matching
  // ones are applied.
  const updates = ownCalls.earlyUpdates.filter(({ id }) => id === call.id);
  ownCalls.earlyUpdates = [];
  for (const update of updates) getActions().apiUpdate({ '@type': 'updatePhoneCall', call: update });
}

addActionHandler('acceptCall', async (global, actions, payload) => {
  const { phoneCall: call } = global;
  if (!call || !isPhoneCallRinging(call, global.currentUserId)) return;

  // Claims the call for this tab. Without the key, `phoneCallUpdates` would ignore all further
  // updates of it here.
  ownCalls.phoneCallKey = getPhoneCallKey(call);
  stopCallLoops();
  silenceMessages();
  actions.leaveGroupCall(payload);
  // Set before the server agrees. If a late `requested` or `waiting` update arrives,
  // `mergePhoneCall` keeps this state.
  setGlobal({ ...global, phoneCall: { ...call, state: 'accepted' } });

  await takeSteps(call, async (isWanted) => {
    const config = await callApi('getDhConfig');
    if (!config || !isWanted()) return Boolean(config);
    await callApi('createPhoneCallState', [false]);
    if (!isWanted()) return true;
    const gB = await callApi('acceptPhoneCall', [config]);
    if (!gB || !isWanted()) return Boolean(gB);

    const answer = await callApi('acceptCall', { call, gB });
    if (answer) setGlobal(addUsers(getGlobal(), indexByKey(answer.users, 'id')));
    return Boolean(answer);
  });
  // Here the time limit starts after the steps have finished, whereas an outgoing call starts its
  // limit before them.
  endUnlessConnected(call, CONNECT_MS);
});

/** Runs a step of connecting the call. If it fails, the call ends for both people. */
export async function takeSteps(call: AppPhoneCall, run: (isWanted: () => boolean) => Promise<boolean>) {
  // Reads the current global on every call, so a step can ask again after each wait. Hanging up or
  // a different call makes it false.
  const isWanted = () => {
    const { phoneCall } = getGlobal();
    return isSamePhoneCall(call, phoneCall) && !phoneCall.isHangingUp;
  };
  try {
    if (await run(isWanted)) return;
  } catch (error) {
    handleError(error);
  }
  // Reached when a step returned false or threw. The check keeps the failure of an old call from
  // hanging up a newer one.
  if (isWanted()) getActions().hangUp();
}

addActionHandler('sendSignalingData', async ({ phoneCall: call }, _actions, message) => {
  // Without a call or an encoded result, nothing is sent.
  const data = call && (await callApi('encodePhoneCallData', [JSON.stringify(message)]));
  if (data) void callApi('sendSignalingData', { data, call });
});

addActionHandler('setCallRating', (global, _actions, { rating, comment, tabId }) => {
  // The call to rate is kept in the tab's state, separate from `phoneCall`. Clearing it below also
  // means that a second rating finds no call and does nothing.
  const call = selectTabRecord(global, tabId)?.ratingPhoneCall;
  if (!call) return undefined;
  void callApi('setCallRating', { call, rating, comment });
  return writeTabState(global, { ratingPhoneCall: undefined }, tabId);
});

addActionHandler('closeCallRatingModal', (global, _actions, payload) =>
  writeTabState(global, { ratingPhoneCall: undefined }, payload?.tabId),
);
