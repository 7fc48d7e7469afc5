/*
 * Builds the starting state in two steps: `initShared` makes what all tabs have in common, and
 * `init` then adds the entry of one tab to `byTabId`.
 */
import { MULTITAB_AVAILABLE } from '../../framework';
import { deepClone } from '../../shared/collections';
import { addActionHandler } from '..';
import { loadCachedGlobal } from '../cache';
import { readCurrentTabId } from '../currentTabId';
import { DEFAULT_GLOBAL_STATE, DEFAULT_TAB_STATE } from '../initialState';
import { patch } from '../reducers/patch';
import type { TabState } from '../types';

export interface StartUpActions {
  /** Makes the state that all tabs share, unless another tab has brought it. */
  initShared: { force?: boolean } | undefined;
  /** Makes the state of one tab. */
  init: { tabId?: number; isMasterTab?: boolean } | undefined;
}

addActionHandler('initShared', (global, _actions, payload) => {
  const { force } = payload ?? {};
  // An entry in `byTabId` shows that a shared state is already there.
  if (!force && Object.keys(global.byTabId).length) return undefined;

  // Cloned, so that later work on the state cannot reach the default object.
  const initial = deepClone(DEFAULT_GLOBAL_STATE);
  const shared = loadCachedGlobal(initial) ?? initial;
  // A forced start renews the shared part but keeps the tabs that are open.
  return force ? { ...shared, byTabId: global.byTabId } : shared;
});

addActionHandler('init', (global, actions, payload) => {
  const { tabId = readCurrentTabId(), isMasterTab } = payload ?? {};
  const tab: TabState = {
    ...deepClone(DEFAULT_TAB_STATE),
    id: tabId,
    isMasterTab: isMasterTab || !MULTITAB_AVAILABLE,
  };
  // Without multiple tabs, this tab starts the API itself.
  if (!MULTITAB_AVAILABLE) actions.initApi();
  return patch(global, { byTabId: { ...global.byTabId, [tabId]: tab } });
});
