import { readCurrentTabId } from '../currentTabId';
import type { GlobalState, TabState } from '../types';

/** This page's own tab has a record from start to end; another tab may have closed meanwhile. */
export function selectTabRecord(global: GlobalState): TabState;
export function selectTabRecord(global: GlobalState, tabId: number | undefined): TabState | undefined;
export function selectTabRecord(global: GlobalState, tabId = readCurrentTabId()): TabState | undefined {
  return global.byTabId[tabId];
}
