// The fraction's digits, without "0.": different for each page load, and a number.
const currentTabId = Number(String(Math.random()).slice(2));

/** Names this browser tab or window among all that show the app. */
export function readCurrentTabId() {
  return currentTabId;
}
