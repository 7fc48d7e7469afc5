import { queueMeasureTask } from '../../../framework';

export const ROW_SELECTOR = '.ListItem-button';
const STEPS: Partial<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };
const END_INDEXES: Partial<Record<string, number>> = { Home: 0, End: -1 };

/** Lets the arrow keys move the focus from one row of a list to the next, and Home and End to the first and last one. */
export function focusNeighbourRow(event: KeyboardEvent, list: HTMLElement) {
  const step = STEPS[event.key];
  const endIndex = END_INDEXES[event.key];
  if ((!step && endIndex === undefined) || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;

  const rows = findRows(list);
  const index = rows.indexOf(document.activeElement as HTMLElement);
  if (index < 0) return;
  event.preventDefault();
  if (step) {
    rows[index + step]?.focus();
    return;
  }

  // Only the rows near the view are rendered. Those at the end appear in the frame after the scroll.
  list.scrollTo({ top: endIndex ? list.scrollHeight : 0, behavior: 'instant' });
  queueMeasureTask(() => queueMeasureTask(() => findRows(list).at(endIndex!)?.focus()));
}

function findRows(list: HTMLElement) {
  return Array.from(list.querySelectorAll<HTMLElement>(ROW_SELECTOR));
}
