import type { AppPhoneCall } from '../../shared/types';

/** The calls whose voices this tab carries. Every other tab only knows of them. */
export const ownCalls: {
  phoneCallKey?: string;
  groupCallId?: string;
  /** Ended by the user, who may be asked later how it was. */
  endedPhoneCall?: AppPhoneCall;
  /** What is heard of the user's calls while the one from here has no id yet: it may be among them. */
  earlyUpdates: AppPhoneCall[];
} = { earlyUpdates: [] };

/** A call from this client has its name before the server gives it an id. */
export function getPhoneCallKey({ dialId, id }: Pick<AppPhoneCall, 'dialId' | 'id'>) {
  return dialId ?? id;
}

/** Whoever waits has to see whether it is still the same call. */
export function isSamePhoneCall(call: AppPhoneCall, other: AppPhoneCall | undefined): other is AppPhoneCall {
  return Boolean(other && getPhoneCallKey(call) === getPhoneCallKey(other));
}
