export const ROW_SELECTOR = '.ListItem-button';
const STEPS: Partial<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

/** Moves the focus from one row of a list to the next. Says whether the key was meant for that. */
export function focusNeighbourRow({ key, altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent, list: HTMLElement) {
  const step = STEPS[key];
  if (!step || altKey || ctrlKey || metaKey || shiftKey) return false;

  const rows = Array.from(list.querySelectorAll<HTMLElement>(ROW_SELECTOR));
  const index = rows.indexOf(document.activeElement as HTMLElement);
  if (index < 0) return false;
  rows[index + step]?.focus();
  return true;
}
