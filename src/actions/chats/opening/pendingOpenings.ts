import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import type { GlobalState } from '../../../global/types';
import { makeLatestRequests } from '../../../shared/requests';
import { beginWaiting } from '../../ui/beginWaiting';

/** The newest opening of each tab that is waiting for the server. Opening something else removes it. */
const openings = makeLatestRequests<number>();

addActionHandler('reset', () => openings.endAll());

/**
 * Returns a function that tells whether the opening is still
 * wanted. If it isn't, the opening has to stop without any change.
 */
export const beginOpening = openings.begin;

/** Like `beginOpening`, for chats that have to be looked up first. Also ends the loading state of a thread. */
export function beginLookup(tabId: number) {
  setGlobal(clearLoadingThread(getGlobal(), tabId));
  return beginOpening(tabId);
}

/** Like `beginLookup`, while the chat of before stays open. The user may be writing there when the answer comes. */
export function beginHiddenLookup(tabId: number) {
  return beginWaiting(tabId, beginLookup(tabId));
}

/** Cancels waiting openings, so that they can't replace what the user has opened since. */
export function overtakeOpenings(global: GlobalState, tabId: number): GlobalState {
  openings.end(tabId);
  return clearLoadingThread(global, tabId);
}

function clearLoadingThread(global: GlobalState, tabId: number): GlobalState {
  return writeTabState(global, { loadingThread: undefined }, tabId);
}
