import { type Ref, usePersistentRef, useStableCallback } from '../../../framework';
import { isTabKeyDown } from '../../ui/focus/keyboardUse';
import { letTabPass } from '../../ui/focus/menuFocus';
import { noteSingleStop } from '../../ui/focus/tabStops';
import { CONTROL_SELECTOR, findNextControl } from '../symbols/picker/useArrowGrid';
import { focusNeighbourRow, ROW_SELECTOR } from './focusNeighbourRow';

/**
 * Makes a long list a single stop of the Tab key. The focus goes to the row that had it last, or else to the open one,
 * or to the first visible one. Arrow keys move it from row to row. With `hasRows` set to false, they move it between
 * all controls, for example in lists of media.
 */
export function useSingleTabStop(listRef: Ref<HTMLElement | undefined>, hasRows = true) {
  const lastStopRef = usePersistentRef<HTMLElement>();

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const list = listRef.current!;
    if (event.key === 'Tab') letTabPass(list);
    else if (hasRows) focusNeighbourRow(event, list);
    else focusNeighbourControl(event, list);
  });

  const handleFocus = useStableCallback(({ target, relatedTarget }: FocusEvent) => {
    const list = listRef.current!;
    // Registers the list, so that open dialogs, which move the focus themselves, also treat it as a single stop.
    noteSingleStop(list);
    const isEntering = isTabKeyDown() && !list.contains(relatedTarget as Node | null);
    const selector = hasRows ? ROW_SELECTOR : CONTROL_SELECTOR;
    const stop = (isEntering && findEntryStop(list, selector, lastStopRef.current)) || (target as HTMLElement);
    lastStopRef.current = stop;
    if (stop !== target) stop.focus();
  });

  return { handleKeyDown, handleFocus };
}

function findEntryStop(list: HTMLElement, selector: string, lastStop: HTMLElement | undefined) {
  if (lastStop && list.contains(lastStop)) return lastStop;

  // The list may be part of a larger scrolled area, so its top can be outside of the window.
  const top = Math.max(list.getBoundingClientRect().top, 0);
  const stops = Array.from(list.querySelectorAll<HTMLElement>(selector));
  return (
    stops.find((stop) => stop.matches('[aria-current]')) ??
    stops.find((stop) => stop.getBoundingClientRect().top >= top)
  );
}

function focusNeighbourControl(event: KeyboardEvent, list: HTMLElement) {
  const target = event.target as HTMLElement;
  // The slider of a sound needs the arrow keys itself.
  if (!event.key.startsWith('Arrow') || !target.matches(CONTROL_SELECTOR)) return;
  event.preventDefault();
  findNextControl(list, target, event.key)?.focus();
}
