import type { ActionCall } from './actionPayloads';
import { getActions } from './index';

type UntypedCall = { action: string; payload?: unknown };

const timers = new Map<string, ReturnType<typeof setTimeout>>();

/** Dispatches an action after `ms`. A later call for the same action takes the place of a waiting one. */
export function scheduleActionCall(call: ActionCall, ms: number) {
  // The pair was checked where the call was written; here any action will do.
  const { action, payload } = call as UntypedCall;
  const actions = getActions() as unknown as Record<string, (payload?: unknown) => void>;

  clearTimeout(timers.get(action));
  timers.set(
    action,
    setTimeout(() => {
      timers.delete(action);
      actions[action](payload);
    }, ms),
  );
}
