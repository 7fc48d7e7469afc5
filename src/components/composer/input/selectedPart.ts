import { selectRange } from '../../../framework';

/** Returns how many characters, images and line breaks stand before the start and the end of the range. */
export function readSelectedPart(input: HTMLElement, { startContainer, startOffset, endContainer, endOffset }: Range) {
  return [measureBefore(input, startContainer, startOffset), measureBefore(input, endContainer, endOffset)] as const;
}

function measureBefore(input: HTMLElement, container: Node, offset: number) {
  const range = document.createRange();
  range.selectNodeContents(input);
  range.setEnd(container, offset);
  const content = range.cloneContents();
  return content.textContent.length + content.querySelectorAll('img, br').length;
}

/** Selects a part that was read before the nodes of the input were replaced. */
export function selectPart(input: HTMLElement, start: number, end: number) {
  const range = document.createRange();
  const nodes = document.createTreeWalker(input, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT);
  let position = 0;
  for (let node = nodes.nextNode(); node; node = nodes.nextNode()) {
    const text = node instanceof Text ? node : undefined;
    if (!text && !(node as Element).matches('img, br')) continue;

    const next = position + (text?.length ?? 1);
    if (start >= position && start < next) {
      if (text) range.setStart(text, start - position);
      else range.setStartBefore(node);
    }
    if (end > position && end <= next) {
      if (text) range.setEnd(text, end - position);
      else range.setEndAfter(node);
    }
    position = next;
  }
  selectRange(range);
  return range;
}
