import { queueMeasureTask } from '../../../framework';
import { clampValue } from '../../../shared/numbers';

export const ROW_SELECTOR = '.ListItem-button';
const DIRECTIONS: Partial<Record<string, -1 | 1>> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -1,
  PageDown: 1,
  Home: -1,
  End: 1,
};

/** Lets the keys that would scroll a list move the focus from row to row, a page further, or to one end. */
export function focusNeighbourRow(event: KeyboardEvent, list: HTMLElement) {
  const { key, altKey, ctrlKey, metaKey, shiftKey } = event;
  const direction = DIRECTIONS[key];
  if (!direction || altKey || ctrlKey || metaKey || shiftKey) return;

  const rows = findRows(list);
  const index = rows.indexOf(document.activeElement as HTMLElement);
  if (index < 0) return;
  event.preventDefault();
  if (key === 'Home' || key === 'End') {
    focusEndRow(list, direction);
    return;
  }
  const count = key.startsWith('Page') ? countRowsInView(list, rows[index]) : 1;
  rows[clampValue(index + direction * count, 0, rows.length - 1)].focus();
}

/**
 * Of a long list only the rows in sight are there. Those at its end come after the browser has reported the scrolling,
 * which it does in its next frame.
 */
function focusEndRow(list: HTMLElement, direction: -1 | 1) {
  list.scrollTo({ top: direction > 0 ? list.scrollHeight : 0, behavior: 'instant' });
  requestAnimationFrame(() =>
    queueMeasureTask(() =>
      queueMeasureTask(() =>
        findRows(list)
          .at(direction > 0 ? -1 : 0)
          ?.focus(),
      ),
    ),
  );
}

function findRows(list: HTMLElement) {
  return Array.from(list.querySelectorAll<HTMLElement>(ROW_SELECTOR));
}

function countRowsInView(list: HTMLElement, row: HTMLElement) {
  // Some lists scroll with what stands around them.
  const height = Math.min(list.clientHeight, window.innerHeight);
  return Math.max(Math.floor(height / row.offsetHeight) - 1, 1);
}
