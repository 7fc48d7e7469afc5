import type { AppUpdate } from '../../../shared/types';
import { addActionHandler } from '../..';
import type { AppActions } from '../../actionPayloads';
import type { GlobalState } from '../../types';

/** Has a module follow what the worker tells. Without a new state nothing changes. */
export function addUpdateHandler(
  apply: (global: GlobalState, actions: AppActions, update: AppUpdate) => GlobalState | undefined,
) {
  addActionHandler('apiUpdate', (global, actions, update) =>
    // The worker may go on for a moment after the lock, and what it tells then belongs to nobody.
    global.passcode.isScreenLocked ? undefined : apply(global, actions, update),
  );
}
