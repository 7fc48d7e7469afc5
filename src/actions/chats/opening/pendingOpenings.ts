import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import type { GlobalState } from '../../../global/types';

/** The newest opening of each tab that has to wait for the server, unless the user went elsewhere since. */
const latestByTabId = new Map<number, symbol>();

addActionHandler('reset', () => latestByTabId.clear());

/** The given function says whether the opening is still wanted. One that was overtaken has to end without a trace. */
export function beginOpening(tabId: number) {
  const opening = Symbol();
  latestByTabId.set(tabId, opening);
  return () => latestByTabId.get(tabId) === opening;
}

/** The same for a chat that has to be found first: no thread is being loaded any more. */
export function beginLookup(tabId: number) {
  setGlobal(clearLoadingThread(getGlobal(), tabId));
  return beginOpening(tabId);
}

/** The user sees what they chose last: nothing that is still looked up may take its place. */
export function overtakeOpenings(global: GlobalState, tabId: number): GlobalState {
  latestByTabId.delete(tabId);
  return clearLoadingThread(global, tabId);
}

function clearLoadingThread(global: GlobalState, tabId: number): GlobalState {
  return writeTabState(global, { loadingThread: undefined }, tabId);
}
