import { getDomPhase, mutateDuringMeasure, queueMeasureTask, type Ref, useStableCallback } from '../../../../framework';

export const CONTROL_SELECTOR = 'button, [role="button"], [href]';
/** The up and down keys skip the controls beside titles, since users want to get to the next row of items. */
const TITLE_SELECTOR = '.picker-section-title';

/**
 * Makes all controls inside an element a single stop of the Tab key. The controls need `tabIndex={-1}`. The arrow keys
 * move the focus to the nearest control in their direction. Returns the props for the element.
 */
export function useArrowGrid(ref: Ref<HTMLElement | undefined>) {
  const handleFocus = useStableCallback((event: FocusEvent) => {
    const grid = ref.current!;
    const target = event.target as HTMLElement;
    setTabIndex(grid, -1);
    if (target !== grid) setTabIndex(target, 0);
    else focusFirstInSight(grid);
  });

  const handleBlur = useStableCallback((event: FocusEvent) => {
    const grid = ref.current;
    // The grid has been removed together with the focused control.
    if (!grid) return;

    const target = event.target as HTMLElement;
    if (target !== grid) setTabIndex(target, -1);
    if (!grid.contains(event.relatedTarget as Node | null)) setTabIndex(grid, 0);
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const current = document.activeElement as HTMLElement;
    if (!event.key.startsWith('Arrow') || !ref.current!.contains(current)) return;

    event.preventDefault();
    event.stopPropagation();
    const next =
      current === ref.current ? findFirstInSight(current) : findNextControl(ref.current!, current, event.key);
    next?.focus();
  });

  return { tabIndex: 0, onFocus: handleFocus, onBlur: handleBlur, onKeyDown: handleKeyDown };
}

/** Changes `tabIndex` at once, since the next key may be pressed before the next frame. */
function setTabIndex(element: HTMLElement, tabIndex: number) {
  const write = () => {
    element.tabIndex = tabIndex;
  };
  if (getDomPhase() === 'measure') mutateDuringMeasure(write, element);
  else write();
}

function findControls(grid: HTMLElement) {
  return Array.from(grid.querySelectorAll<HTMLElement>(CONTROL_SELECTOR));
}

function findItems(grid: HTMLElement) {
  return findControls(grid).filter((control) => !control.closest(TITLE_SELECTOR));
}

/** If the items are still loading, the first one takes the focus when it appears. */
function focusFirstInSight(grid: HTMLElement) {
  if (grid !== document.activeElement) return;

  const first = findFirstInSight(grid);
  if (first) {
    first.focus({ preventScroll: true });
    return;
  }
  new MutationObserver((_, observer) => {
    observer.disconnect();
    queueMeasureTask(() => focusFirstInSight(grid));
  }).observe(grid, { childList: true, subtree: true });
}

function findFirstInSight(grid: HTMLElement) {
  const { left, top } = grid.getBoundingClientRect();
  return findItems(grid).find((control) => {
    const place = control.getBoundingClientRect();
    return place.left >= left && place.top >= top && place.width > 0;
  });
}

/** Returns the control that is next in the direction of the arrow key. */
export function findNextControl(grid: HTMLElement, current: HTMLElement, key: string) {
  if (key === 'ArrowLeft' || key === 'ArrowRight') {
    const isForwards = (key === 'ArrowRight') === (getComputedStyle(grid).direction === 'ltr');
    const controls = findControls(grid);
    return controls[controls.indexOf(current) + (isForwards ? 1 : -1)];
  }

  const start = current.getBoundingClientRect();
  const sign = key === 'ArrowDown' ? 1 : -1;
  let next: HTMLElement | undefined;
  let leastRows = Infinity;
  let leastAside = Infinity;
  for (const control of findItems(grid)) {
    const place = control.getBoundingClientRect();
    const rows = (place.top - start.top) * sign;
    const aside = Math.abs(place.left - start.left);
    if (rows < start.height / 2 || rows > leastRows || (rows === leastRows && aside >= leastAside)) continue;
    next = control;
    leastRows = rows;
    leastAside = aside;
  }
  return next;
}
