import type { AppPhoneCall } from '../../shared/types';

/** The calls whose connection runs in this tab. All other tabs only have their records. */
export const ownCalls: {
  phoneCallKey?: string;
  groupCallId?: string;
  /** A call that the user has ended. The server may still ask for a rating of it. */
  endedPhoneCall?: AppPhoneCall;
  /** Updates of calls that arrived before the user's outgoing call had an id. Some may belong to that call. */
  earlyUpdates: AppPhoneCall[];
} = { earlyUpdates: [] };

/** Calls that were started here have a `dialId` before the server assigns their `id`. */
export function getPhoneCallKey({ dialId, id }: Pick<AppPhoneCall, 'dialId' | 'id'>) {
  return dialId ?? id;
}

/** After each wait, callers have to check whether the call is still the same one. */
export function isSamePhoneCall(call: AppPhoneCall, other: AppPhoneCall | undefined): other is AppPhoneCall {
  return Boolean(other && getPhoneCallKey(call) === getPhoneCallKey(other));
}
