import { type ElementEvent, TEXT_FIELD_SELECTOR } from '../../../framework';

/** Letters that are typed in here don't go to the composer. */
export const SEARCHED_SELECTOR = '[data-searched]';

/**
 * The props for an element that contains a list and its search field. Letters that
 * are typed in the list go on with the search, for example after the user has chosen a person there.
 */
export const SEARCH_TYPING = { 'data-searched': true, onKeyDown: handleKeyDown };

function handleKeyDown(event: ElementEvent<HTMLElement, KeyboardEvent>) {
  const { key, target, currentTarget, ctrlKey, metaKey, altKey } = event;
  if (!/^\S$/u.test(key) || ctrlKey || metaKey || altKey || (target as Element).matches(TEXT_FIELD_SELECTOR)) return;
  // The focus has to change at once, since the letter goes to the element that has it after this event.
  currentTarget.querySelector<HTMLElement>('input[type="text"]')?.focus();
}
