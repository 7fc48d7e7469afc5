// Remembers which elements had the focus. When a focused control is removed, browsers move the focus to the
// page itself, and keyboard users would have to start from the top. This module moves it to a place nearby.
import {
  getDomPhase,
  HAS_COARSE_POINTER,
  measureDuringMutate,
  queueMeasureTask,
  queueMutateTask,
} from '../../../framework';
import { isTabKeyDown } from './keyboardUse';
import { findTabStops } from './tabStops';

/** Elements that contain controls. They receive the focus after their focused control was removed. */
const HOLDER_SELECTOR = '[role="article"], [role="dialog"], [role="group"]';
const FIELD_SELECTOR = 'input, textarea';
/** Only what the user can write in, so no checkboxes or sliders. */
const TEXT_SELECTOR = ':read-write';
const HEADING_SELECTOR = 'h1, h2, h3, [role="heading"]';

/** Elements that have had the focus. The latest one is at the end. */
const places = new Set<HTMLElement>();
let control: HTMLElement | undefined;
let parents: HTMLElement[] = [];
let lastInput: 'key' | 'pointer' | undefined;
let isLost = false;
/** If the whole row of a list was removed with the control, this is the row next to it. */
let neighbour: HTMLElement | undefined;

const removals = new MutationObserver(handleRemovals);

document.addEventListener('focusin', ({ target }) => noteFocus(target as HTMLElement), true);
document.addEventListener(
  'focusout',
  ({ relatedTarget }) => {
    if (!relatedTarget && !isTabKeyDown()) handleLoss();
  },
  true,
);
window.addEventListener(
  'keydown',
  ({ key, target }) => {
    // On a touch screen, text is usually typed there. Only a real keyboard has these two keys.
    const isReal = !HAS_COARSE_POINTER || key === 'Tab' || key === 'Escape';
    if (isReal || !(target as HTMLElement).matches(TEXT_SELECTOR)) lastInput = 'key';
  },
  true,
);
window.addEventListener(
  'pointerdown',
  () => {
    lastInput = 'pointer';
  },
  true,
);

/** Finds the element that had the focus last, among those for which `isMeant` returns true. */
export function findLastPlace(isMeant: (place: HTMLElement) => boolean = () => true) {
  // Elements in menus are skipped, because menus close when one of their items is chosen.
  return Array.from(places).findLast((place) => place.isConnected && !place.closest('.Menu') && isMeant(place));
}

/**
 * Gives the focus to an element that only contains controls. Its heading becomes its name, since
 * screen readers would otherwise read all of its text. Must be called in the mutate phase.
 */
export function focusHolder(holder: HTMLElement) {
  const name = holder.querySelector(HEADING_SELECTOR)?.textContent;
  // A `<div>` without a role can't have a name, so it becomes a group.
  const role = holder.localName === 'div' ? 'group' : undefined;
  const lent = Object.entries({ tabindex: '-1', role, 'aria-label': name }).filter(
    ([attribute, value]) => value && !holder.hasAttribute(attribute),
  );
  const takeBack = () => {
    for (const [attribute] of lent) holder.removeAttribute(attribute);
  };
  // The attributes are removed when the element loses the focus. Otherwise every click inside it
  // would give it the focus. When the user changes to another window, it stays the active element.
  const handleBlur = () => {
    if (holder === document.activeElement) return;
    holder.removeEventListener('blur', handleBlur);
    queueMutateTask(takeBack);
  };

  for (const [attribute, value] of lent) holder.setAttribute(attribute, value!);
  const hasFocus = giveFocus(holder);
  if (hasFocus) holder.addEventListener('blur', handleBlur);
  else takeBack();
  return hasFocus;
}

/** Returns whether the element could take the focus. */
export function giveFocus(element: HTMLElement) {
  // On a touch screen, a text field would open the on-screen keyboard. After a touch, other controls would only seem to
  // be marked.
  if (HAS_COARSE_POINTER && (lastInput === 'pointer' || element.matches(TEXT_SELECTOR))) return false;

  const focus = () => element.focus({ preventScroll: true });
  if (getDomPhase() === 'mutate') measureDuringMutate(focus);
  else focus();
  return element === document.activeElement;
}

function noteFocus(target: HTMLElement) {
  for (const place of places) if (place === target || !place.isConnected) places.delete(place);
  places.add(target);
  control = target;
  neighbour = undefined;

  removals.disconnect();
  parents = [];
  for (let parent = target.parentElement; parent; parent = parent.parentElement) {
    parents.push(parent);
    removals.observe(parent, { childList: true });
  }
}

function handleRemovals(records: MutationRecord[]) {
  for (const { removedNodes, previousSibling, nextSibling } of records) {
    const removed = Array.from(removedNodes).find((node) => node.contains(control!));
    if (!removed) continue;

    // When a list sorts its rows, it removes them from the page for a moment. The focus then returns to the same row.
    if (control!.isConnected) {
      if (document.activeElement === document.body) giveFocus(control!);
      return;
    }
    neighbour = [nextSibling, previousSibling].find((node) => isAlike(node, removed)) as HTMLElement | undefined;
    handleLoss();
  }
}

/** Dialogs, menus and fields move the focus themselves, within two frames. */
function handleLoss() {
  if (isLost || lastInput !== 'key') return;
  isLost = true;
  queueMeasureTask(() =>
    queueMeasureTask(() => {
      isLost = false;
      if (document.activeElement !== document.body) return;
      // If the neighbour is a message, it takes the focus itself. In other rows, the first control does.
      const rowControl = neighbour && !isHolder(neighbour) ? findTabStops(neighbour)[0] : undefined;
      queueMutateTask(() => focusNearest(rowControl));
    }),
  );
}

/**
 * Moves the focus to the list row, the message or the dialog around
 * the lost control, or else to the element that had it before.
 */
function focusNearest(rowControl: HTMLElement | undefined) {
  if (rowControl && giveFocus(rowControl)) return;
  const holders = neighbour ? [neighbour, ...parents] : parents;
  if (holders.some((holder) => isHolder(holder) && focusHolder(holder))) return;
  // Fields are skipped, because the search that the user typed there
  // is over. Some of the other elements can't take the focus any more.
  const lost = control;
  if (findLastPlace((place) => place !== lost && !place.matches(FIELD_SELECTOR) && giveFocus(place))) return;
  // None of the earlier elements is left, for example after signing in.
  const page = document.querySelector('main');
  if (page) focusHolder(page);
}

const isHolder = (element: HTMLElement) => element.isConnected && element.matches(HOLDER_SELECTOR);

const isAlike = (node: Node | null, other: Node) =>
  node instanceof HTMLElement && other instanceof HTMLElement && node.classList[0] === other.classList[0];
