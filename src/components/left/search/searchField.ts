import { mutateDuringMeasure } from '../../../framework';

export const LEFT_SEARCH_INPUT_ID = 'parlevox-search-input';

/** At once: the next letter may come before the search has opened, and would begin a message. */
export function focusLeftSearch() {
  const field = findField();
  // The topics of a forum hide the field, and go only with the next frame.
  const column = field?.closest('.forum-panel-open');
  if (column) mutateDuringMeasure(() => column.classList.remove('forum-panel-open'), column);
  field?.focus();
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
