const YEAR_2100 = Date.UTC(2100);
/** A number has room for as many beside the time. */
const IDS_PER_MS = 3500;

/**
 * Of two windows that both take the lead the one with the larger number keeps it. It is the older one: a window that got no
 * answer from busy others while it opened knows less than they do, and shows a locked screen.
 */
const currentTabId = Math.floor((YEAR_2100 - Date.now() + Math.random()) * IDS_PER_MS);

/** Names this browser tab or window among all that show the app. */
export function readCurrentTabId() {
  return currentTabId;
}
