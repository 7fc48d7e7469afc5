import {
  attachEscHandler,
  type ElementEvent,
  getScrollAim,
  mutateDuringMeasure,
  placeCaretAtEnd,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectIsInSelectMode } from '../../../global/selectors';
import { EDITABLE_INPUT_ID } from '../../../shared/constants';
import { isReachedByKeyboard } from '../../ui/focus/keyboardUse';
import { canTakeFocus, findTabStops } from '../../ui/focus/tabStops';
import { listVisibleEntries } from '../messageList/listMeasures';

/** Messages, and the dates between them, which are buttons that open the calendar. */
const STOP_SELECTOR = '.message-list-item, .sticky-date [role="button"]';
/** Elements in which the arrow keys move to another message. Fields and sliders need these keys themselves. */
const LETS_ARROWS_PASS_SELECTOR = `${STOP_SELECTOR}, a, button, [role="button"]`;
const PAGE_OVERLAP_PX = 60;

/**
 * For each list, the message or date that had the focus last. It gets the focus again when the user returns by
 * keyboard.
 */
const lastStops = new WeakMap<HTMLElement, HTMLElement>();

/**
 * Lets the keyboard move through the messages, which are one stop of the Tab key between the header and the composer.
 * There, arrow keys move from message to message, and Tab moves through the controls of a message. The returned
 * handlers belong on the element around the chat.
 */
export function useMessageKeys() {
  const releaseEscapeRef = usePersistentRef<() => void>();

  // Handlers of Escape that were attached last run first. So this one runs before the one that closes the chat, but
  // after those of menus and dialogs that open later.
  const handleFocus = useStableCallback(({ target, currentTarget: layout }: ElementEvent<HTMLElement, FocusEvent>) => {
    if (!getList(target)) return;
    releaseEscapeRef.current ??= attachEscHandler(() => returnToInput(layout));
  });
  const handleBlur = useStableCallback(({ relatedTarget }: FocusEvent) => {
    if (!getList(relatedTarget)) releaseEscape();
  });

  function releaseEscape() {
    releaseEscapeRef.current?.();
    releaseEscapeRef.current = undefined;
  }
  useMountEffect(() => releaseEscape);

  return { onKeyDown: handleKeyDown, onFocus: handleFocus, onBlur: handleBlur };
}

function handleKeyDown(event: ElementEvent<HTMLElement, KeyboardEvent>) {
  const { currentTarget: layout, key, shiftKey, ctrlKey, metaKey, altKey } = event;
  if (event.defaultPrevented || ctrlKey || metaKey || altKey) return;

  const target = event.target as HTMLElement;
  const list = findShownList(layout);
  if (!list) return;

  let isHandled = false;
  if (key === 'Tab') isHandled = moveByTab(layout, list, target, shiftKey);
  else if (shiftKey) return;
  else if (list.contains(target)) isHandled = handleKeyInList(event, list, target);
  else if (target.id === EDITABLE_INPUT_ID) isHandled = scrollByPage(list, key);
  if (isHandled) event.preventDefault();
}

function moveByTab(layout: HTMLElement, list: HTMLElement, target: HTMLElement, isBackwards: boolean) {
  const stop = target.closest<HTMLElement>(STOP_SELECTOR);
  const step = isBackwards ? -1 : 1;
  if (stop) {
    const inner = [stop, ...findTabStops(stop)];
    const next = inner[inner.indexOf(target) + step];
    // After a mouse click inside a message, the message itself may not be focusable yet.
    if (next === stop) return focusStop(list, stop);
    if (next) {
      next.focus();
      return true;
    }
  }

  const comesAfter = (element: Element, other: Element) => {
    const { DOCUMENT_POSITION_FOLLOWING, DOCUMENT_POSITION_PRECEDING } = Node;
    const mask = isBackwards ? DOCUMENT_POSITION_PRECEDING : DOCUMENT_POSITION_FOLLOWING;
    return Boolean(other.compareDocumentPosition(element) & mask);
  };
  const surroundings = findTabStops(layout).filter((element) => !list.contains(element));
  if (isBackwards) surroundings.reverse();
  // The target itself may be none of these, for example in a menu that closes with this key.
  const neighbour = surroundings.find((element) => comesAfter(element, target));
  if (list.contains(target)) {
    neighbour?.focus();
    return Boolean(neighbour);
  }

  const isNextToList = comesAfter(list, target) && !(neighbour && comesAfter(list, neighbour));
  return isNextToList && focusStop(list, findEntryStop(list));
}

function handleKeyInList(event: KeyboardEvent, list: HTMLElement, target: HTMLElement) {
  const stops = Array.from(list.querySelectorAll<HTMLElement>(STOP_SELECTOR));
  const index = stops.indexOf(target.closest<HTMLElement>(STOP_SELECTOR)!);
  // While a menu is open, it is about to take the focus.
  if (index < 0 || document.querySelector('.MessageContextMenu > .bubble:not(.closing)')) return false;

  if (target.matches(LETS_ARROWS_PASS_SELECTOR)) {
    // At the first and last message, the focus stays while more messages are loaded.
    if (event.key === 'ArrowUp') return focusStop(list, stops[Math.max(index - 1, 0)]);
    if (event.key === 'ArrowDown') return focusStop(list, stops[Math.min(index + 1, stops.length - 1)]);
    if (event.key === 'Home') return focusStop(list, stops[0]);
    if (event.key === 'End') return focusStop(list, stops.at(-1));
    if (scrollByPage(list, event.key)) return focusOnPage(list, event.key === 'PageUp');
  }

  const isSelecting = selectIsInSelectMode(getGlobal());
  if (target !== stops[index] || (event.key !== 'Enter' && !(event.key === ' ' && isSelecting))) return false;
  if (event.repeat) return true;
  if (isSelecting) target.click();
  else openMenu(list, target);
  return true;
}

