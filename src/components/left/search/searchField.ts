export const LEFT_SEARCH_INPUT_ID = 'parlevox-search-input';

export function focusLeftSearch() {
  findField()?.focus();
}

/** With other conditions, without the old words: the next letters may come before the field is drawn empty. */
export function restartLeftSearch() {
  const field = findField();
  if (!field) return;
  field.value = '';
  field.focus();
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
