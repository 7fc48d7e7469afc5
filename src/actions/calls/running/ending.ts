import { addActionHandler, addGlobalListener, getGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { leaveGroupCallConnection } from '../../../lib/calls/group';
import { releaseJoinAudio } from '../../../lib/calls/joinAudio';
import { stopPhoneCallConnection } from '../../../lib/calls/phone/phoneCallEngine';
import { stopCallLoops } from '../../../lib/calls/sounds';
import { getPhoneCallKey, ownCalls } from '../ownCalls';

/** A call may end in another tab, or by the server. No microphone and no ringing outlives it here. */
function stopEndedCalls(global: GlobalState) {
  const { phoneCall, groupCalls } = global;
  if (ownCalls.phoneCallKey) {
    const isOn = phoneCall && !phoneCall.isHangingUp && phoneCall.state !== 'discarded';
    if (!isOn || getPhoneCallKey(phoneCall) !== ownCalls.phoneCallKey) {
      ownCalls.phoneCallKey = undefined;
      stopPhoneCallConnection();
    }
  }
  if (ownCalls.groupCallId && groupCalls.activeGroupCallId !== ownCalls.groupCallId) {
    ownCalls.groupCallId = undefined;
    leaveGroupCallConnection();
    releaseJoinAudio();
  }
  // The window that rings may have gone to another tab, or the voice chat may go on without it.
  const { isMasterTab } = selectTabRecord(global);
  if (!isMasterTab || !phoneCall) stopCallLoops(isMasterTab && groupCalls.activeGroupCallId ? 'connecting' : undefined);
}

addGlobalListener(stopEndedCalls);
// The listeners wait for the end of animations.
addActionHandler('hangUp', () => stopEndedCalls(getGlobal()));
addActionHandler('leaveGroupCall', () => stopEndedCalls(getGlobal()));
