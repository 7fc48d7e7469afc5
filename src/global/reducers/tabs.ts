import { readCurrentTabId } from '../currentTabId';
import type { GlobalState, TabState } from '../types';
import { patch } from './patch';

export function writeTabState(
  global: GlobalState,
  changes: Partial<TabState>,
  tabId = readCurrentTabId(),
): GlobalState {
  return patch(global, {
    byTabId: patch(global.byTabId, { [tabId]: patch(global.byTabId[tabId] as TabState | undefined, changes) }),
  });
}
