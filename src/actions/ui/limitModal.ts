/*
 * Opens and closes the dialog about a reached limit by setting or clearing `limitReachedModal` in
 * the tab's state. Opening it again replaces the limit, so there is at most one such dialog per
 * tab.
 */
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import type { LimitName } from '../../shared/constants';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Tells the user about a limit, and about the higher one of premium. */
    openLimitReachedModal: { limit: LimitName; tabId?: number };
    closeLimitReachedModal: { tabId?: number } | undefined;
  }
}

addActionHandler('openLimitReachedModal', (global, _actions, { limit, tabId }) =>
  writeTabState(global, { limitReachedModal: { limit } }, tabId),
);

addActionHandler('closeLimitReachedModal', (global, _actions, payload) =>
  writeTabState(global, { limitReachedModal: undefined }, payload?.tabId),
);
