/*
 * Connects the focused input to the suggestion list through ARIA attributes, and passes a summary
 * with the count and the hint to `useSpokenResults`. The attributes are set again when the list
 * opens, its count changes or the selection moves.
 */
import { queueMutateTask, type Ref, useDeferredEffect, useTranslateFunction } from '../../../framework';
import { makeUniqueId } from '../../../shared/uniqueId';
import { useSpokenResults } from '../../ui/helpers/useSpokenResults';

type Options = {
  isOpen: boolean;
  count: number;
  /** Says which key chooses an item, and what happens then. */
  hint: string;
  listRef: Ref<HTMLElement | undefined>;
  selectedIndex: number;
};

/** Makes screen readers say what is suggested, and which item is selected while the caret stays in the input. */
export function useSpokenSuggestions({ isOpen, count, hint, listRef, selectedIndex }: Options) {
  const translate = useTranslateFunction();
  useSpokenResults(isOpen && count ? `${translate('Suggestions', count)}. ${hint}` : undefined);

  useDeferredEffect(() => {
    // The element is remembered here, so that the cleanup clears the same input even if the focus
    // has moved since.
    const input = document.activeElement as HTMLElement | null;
    if (!isOpen || !input?.isContentEditable) return undefined;

    queueMutateTask(() => {
      const list = listRef.current;
      if (!list) return;
      refer(input, 'aria-controls', list.closest('[role="listbox"]') ?? list);
      // If no item is selected, the query returns null and `refer` removes the attribute.
      refer(input, 'aria-activedescendant', list.querySelector('[aria-selected="true"]'));
    });
    return () =>
      queueMutateTask(() => {
        refer(input, 'aria-controls');
        refer(input, 'aria-activedescendant');
      });
  }, [isOpen, count, selectedIndex]);
}

function refer(input: HTMLElement, attribute: string, target?: Element | null) {
  if (target) {
    // An existing id is kept, because other attributes may already refer to it.
    target.id ||= makeUniqueId();
    input.setAttribute(attribute, target.id);
  } else {
    input.removeAttribute(attribute);
  }
}
