/*
 * Handles server and connection updates for the voice chat whose connection runs in this tab.
 * Updates for the call record patch the global state directly, while participants and answers go
 * on to the connection in `lib/calls/group`. Lost streams and disconnects are turned into actions,
 * or into another attempt to join.
 */
import { translate } from '../../../app/localization';
import type { AppActions } from '../../../global/actionPayloads';
import { patchActiveGroupCall, patchGroupCallParticipant } from '../../../global/reducers';
import { selectActiveGroupCall } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { handleGroupCallAnswer, handleGroupCallParticipants } from '../../../lib/calls/group';
import type { AppGroupCall, AppUpdateOf } from '../../../shared/types';
import { addUpdateHandler } from '../../addUpdateHandler';
import { loadGroupCallParticipants } from '../entries';
import { ownCalls } from '../ownCalls';
import { rejoinGroupCall } from './joining';

addUpdateHandler((global, actions, update) => {
  const call = selectActiveGroupCall(global);
  // A tab that only mirrors the active call stops here, because `ownCalls.groupCallId` is set just
  // where the connection was started.
  if (!call || call.id !== ownCalls.groupCallId) return undefined;

  switch (update['@type']) {
    case 'updateConnectionState':
      // Others may have joined or left while there was no connection to the server.
      if (update.connectionState === 'connectionStateReady') void loadGroupCallParticipants(call);
      return undefined;
    case 'updateGroupCallStreams': {
      const { '@type': _, userId, ...streams } = update;
      // Streams of someone who is not in the record are dropped, so a late update cannot create a
      // half-filled participant.
      return call.participants[userId] && patchGroupCallParticipant(global, call.id, userId, streams);
    }
    case 'updateGroupCallConnectionState':
      return applyConnectionState(global, actions, call, update);
    case 'updateGroupCallParticipants':
      if (update.groupCallId === call.id) handleGroupCallParticipants(update.participants);
      return undefined;
    case 'updateGroupCallConnection':
      applyConnection(actions, call, update);
      return undefined;
    case 'updateGroupCallStreamLost':
      // The explicit values switch the stream off. Without them, the actions would toggle.
      if (update.kind === 'audio') actions.toggleGroupCallMute({ value: true });
      else actions.toggleGroupCallVideo({ value: false });
      return undefined;
    case 'updateGroupCallLeavePresentation':
      actions.toggleGroupCallPresentation({ value: false });
      return undefined;
    default:
      return undefined;
  }
});

function applyConnectionState(
  global: GlobalState,
  actions: AppActions,
  call: AppGroupCall,
  { connectionState, isJoinedElsewhere }: AppUpdateOf<'updateGroupCallConnectionState'>,
) {
  if (connectionState !== 'disconnected') return patchActiveGroupCall(global, { connectionState });
  // Only a call that was up is joined again. `rejoinGroupCall` sets the state to `connecting`, so
  // a further disconnect during that attempt leaves the call instead of retrying endlessly.
  const wasConnected = call.connectionState === 'connected' || call.connectionState === 'reconnecting';
  if (wasConnected && !isJoinedElsewhere) {
    void rejoinGroupCall(call);
    return undefined;
  }
  actions.leaveGroupCall({ isJoinedElsewhere });
  if (!isJoinedElsewhere) actions.showNotification({ message: translate('VoipGroupConnectionLost') });
  return undefined;
}

function applyConnection(
  actions: AppActions,
  { participants }: AppGroupCall,
  { data, presentation }: AppUpdateOf<'updateGroupCallConnection'>,
) {
  if (data.stream) {
    actions.showNotification({ message: translate('Big live streams are not yet supported') });
    actions.leaveGroupCall();
    return;
  }
  void handleGroupCallAnswer(data, presentation);
  // Participants already in the record are handed over here, since the participants update passes
  // on only the people it contains.
  handleGroupCallParticipants(Object.values(participants));
}
