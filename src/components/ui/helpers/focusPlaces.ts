// Follows the focus. When the control that has it goes, the browser would leave it to the whole page, and whoever uses the
// keyboard would begin anew.
import {
  getDomPhase,
  HAS_COARSE_POINTER,
  measureDuringMutate,
  queueMeasureTask,
  queueMutateTask,
} from '../../../framework';
import { isTabKeyDown } from './tabKey';
import { findTabStops } from './tabStops';

/** They hold controls, and stand for them once these have gone. */
const HOLDER_SELECTOR = '[role="article"], [role="dialog"], [role="group"]';
const FIELD_SELECTOR = 'input, textarea';
const HEADING_SELECTOR = 'h1, h2, h3, [role="heading"]';

/** Where the focus has been, the latest at the end. */
const places = new Set<HTMLElement>();
let control: HTMLElement | undefined;
let parents: HTMLElement[] = [];
let isKeyboardUsed = false;
let isLost = false;
/** What stood beside the list's row that has gone with the control. */
let neighbour: HTMLElement | undefined;

const removals = new MutationObserver(handleRemovals);

// On a touch screen the keyboard would come up.
if (!HAS_COARSE_POINTER) {
  document.addEventListener('focusin', ({ target }) => noteFocus(target as HTMLElement), true);
  document.addEventListener(
    'focusout',
    ({ relatedTarget }) => {
      if (!relatedTarget && !isTabKeyDown()) handleLoss();
    },
    true,
  );
  for (const type of ['keydown', 'pointerdown'] as const) {
    window.addEventListener(
      type,
      () => {
        isKeyboardUsed = type === 'keydown';
      },
      true,
    );
  }
}

/** Where the focus was last, of the places that are meant: at an open screen, what led there. */
export function findLastPlace(isMeant: (place: HTMLElement) => boolean = () => true) {
  // Menus close on the way.
  return Array.from(places).findLast((place) => place.isConnected && !place.closest('.Menu') && isMeant(place));
}

/**
 * Gives the focus to what only holds controls. Its heading is its name: else all of its text would be read out. For the
 * phase that changes the page, like the next function.
 */
export function focusHolder(holder: HTMLElement) {
  const name = holder.querySelector(HEADING_SELECTOR)?.textContent;
  // Only what has no role of its own needs one for its name.
  const role = holder.localName === 'div' ? 'group' : undefined;
  const lent = Object.entries({ tabindex: '-1', role, 'aria-label': name }).filter(
    ([attribute, value]) => value && !holder.hasAttribute(attribute),
  );
  const takeBack = () => {
    for (const [attribute] of lent) holder.removeAttribute(attribute);
  };
  // Later it would take the focus from whatever has it at every click. It keeps it while another window is used.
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

/** Tells whether it could take it. */
export function giveFocus(element: HTMLElement) {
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

    // A list that puts its rows in order takes them out of the page for a moment. The next key is meant for the same row.
    if (control!.isConnected) {
      if (document.activeElement === document.body) giveFocus(control!);
      return;
    }
    neighbour = [nextSibling, previousSibling].find((node) => isAlike(node, removed)) as HTMLElement | undefined;
    handleLoss();
  }
}

/** Dialogs, menus and fields move the focus by themselves, within two frames. */
function handleLoss() {
  if (isLost || !isKeyboardUsed) return;
  isLost = true;
  queueMeasureTask(() =>
    queueMeasureTask(() => {
      isLost = false;
      if (document.activeElement !== document.body) return;
      // A message takes the focus itself, of another row its first control does.
      const rowControl = neighbour && !isHolder(neighbour) ? findTabStops(neighbour)[0] : undefined;
      queueMutateTask(() => focusNearest(rowControl));
    }),
  );
}

/** In the list, the message or the dialog that held the control, or else where the focus was before. */
function focusNearest(rowControl: HTMLElement | undefined) {
  if (rowControl && giveFocus(rowControl)) return;
  const holders = neighbour ? [neighbour, ...parents] : parents;
  if (holders.some((holder) => isHolder(holder) && focusHolder(holder))) return;
  // What was searched in a field is over, and not every place can take the focus again.
  const lost = control;
  if (findLastPlace((place) => place !== lost && !place.matches(FIELD_SELECTOR) && giveFocus(place))) return;
  // Nothing is left of what was there before, as after signing in.
  const page = document.querySelector('main');
  if (page) focusHolder(page);
}

const isHolder = (element: HTMLElement) => element.isConnected && element.matches(HOLDER_SELECTOR);

const isAlike = (node: Node | null, other: Node) =>
  node instanceof HTMLElement && other instanceof HTMLElement && node.classList[0] === other.classList[0];
