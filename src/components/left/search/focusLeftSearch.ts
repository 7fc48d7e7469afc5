/**
 * Moves the keyboard focus to the search field, if it exists.
 */
export const LEFT_SEARCH_INPUT_ID = 'parlevox-search-input';

export function focusLeftSearch() {
  document.getElementById(LEFT_SEARCH_INPUT_ID)?.focus();
}
