import { addActionHandler, addGlobalListener, getGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { leaveGroupCallConnection } from '../../../lib/calls/group';
import { releaseJoinAudio } from '../../../lib/calls/joinAudio';
import { stopPhoneCallConnection } from '../../../lib/calls/phone/phoneCallEngine';
import { stopCallLoops } from '../../../lib/calls/sounds';
import { getPhoneCallKey, ownCalls } from '../ownCalls';

/** A call may end in another tab, or by the server, or go on in the tab that leads now. Nothing of it is left here. */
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
  // The window that rings may have gone to another tab, or the voice chat may go on without it.
  if (!isMasterTab || !phoneCall) stopCallLoops(isMasterTab && groupCalls.activeGroupCallId ? 'connecting' : undefined);
}

addGlobalListener(stopEndedCalls);
// The listeners wait for the end of animations.
addActionHandler('hangUp', () => stopEndedCalls(getGlobal()));
addActionHandler('leaveGroupCall', () => stopEndedCalls(getGlobal()));
addActionHandler('switchMultitabRole', () => stopEndedCalls(getGlobal()));
