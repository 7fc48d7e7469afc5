import type { ActionCall } from './actionPayloads';
import { getActions, getGlobal } from './index';

const timers = new Map<string, ReturnType<typeof setTimeout>>();

/** The type `ActionCall` has made sure already that the payload belongs to the action. */
export function runActionCall(actions: object, { action, payload }: { action: string; payload?: unknown }) {
  (actions as Record<string, (payload: unknown) => void>)[action](payload);
}

/**
 * Dispatches an action after `ms`, if the user is still signed in then.
 * Replaces an earlier call of the same action that is still waiting.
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
