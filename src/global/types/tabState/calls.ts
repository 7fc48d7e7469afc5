import type { AppPhoneCall } from '../../../shared/types';

export interface CallsTabState {
  isCallPanelVisible?: boolean;
  ratingPhoneCall?: AppPhoneCall;
}
