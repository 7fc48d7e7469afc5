import type { AppPhoneCall } from '../../../shared/types';

export interface CallsTabState {
  /** The window of the voice chat is minimized to a bar. */
  isCallPanelVisible?: boolean;
  /** So is that of the phone call, in front of which no voice chat is seen. */
  isPhoneCallMinimized?: boolean;
  ratingPhoneCall?: AppPhoneCall;
}
