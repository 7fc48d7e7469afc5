import type { NoneToVoid } from '../../../shared/schedulers';
import { findFrontLayer } from '../../ui/focus/dialogFocus';

/** What the user can write in, and other frames, whose fields can't be seen from here. */
const FIELD_SELECTOR = ':read-write, iframe';
const CHECK_INTERVAL_MS = 10;
/** A page may take the focus as soon as its question is answered, which is before the question has closed. */
const CLOSING_MS = 100;

const POINTER_EVENTS = ['mouseover', 'mousemove', 'mousedown'] as const;

/** Where the pointer was last seen. */
let pointer: { x?: number; y?: number } = {};

const checks = new Set<NoneToVoid>();
let checkTimer: ReturnType<typeof setInterval> | undefined;

/**
 * Any page in a frame can take the focus whenever it likes, and then hears what the user types: a card number, say, in a
 * form above the page. No attribute of the frame prevents that, and the page would be quicker than anything that gives
 * the focus back. So a page that takes the focus from a field of somebody else is removed before the next key, and
 * `onRemove` is called. Returns a function that ends the watch.
 */
export function watchFrameFocus(frame: HTMLIFrameElement, onRemove: NoneToVoid) {
  let holder = document.activeElement;
  let hasPointerMoved = false;
  /** The user has moved the pointer to the page since the last key, so it may be them who gives it the focus. */
  let isPointedAt = false;

  function check() {
    const previous = holder;
    holder = document.activeElement;
    if (holder !== frame || previous === frame) return;

    if (isCovered(frame) ? isFieldInFront() : !isPointedAt && isFieldElsewhere(frame, previous)) remove(previous);
    else if (isCovered(frame)) setTimeout(() => returnFocus(previous), CLOSING_MS);
  }

  /** Without a field, nothing secret is typed above the page. But the keys belong to the question that stands there. */
  function returnFocus(previous: Element | null) {
    if (document.activeElement !== frame || !isCovered(frame)) return;
    if (isFieldInFront()) remove(previous);
    else giveBack(previous);
  }

  function remove(previous: Element | null) {
    // Without this, the browser would treat the window as inactive until the next click.
    frame.blur();
    frame.remove();
    giveBack(previous);
    onRemove();
  }

  function noteKey() {
    hasPointerMoved = false;
    isPointedAt = false;
    if (frame.matches(':hover')) ignorePointer();
  }

  function notePointer({ type, target, screenX, screenY }: MouseEvent) {
    const isOnFrame = target === frame || Boolean(frame.style.pointerEvents);
    // Browsers also report the pointer when the page appears below it.
    if (type !== 'mouseover' || screenX !== pointer.x || screenY !== pointer.y) hasPointerMoved = true;
    pointer = { x: screenX, y: screenY };
    isPointedAt = isOnFrame && hasPointerMoved;
    if (hasPointerMoved) frame.style.pointerEvents = '';
    else if (isOnFrame) ignorePointer();
  }

  /**
   * The pointer may rest on the page while the user writes elsewhere. Only if the page doesn't feel the pointer, the
   * window hears when it moves again.
   */
  function ignorePointer() {
    frame.style.pointerEvents = 'none';
  }

  // Firefox only tells after the event which frame has taken the focus.
  const checkSoon = () => void setTimeout(check);
  const controller = new AbortController();
  const options = { capture: true, signal: controller.signal };
  window.addEventListener('focusin', check, options);
  window.addEventListener('focusout', checkSoon, options);
  window.addEventListener('blur', ({ target }) => target === window && check(), options);
  window.addEventListener('keydown', noteKey, options);
  for (const type of POINTER_EVENTS) window.addEventListener(type, notePointer, options);
  checks.add(check);
  followFrames();

  return () => {
    controller.abort();
    checks.delete(check);
    followFrames();
  };
}

/** No event tells that the focus has gone from one frame to another, such as from the page of a bank to one below it. */
function followFrames() {
  clearInterval(checkTimer);
  if (checks.size > 1) checkTimer = setInterval(runChecks, CHECK_INTERVAL_MS);
}

function runChecks() {
  for (const check of checks) check();
}

function isFieldInFront() {
  return Boolean(findFrontLayer()?.querySelector(FIELD_SELECTOR));
}

function isFieldElsewhere(frame: HTMLIFrameElement, element: Element | null) {
  return Boolean(element?.matches(FIELD_SELECTOR) && !frame.closest('[role="dialog"]')?.contains(element));
}

function isCovered(frame: HTMLIFrameElement) {
  return findFrontLayer()?.contains(frame) === false;
}

function giveBack(previous: Element | null) {
  const place = (previous === document.body ? findFrontLayer() : previous) as HTMLElement | null | undefined;
  const focus = () => place?.focus({ preventScroll: true });
  focus();
  // While the frame is still taking the focus, Chromium ignores the first call.
  setTimeout(focus);
}