/**
 * Returns the message that had the focus last, if it is still visible, or else the newest visible one. While the list
 * scrolls to a message, such as one that the user has just sent, it's that one.
 */
function findEntryStop(list: HTMLElement) {
  const visible = listVisibleEntries(list).map(({ element }) => element);
  const aim = getScrollAim(list);
  return (
    visible.find((element) => element === lastStops.get(list)) ?? (aim?.matches(STOP_SELECTOR) ? aim : visible.at(-1))
  );
}

/**
 * After a jump to a message, the keyboard goes on from there. The focus moves there at once if the keyboard has started
 * the jump, but not from a text field, such as the one of a search. Must be called in the measure phase.
 */
export function followJump(list: HTMLElement, message: HTMLElement) {
  noteStop(list, message);
  if (isReachedByKeyboard(document.activeElement)) message.focus({ preventScroll: true });
}

/** When the keyboard starts a selection elsewhere, such as in the menu of the chat, it goes on at the messages. */
export function followSelectionStart(toolbar: HTMLElement) {
  const { activeElement } = document;
  const list = findShownList(toolbar.closest('.messages-layout')!);
  if (list && !list.contains(activeElement) && isReachedByKeyboard(activeElement)) focusStop(list, findEntryStop(list));
}

/** Takes the focus along to the page that has come into view, so that the arrow keys go on from there. */
function focusOnPage(list: HTMLElement, isUp: boolean) {
  const view = list.getBoundingClientRect();
  const visible = listVisibleEntries(list).map(({ element }) => element);
  const whole = visible.filter((element) => {
    const { top, bottom } = element.getBoundingClientRect();
    return top >= view.top && bottom <= view.bottom;
  });
  return focusStop(list, (whole.length ? whole : visible).at(isUp ? 0 : -1));
}

function focusStop(list: HTMLElement, stop: HTMLElement | undefined) {
  if (!stop) return false;

  noteStop(list, stop);
  stop.focus({ preventScroll: true });
  stop.scrollIntoView({ block: 'nearest' });
  return true;
}

/** Only one message is focusable at a time. A click on any other one leaves the focus where it is. */
function noteStop(list: HTMLElement, stop: HTMLElement) {
  const lastStop = lastStops.get(list);
  if (stop !== lastStop && lastStop) setFocusable(lastStop, false);
  setFocusable(stop, true);
  lastStops.set(list, stop);
}

/**
 * After a jump to the end of the list, such as after sending a message, the user goes on with the newest messages, and
 * not where they were before.
 */
export function forgetStop(list: HTMLElement) {
  const lastStop = lastStops.get(list);
  if (!lastStop || lastStop === document.activeElement) return;
  setFocusable(lastStop, false);
  lastStops.delete(list);
}

function setFocusable(stop: HTMLElement, isFocusable: boolean) {
  if (!stop.matches('.message-list-item')) return;
  mutateDuringMeasure(() => {
    if (isFocusable) stop.tabIndex = -1;
    else stop.removeAttribute('tabindex');
  }, stop);
}

/** Opens the menu in the middle of the visible part of the message. */
function openMenu(list: HTMLElement, message: HTMLElement) {
  const content = message.querySelector('.message-content') ?? message;
  const { left, width, top, bottom } = content.getBoundingClientRect();
  const view = list.getBoundingClientRect();
  message.dispatchEvent(
    new PointerEvent('contextmenu', {
      clientX: left + width / 2,
      clientY: (Math.max(top, view.top) + Math.min(bottom, view.bottom)) / 2,
      bubbles: true,
      cancelable: true,
    }),
  );
}

function scrollByPage(list: HTMLElement, key: string) {
  if (key !== 'PageUp' && key !== 'PageDown') return false;

  // The key event tells the list that the user scrolls it.
  list.dispatchEvent(new KeyboardEvent('keydown', { key }));
  const distance = list.clientHeight - PAGE_OVERLAP_PX;
  list.scrollBy({ top: key === 'PageUp' ? -distance : distance });
  return true;
}

/** Moves the focus to the composer. After a mouse click in the list, this does nothing, and Escape closes the chat. */
function returnToInput(layout: HTMLElement) {
  const input = layout.querySelector<HTMLElement>(`.Transition_slide-active #${EDITABLE_INPUT_ID}`);
  if (!input || !canTakeFocus(input) || !document.activeElement?.matches(':focus-visible')) return false;
  placeCaretAtEnd(input);
  return true;
}

const findShownList = (layout: Element) => layout.querySelector<HTMLElement>('.Transition_slide-active > .MessageList');

function getList(target: EventTarget | null) {
  return (target as Element | null)?.closest<HTMLElement>('.MessageList');
}
