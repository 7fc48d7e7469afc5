export const ROW_SELECTOR = '.ListItem-button';
const STEPS: Partial<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

/** Lets the arrow keys move the focus from one row of a list to the next. */
export function focusNeighbourRow(event: KeyboardEvent, list: HTMLElement) {
  const step = STEPS[event.key];
  if (!step || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;

  const rows = Array.from(list.querySelectorAll<HTMLElement>(ROW_SELECTOR));
  const index = rows.indexOf(document.activeElement as HTMLElement);
  if (index < 0) return;
  event.preventDefault();
  rows[index + step]?.focus();
}
