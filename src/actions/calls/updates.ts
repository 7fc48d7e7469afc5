import { callApi } from '../../app/callApi';
import { showIncomingCallNotification } from '../../app/notifications';
import { GROUP_CALLS_SUPPORTED } from '../../framework';
import { getGlobal } from '../../global';
import type { AppActions } from '../../global/actionPayloads';
import {
  patchGroupCall,
  patchGroupCallParticipant,
  removeGroupCall,
  updateChatEntry,
  updateChatFullInfoEntry,
  writeTabState,
} from '../../global/reducers';
import { isPhoneCallRinging, selectChat, selectGroupCall, selectPhoneCallPeer } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { initializeCallSounds, playCallSound, stopCallLoops } from '../../lib/calls/sounds';
import { indexByKey, mapObjectValues } from '../../shared/collections';
import { scheduleAtTickEnd } from '../../shared/schedulers';
import type { AppGroupCallParticipant, AppPhoneCall, AppUpdateOf } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';
import { endUnlessConnected, RINGING_MS, removePhoneCall, reportLostCall } from './leaving';
import { ownCalls } from './ownCalls';
import { checkCallMediaPermissions } from './permissions';

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateGroupCall':
      return applyGroupCall(global, actions, update);
    case 'updateGroupCallChatId':
      return applyGroupCallChat(global, update);
    case 'updateGroupCallParticipants':
      return applyParticipants(global, update);
    case 'updatePhoneCall':
      return GROUP_CALLS_SUPPORTED ? applyPhoneCall(global, actions, update.call) : undefined;
    default:
      return undefined;
  }
});

function applyGroupCall(global: GlobalState, actions: AppActions, { call }: AppUpdateOf<'updateGroupCall'>) {
  const { connectionState, ...changes } = call;
  if (connectionState !== 'discarded') {
    const { participants: _, ...known } = changes;
    return markFilledChat(patchGroupCall(global, call.id, known, 0, call.participantsCount), call.id);
  }

  if (global.groupCalls.activeGroupCallId === call.id) {
    actions.leaveGroupCall({ shouldRemove: true });
    return undefined;
  }
  return removeGroupCall(global, call.id);
}

function applyGroupCallChat(global: GlobalState, { chatId, call }: AppUpdateOf<'updateGroupCallChatId'>) {
  if (!selectChat(global, chatId)) return undefined;
  const withCall = selectGroupCall(global, call.id)
    ? global
    : patchGroupCall(global, call.id, { ...call, version: 0, isLoaded: false, connectionState: 'disconnected' });
  return updateChatFullInfoEntry(patchGroupCall(withCall, call.id, { chatId }), chatId, { groupCallId: call.id });
}

function applyParticipants(global: GlobalState, update: AppUpdateOf<'updateGroupCallParticipants'>) {
  const { groupCallId, participants, nextOffset, isWholeList } = update;
  const call = selectGroupCall(global, groupCallId);
  if (!call) return undefined;

  if (isWholeList) {
    // Some may have left while there was no connection.
    const absent = mapObjectValues(call.participants, (participant) => ({ ...participant, isLeft: true }));
    const changes = { nextOffset, participants: { ...absent, ...indexByKey(participants, 'id') } };
    return markFilledChat(patchGroupCall(global, groupCallId, changes, 0, participants.length), groupCallId);
  }

  // Only updates with a page of the participants have `nextOffset`. On the last page it is an empty text.
  const isPage = nextOffset !== undefined;
  // The server tells the new count when the user joins, but not when they leave on another device.
  const hasLeftElsewhere = ({ id, isLeft }: AppGroupCallParticipant) => isLeft && id in call.participants;
  const withParticipants = participants.reduce(
    (current, participant) =>
      patchGroupCallParticipant(
        current,
        groupCallId,
        participant.id,
        participant,
        isPage || (participant.id === global.currentUserId && !hasLeftElsewhere(participant)),
      ),
    global,
  );
  return markFilledChat(
    isPage ? patchGroupCall(withParticipants, groupCallId, { nextOffset }) : withParticipants,
    groupCallId,
  );
}

