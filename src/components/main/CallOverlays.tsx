import { Bundles } from '../../app/bundles';
import { selectIsCallMinimized } from '../../global/selectors';
import { makeOverlays } from './makeOverlays';

/** The windows of calls, in the tab that carries the voices. Minimized, a window is still there, but not seen. */
const CallOverlays = makeOverlays(Bundles.Calls, {
  PhoneCall: (tab, { phoneCall }) => Boolean(tab.isMasterTab && phoneCall),
  GroupCall: (tab, { phoneCall, groupCalls }) => Boolean(tab.isMasterTab && !phoneCall && groupCalls.activeGroupCallId),
  ActiveCallHeader: (_tab, global) => selectIsCallMinimized(global),
  RatePhoneCallModal: (tab) => Boolean(tab.ratingPhoneCall),
});

export default CallOverlays;
