import { type Ref, usePersistentRef, useStableCallback } from '../../../framework';
import { isTabKeyDown } from '../../ui/helpers/tabKey';
import { letTabPass } from '../../ui/menus/menuFocus';
import { focusNeighbourRow, ROW_SELECTOR } from './focusNeighbourRow';

/**
 * Lets the Tab key stop at a long list once: at the row that had the focus last, or else at the one that is open, or the
 * first in view. From there the arrow keys lead on.
 */
export function useSingleTabStop(listRef: Ref<HTMLElement | undefined>) {
  const lastRowRef = usePersistentRef<HTMLElement>();

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (event.key === 'Tab') letTabPass(listRef.current!);
    else focusNeighbourRow(event, listRef.current!);
  });

  const handleFocus = useStableCallback(({ target, relatedTarget }: FocusEvent) => {
    const list = listRef.current!;
    const isEntering = isTabKeyDown() && !list.contains(relatedTarget as Node | null);
    const row = (isEntering && findEntryRow(list, lastRowRef.current)) || (target as HTMLElement);
    lastRowRef.current = row;
    if (row !== target) row.focus();
  });

  return { handleKeyDown, handleFocus };
}

function findEntryRow(list: HTMLElement, lastRow: HTMLElement | undefined) {
  if (lastRow && list.contains(lastRow)) return lastRow;

  const { top } = list.getBoundingClientRect();
  const rows = Array.from(list.querySelectorAll<HTMLElement>(ROW_SELECTOR));
  return (
    rows.find((row) => row.matches('[aria-current]')) ?? rows.find((row) => row.getBoundingClientRect().top >= top)
  );
}
