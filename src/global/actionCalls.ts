import type { ActionCall } from './actionPayloads';
import { getActions, getGlobal } from './index';

const timers = new Map<string, ReturnType<typeof setTimeout>>();

/** The pair of name and payload was checked where the call was written. */
export function runActionCall(actions: object, { action, payload }: { action: string; payload?: unknown }) {
  (actions as Record<string, (payload: unknown) => void>)[action](payload);
}

/**
 * Dispatches an action after `ms`, if the account is still signed in then. A later call for the same action takes the place
 * of a waiting one.
 */
export function scheduleActionCall(call: ActionCall, ms: number) {
  clearTimeout(timers.get(call.action));
  timers.set(
    call.action,
    setTimeout(() => {
      timers.delete(call.action);
      if (getGlobal().currentUserId) runActionCall(getActions(), call);
    }, ms),
  );
}
