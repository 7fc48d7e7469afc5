import { TEXT_FIELD_SELECTOR, useStableCallback } from '../../../framework';

/** Matches what surrounds a search field and its results. Letters that are typed there don't go to the composer. */
export const SEARCHED_SELECTOR = '[data-searched]';

/**
 * Letters that are typed in a list go on with the search in the field above it. Returns the props for the element
 * around the list.
 */
export function useSearchTyping(focusField: () => void) {
  // The focus has to change at once, since the letter goes to the element that has it after this event.
  const handleKeyDown = useStableCallback(({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
    const isLetter = /^\S$/u.test(key) && !ctrlKey && !metaKey && !altKey;
    if (isLetter && !(target as Element).matches(TEXT_FIELD_SELECTOR)) focusField();
  });

  return { 'data-searched': true, onKeyDown: handleKeyDown };
}
