import { callApi } from '../../../app/callApi';
import { getKnownTabTokens } from '../../../app/tabs';
import { addActionHandler, addGlobalListener, getActions, getGlobal } from '../..';
import { readCurrentTabId } from '../../currentTabId';
import { selectTabRecord } from '../../selectors';
import type { GlobalState } from '../../types';

export interface OnlineStatusActions {
  updateIsOnline: boolean;
}

/** From one tab to another there is a moment without focus. */
const SETTLE_MS = 100;

let settleTimer: ReturnType<typeof setTimeout> | undefined;
let blurredCount = 0;

// The account is online while the user looks at any of the tabs. The master tells so for all.
addGlobalListener((global) => {
  const newCount = countBlurredTabs(global);
  if (newCount === blurredCount) return;
  blurredCount = newCount;

  const tab = selectTabRecord(global, readCurrentTabId());
  if (!tab?.isMasterTab) return;
  clearTimeout(settleTimer);
  settleTimer = setTimeout(() => {
    getActions().updateIsOnline(countBlurredTabs(getGlobal()) !== getKnownTabTokens().length);
  }, SETTLE_MS);
});

function countBlurredTabs({ byTabId }: GlobalState) {
  return Object.values(byTabId).filter(({ isBlurred }) => isBlurred).length;
}

addActionHandler('updateIsOnline', ({ connectionState }, _actions, isOnline) => {
  if (connectionState === 'connectionStateReady') void callApi('updateIsOnline', isOnline);
});
