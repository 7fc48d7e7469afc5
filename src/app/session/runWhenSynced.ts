import { addGlobalListener, getGlobal, removeGlobalListener } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import type { GlobalState } from '../../global/types';
import type { NoneToVoid } from '../../shared/schedulers';

const waiting = new Map<string, NoneToVoid>();

/**
 * For actions from outside, such as links and clicks on notifications. They often start the page, or find
 * it locked or signed out. The action waits until the page is synced: before that, some chats aren't
 * known, and open chats load again and lose their position. Only the latest action of each kind runs.
 */
export function runWhenSynced(kind: string, run: NoneToVoid) {
  if (isSyncedAndOpen(getGlobal())) {
    run();
    return;
  }
  if (!waiting.size) addGlobalListener(runWaiting);
  waiting.set(kind, run);
}

function runWaiting(global: GlobalState) {
  if (!isSyncedAndOpen(global)) return;
  removeGlobalListener(runWaiting);
  const runs = [...waiting.values()];
  waiting.clear();
  for (const run of runs) run();
}

/**
 * After locking, the chats are still visible for a moment. A new window may get
 * the synced state of the others before it has its own record in `byTabId`.
 */
function isSyncedAndOpen({ isSynced, passcode, byTabId }: GlobalState) {
  return isSynced && !passcode.isScreenLocked && readCurrentTabId() in byTabId;
}
