import { addActionHandler, addGlobalListener, getGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { leaveGroupCallConnection } from '../../../lib/calls/group';
import { releaseJoinAudio } from '../../../lib/calls/joinAudio';
import { stopPhoneCallConnection } from '../../../lib/calls/phone/phoneCallEngine';
import { stopCallLoops } from '../../../lib/calls/sounds';
import { getPhoneCallKey, ownCalls } from '../ownCalls';

/** Stops the connections of calls that have ended, or that now belong to another tab. */
function stopEndedCalls(global: GlobalState) {
  const { phoneCall, groupCalls } = global;
  const { isMasterTab } = selectTabRecord(global);
  if (ownCalls.phoneCallKey) {
    const isOn = isMasterTab && phoneCall && !phoneCall.isHangingUp && phoneCall.state !== 'discarded';
    if (!isOn || getPhoneCallKey(phoneCall) !== ownCalls.phoneCallKey) {
      ownCalls.phoneCallKey = undefined;
      stopPhoneCallConnection();
    }
  }
  if (ownCalls.groupCallId && (!isMasterTab || groupCalls.activeGroupCallId !== ownCalls.groupCallId)) {
    ownCalls.groupCallId = undefined;
    leaveGroupCallConnection();
    releaseJoinAudio();
  }
  // Stops the ringing if another tab is the master now, or if there is no phone
  // call any more. A voice chat that is still connecting keeps its own sound.
  if (!isMasterTab || !phoneCall) stopCallLoops(isMasterTab && groupCalls.activeGroupCallId ? 'connecting' : undefined);
}

addGlobalListener(stopEndedCalls);
// Called directly as well, because listeners of the global are delayed during animations.
addActionHandler('hangUp', () => stopEndedCalls(getGlobal()));
addActionHandler('leaveGroupCall', () => stopEndedCalls(getGlobal()));
addActionHandler('switchMultitabRole', () => stopEndedCalls(getGlobal()));
