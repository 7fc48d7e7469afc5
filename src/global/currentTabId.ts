const YEAR_2100 = Date.UTC(2100);
/** The number of different ids per millisecond. With more, the ids would not fit into a safe integer. */
const IDS_PER_MS = 3500;

/**
 * Ids get smaller over time. If two windows both act as the master, the one with the larger
 * id, which is the older one, keeps the role. The newer one may have got no answer from the
 * busy older one: then it lacks the state of the account, and shows a locked screen.
 */
const currentTabId = Math.floor((YEAR_2100 - Date.now() + Math.random()) * IDS_PER_MS);

/** Returns the id of this browser tab or window, which is unique among those that show the app. */
export function readCurrentTabId() {
  return currentTabId;
}
