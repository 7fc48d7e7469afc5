import type { AppPhoneCall } from '../../../shared/types';

export interface CallsTabState {
  /** If true, the voice chat is minimized to a bar. */
  isCallPanelVisible?: boolean;
  /** If true, the phone call is minimized to a bar. */
  isPhoneCallMinimized?: boolean;
  ratingPhoneCall?: AppPhoneCall;
}
