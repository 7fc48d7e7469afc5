import { safeExec } from '../framework';
import { addActionHandler } from '../global';
import type { AppActions } from '../global/actionPayloads';
import type { GlobalState } from '../global/types';
import type { AppUpdate } from '../shared/types';

/** Calls `apply` with each update from the worker. It returns a new global, or nothing if there is no change. */
export function addUpdateHandler(
  apply: (global: GlobalState, actions: AppActions, update: AppUpdate) => GlobalState | undefined,
) {
  addActionHandler('apiUpdate', (global, actions, update) =>
    // The worker may send updates for a moment after the screen was locked. They must not write data
    // into the cleared global. An error in one module must not stop the update from reaching the others.
    global.passcode.isScreenLocked ? undefined : safeExec(() => apply(global, actions, update)),
  );
}
