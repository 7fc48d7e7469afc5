import { Bundles } from '../../app/bundles';
import type { GlobalState, TabState } from '../../global/types';
import { makeOverlays } from './makeOverlays';

/** The windows of calls, in the tab that carries the voices. Minimized, a window is still there, but not seen. */
const CallOverlays = makeOverlays(Bundles.Calls, {
  PhoneCall: (tab, { phoneCall }) => Boolean(tab.isMasterTab && phoneCall),
  // The two share what says whether the window is minimized.
  GroupCall: (tab, { phoneCall, groupCalls }) => Boolean(tab.isMasterTab && !phoneCall && groupCalls.activeGroupCallId),
  ActiveCallHeader: (tab, global) => Boolean(tab.isCallPanelVisible && hasCall(tab, global)),
  RatePhoneCallModal: (tab) => Boolean(tab.ratingPhoneCall),
});

function hasCall({ isMasterTab }: TabState, { phoneCall, groupCalls }: GlobalState) {
  return isMasterTab && Boolean(phoneCall ?? groupCalls.activeGroupCallId);
}

export default CallOverlays;
