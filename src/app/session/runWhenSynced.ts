import { addGlobalListener, getGlobal, removeGlobalListener } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import type { GlobalState } from '../../global/types';
import type { NoneToVoid } from '../../shared/schedulers';

const waiting = new Map<string, NoneToVoid>();

/**
 * For links, clicks on notifications and whatever else comes from outside: it often starts the page, or finds it locked or
 * signed out. Before the sync the page does not know all its chats, and those that are open load anew and lose their place.
 * Of each kind only the latest counts.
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
 * A screen that has just been locked still shows the chats for a moment. A new window gets the synced state of the others
 * before it has a place in it.
 */
function isSyncedAndOpen({ isSynced, passcode, byTabId }: GlobalState) {
  return isSynced && !passcode.isScreenLocked && readCurrentTabId() in byTabId;
}