/** Updates `isCallNotEmpty`, by which chat lists and headers show that there are people in the voice chat. */
function markFilledChat(global: GlobalState, callId: string) {
  const { chatId, participantsCount, participants } = selectGroupCall(global, callId)!;
  if (!chatId || !selectChat(global, chatId)) return global;
  return updateChatEntry(global, chatId, {
    isCallNotEmpty: participantsCount > 0 || Object.keys(participants).length > 0,
  });
}

/** Updates the record of the phone call. The tab with the connection handles everything else. */
function applyPhoneCall(global: GlobalState, actions: AppActions, call: AppPhoneCall): GlobalState | undefined {
  const { phoneCall: current, currentUserId } = global;
  if (!current || (current.state === 'discarded' && current.id !== call.id)) {
    return isPhoneCallRinging(call, currentUserId) ? takeIncomingCall(global, call) : askForRating(global, call);
  }

  if (current.id !== call.id) {
    if (isPhoneCallRinging(call, currentUserId)) void callApi('discardCall', { call, isBusy: true });
    else if (!current.id) ownCalls.earlyUpdates.push(call);
    return undefined;
  }

  // The server still sends updates about a call after it has ended. They are ignored.
  if (current.state === 'discarded') return undefined;
  if (call.state === 'discarded') return endPhoneCall(global, actions, call);
  // Another device of the user has answered the call.
  if (isPhoneCallRinging(current, currentUserId) && call.state === 'active') return removePhoneCall(global);
  return mergePhoneCall(global, call);
}

/** The window of the call may close before the server has confirmed the end, so the rating is requested here. */
function askForRating(global: GlobalState, { id, needRating }: AppPhoneCall) {
  const { endedPhoneCall } = ownCalls;
  if (!needRating || endedPhoneCall?.id !== id) return undefined;
  return writeTabState(global, { ratingPhoneCall: endedPhoneCall });
}

function takeIncomingCall(global: GlobalState, call: AppPhoneCall) {
  scheduleAtTickEnd(() => {
    const user = selectPhoneCallPeer(getGlobal());
    if (user) void showIncomingCallNotification({ call, user });
  });
  initializeCallSounds();
  void checkCallMediaPermissions(call.isVideo);
  endUnlessConnected(call, RINGING_MS);
  return writeTabState({ ...global, phoneCall: call }, { isPhoneCallMinimized: false });
}

function mergePhoneCall(global: GlobalState, call: AppPhoneCall): GlobalState {
  const current = global.phoneCall!;
  // What the server says about the ringing may arrive late, after the call was accepted.
  const isAboutRinging = call.state === 'requested' || call.state === 'waiting';
  const isBehind = isAboutRinging && (current.state === 'accepted' || current.state === 'active');
  return { ...global, phoneCall: { ...current, ...call, ...(isBehind && { state: current.state }) } };
}

function endPhoneCall(global: GlobalState, actions: AppActions, update: AppPhoneCall) {
  // The tab in which the user has ended the call may have been
  // closed before it could remove the record. So this tab does it.
  const call = { ...global.phoneCall, ...update, isHangingUp: undefined };
  // If another device has answered the call, this one must only stop ringing, without the sound for the end.
  if (isPhoneCallRinging(global.phoneCall!, global.currentUserId)) stopCallLoops();
  else if (!global.phoneCall!.isHangingUp) {
    playCallSound(call.reason === 'busy' ? 'busy' : 'end');
    if (call.reason === 'disconnect' && global.phoneCall!.state === 'active') reportLostCall();
  }
  actions.hangUp();
  return writeTabState(
    { ...global, phoneCall: call },
    { isPhoneCallMinimized: undefined, ...(call.needRating && { ratingPhoneCall: call }) },
  );
}
