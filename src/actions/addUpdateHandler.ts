import { safeExec } from '../framework';
import { addActionHandler } from '../global';
import type { AppActions } from '../global/actionPayloads';
import type { GlobalState } from '../global/types';
import type { AppUpdate } from '../shared/types';

/** Has a module follow what the worker tells. Without a new state nothing changes. */
export function addUpdateHandler(
  apply: (global: GlobalState, actions: AppActions, update: AppUpdate) => GlobalState | undefined,
) {
  addActionHandler('apiUpdate', (global, actions, update) =>
    // The worker may go on for a moment after the lock, and what it tells then belongs to nobody.
    // A module that fails must not keep the update from those after it.
    global.passcode.isScreenLocked ? undefined : safeExec(() => apply(global, actions, update)),
  );
}
