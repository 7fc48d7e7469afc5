/*
 * Keeps a remembered index, shared by an effect and the returned key handler, where -1 means that
 * no item has been reached. Activation resets the index and, unless `noFocus` is set, focuses the
 * container so that it receives the keys. The handler then moves the focus and the index together,
 * and Enter reports the index.
 */
import { mutateDuringMeasure } from '../../domPhases';
import { type Ref, useDeferredEffect, usePersistentRef } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

/** Moves the focus over the items of a list with the arrow keys. Returns the handler for the list's keydown event. */
export function useArrowKeyFocus(
  containerRef: Ref<HTMLElement | undefined>,
  isActive: boolean,
  onSelect?: (index: number) => void,
  itemSelector?: string,
  noFocus = false,
) {
  const indexRef = usePersistentRef(-1);

  useDeferredEffect(() => {
    const container = containerRef.current;
    if (!isActive || !container) return;

    indexRef.current = -1;
    if (noFocus) return;
    // A plain element can't take the focus without a `tabIndex`, so this must come before
    // `focus()`.
    mutateDuringMeasure(() => {
      container.tabIndex = -1;
    }, container);
    container.focus();
  }, [isActive, noFocus]);

  return useStableCallback((event: KeyboardEvent) => {
    if (event.key === 'Enter') {
      // This passes -1 when Enter comes before any arrow key.
      onSelect?.(indexRef.current);
      return;
    }

    const container = containerRef.current;
    if (!container || (event.key !== 'ArrowUp' && event.key !== 'ArrowDown')) return;

    const items = Array.from(itemSelector ? container.querySelectorAll(itemSelector) : container.children);
    const focusedIndex = items.indexOf(document.activeElement as Element);
    // The real focus wins, for example after a click on another item.
    const startIndex = focusedIndex === -1 ? indexRef.current : focusedIndex;

    // The ends don't wrap around. From -1, ArrowDown leads to item 0, while ArrowUp finds no item
    // unless the list has exactly one.
    let index = startIndex;
    if (event.key === 'ArrowUp' && startIndex > 0) index--;
    else if (event.key === 'ArrowDown' && startIndex < items.length - 1) index++;
    else if (items.length === 1) index = 0;

    const item = items[index] as HTMLElement | undefined;
    if (!item) return;
    indexRef.current = index;
    // By default these keys scroll the page or move a slider.
    event.preventDefault();
    item.focus();
  });
}
