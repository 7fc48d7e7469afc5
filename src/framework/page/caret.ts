// These functions use the first range of the page's selection, and move it within an editable element.
import { PLATFORM_IS_IOS } from './environment';

const MAX_ANCESTORS = 5;

export function getSelectedRange() {
  const selection = document.getSelection();
  return selection?.rangeCount ? selection.getRangeAt(0) : undefined;
}

export function selectRange(range: Range) {
  const selection = document.getSelection();
  selection?.removeAllRanges();
  selection?.addRange(range);
}

export function removeAllSelections() {
  document.getSelection()?.removeAllRanges();
}

/** Puts the HTML in place of what is selected, and the caret behind it. */
export function insertHtmlInSelection(html: string) {
  const range = getSelectedRange();
  if (!range) return;

  range.deleteContents();
  const fragment = range.createContextualFragment(html);
  const { lastChild } = fragment;
  range.insertNode(fragment);
  if (lastChild) range.setStartAfter(lastChild);
  range.collapse(Boolean(lastChild));
  selectRange(range);
}

/**
 * Returns the HTML before the selection. If the selection reaches outside of the element, the text is empty unless
 * `canReachOutside` is set.
 */
export function getHtmlBeforeSelection(element?: HTMLElement, canReachOutside = false) {
  if (!element) return '';

  const range = getSelectedRange();
  if (!range?.intersectsNode(element)) return element.innerHTML;
  if (!canReachOutside && !element.contains(range.commonAncestorContainer)) return '';

  const before = range.cloneRange();
  before.collapse(true);
  before.setStart(element, 0);
  const scratch = document.createElement('div');
  scratch.append(before.cloneContents());
  return scratch.innerHTML;
}

/** How many characters stand between the start of the element and the end of the selection. */
export function getCaretPosition(element: HTMLElement) {
  const range = getSelectedRange()?.cloneRange();
  range?.setStart(element, 0);
  return range?.toString().length ?? 0;
}

/**
 * Places the caret after this many characters. If the element has fewer, the caret
 * stays, and the result is how many are missing.
 */
export function setCaretPosition(element: HTMLElement, position: number) {
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  let rest = position;
  for (let node = texts.nextNode() as Text | null; node; node = texts.nextNode() as Text | null) {
    if (node.length >= rest) {
      const range = document.createRange();
      range.setStart(node, rest);
      selectRange(range);
      return 0;
    }
    rest -= node.length;
  }
  return rest;
}

/** Moves the caret to the end of an element. If the element already has the focus, this only happens with `force`. */
export function placeCaretAtEnd(element: HTMLElement, force = false) {
  const hasFocus = element === document.activeElement;
  if (hasFocus && !force) return;

  if (!hasFocus) element.focus({ preventScroll: !PLATFORM_IS_IOS });
  // A hidden element doesn't get the focus, so it can't have the caret.
  if (element !== document.activeElement || !element.hasChildNodes()) return;

  const range = document.createRange();
  range.selectNodeContents(element);
  range.collapse(false);
  selectRange(range);
}

/**
 * Whether the range is inside the element with this id. Only the closest ancestors
 * are checked, since formats aren't nested deeper.
 */
export function isRangeInsideElement(range: Range, elementId: string) {
  let node: Node | null = range.commonAncestorContainer;
  for (let count = 0; node && count < MAX_ANCESTORS; count++) {
    if ((node as Element).id === elementId) return true;
    node = node.parentNode;
  }
  return false;
}
