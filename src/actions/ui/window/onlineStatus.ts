import { callApi } from '../../../app/callApi';
import { getKnownTabTokens } from '../../../app/tabs';
import { addActionHandler, addGlobalListener, getActions, getGlobal } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { repeatInMasterTab } from '../../repeatInMasterTab';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Tells the server whether the user is looking at any of the tabs. */
    updateIsOnline: undefined;
  }
}

/** When the user changes to another tab, no tab has the focus for a moment. */
const SETTLE_MS = 100;
/** Servers show a user as offline who hasn't reported for some minutes. */
const RENEWAL_MS = 60_000;

let settleTimer: ReturnType<typeof setTimeout> | undefined;
let blurredCount = 0;

// Only the master tab informs the server.
addGlobalListener((global) => {
  const newCount = countBlurredTabs(global);
  if (newCount === blurredCount) return;
  blurredCount = newCount;

  const tab = selectTabRecord(global, readCurrentTabId());
  if (!tab?.isMasterTab) return;
  clearTimeout(settleTimer);
  settleTimer = setTimeout(() => getActions().updateIsOnline(), SETTLE_MS);
});

repeatInMasterTab(() => {
  if (isAnyTabFocused(getGlobal())) getActions().updateIsOnline();
}, RENEWAL_MS);

function isAnyTabFocused(global: GlobalState) {
  return countBlurredTabs(global) !== getKnownTabTokens().length;
}

function countBlurredTabs({ byTabId }: GlobalState) {
  return Object.values(byTabId).filter(({ isBlurred }) => isBlurred).length;
}

addActionHandler('updateIsOnline', (global) => {
  if (global.connectionState !== 'connectionStateReady') return;
  void callApi('updateIsOnline', isAnyTabFocused(global));
});
