// The page has one selection. These functions ask about its first range and move it within an editable element.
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

/** Empty for a selection that reaches outside of the element, unless that is allowed. */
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

/** Tells how many characters the element is too short by. Then the caret stays where it is. */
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

/** An element that has the focus already keeps its caret, unless it is forced. */
export function placeCaretAtEnd(element: HTMLElement, force = false) {
  const hasFocus = element === document.activeElement;
  if (hasFocus && !force) return;

  if (!hasFocus) element.focus({ preventScroll: !PLATFORM_IS_IOS });
  // A hidden one does not get it.
  if (element !== document.activeElement || !element.hasChildNodes()) return;

  const range = document.createRange();
  range.selectNodeContents(element);
  range.collapse(false);
  selectRange(range);
}

/** Looks a few elements up only: nobody nests formats deeper. */
export function isRangeInsideElement(range: Range, elementId: string) {
  let node: Node | null = range.commonAncestorContainer;
  for (let count = 0; node && count < MAX_ANCESTORS; count++) {
    if ((node as Element).id === elementId) return true;
    node = node.parentNode;
  }
  return false;
}
