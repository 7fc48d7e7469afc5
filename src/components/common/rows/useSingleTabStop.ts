import { isInputMethodKey, type Ref, usePersistentRef, useStableCallback } from '../../../framework';
import { isTabKeyDown } from '../../ui/helpers/tabKey';
import { noteSingleStop } from '../../ui/helpers/tabStops';
import { letTabPass } from '../../ui/menus/menuFocus';
import { CONTROL_SELECTOR, findNextControl } from '../symbols/picker/useArrowGrid';
import { focusNeighbourRow, ROW_SELECTOR } from './focusNeighbourRow';

/**
 * Lets the Tab key stop at a long list once: at the row that had the focus last, or else at the one that is open, or the
 * first in view. From there the arrow keys lead on. Where pictures, files or links are listed, they lead to all that can be
 * pressed.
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
    // Dialogs move the focus by themselves.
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

  // The list may scroll with what stands around it.
  const top = Math.max(list.getBoundingClientRect().top, 0);
  const stops = Array.from(list.querySelectorAll<HTMLElement>(selector));
  return (
    stops.find((stop) => stop.matches('[aria-current]')) ??
    stops.find((stop) => stop.getBoundingClientRect().top >= top)
  );
}

function focusNeighbourControl(event: KeyboardEvent, list: HTMLElement) {
  const target = event.target as HTMLElement;
  // The place in a sound has a use for the arrow keys itself.
  if (!event.key.startsWith('Arrow') || isInputMethodKey(event) || !target.matches(CONTROL_SELECTOR)) return;
  event.preventDefault();
  findNextControl(list, target, event.key)?.focus();
}
