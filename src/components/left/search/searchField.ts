import { mutateDuringMeasure } from '../../../framework';

export const LEFT_SEARCH_INPUT_ID = 'parlevox-search-input';

/**
 * Focuses the field at once. If the next letter came before the search has opened, it would start a message instead.
 */
export function focusLeftSearch() {
  const field = findField();
  // An open forum panel hides the field until the next frame, and a hidden field can't have the focus.
  const column = field?.closest('.forum-panel-open');
  if (column) mutateDuringMeasure(() => column.classList.remove('forum-panel-open'), column);
  field?.focus();
}

/**
 * Empties the field for a search with another filter. The user
 * may type the next letters before the field is rendered again.
 */
export function restartLeftSearch() {
  const field = findField();
  if (!field) return;
  field.value = '';
  field.focus();
}

/**
 * Leaves and empties the field before the column is rendered again, because the next keys may
 * come earlier. In the field, shortcuts don't work, and letters would be added to the old query.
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
