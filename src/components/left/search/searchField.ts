export const LEFT_SEARCH_INPUT_ID = 'parlevox-search-input';

export function focusLeftSearch() {
  findField()?.focus();
}

/**
 * Before the column is drawn anew: the next keys may come earlier. A shortcut does nothing inside a field, and letters
 * would follow the old words.
 */
export function leaveLeftSearch() {
  const field = findField();
  if (!field) return;
  field.blur();
  field.value = '';
}

function findField() {
  return document.getElementById(LEFT_SEARCH_INPUT_ID) as HTMLInputElement | null;
}
