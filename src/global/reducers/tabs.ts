import { readCurrentTabId } from '../currentTabId';
import type { GlobalState, TabState } from '../types';
import { patch } from './patch';

/** Does nothing if the tab has been closed in the meantime. */
export function writeTabState(
  global: GlobalState,
  changes: Partial<TabState>,
  tabId = readCurrentTabId(),
): GlobalState {
  const tab = global.byTabId[tabId] as TabState | undefined;
  if (!tab) return global;
  return patch(global, { byTabId: patch(global.byTabId, { [tabId]: patch(tab, changes) }) });
}
