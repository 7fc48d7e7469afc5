import { ZERO_WIDTH_SPACE } from '../../../text/html';

/**
 * Whether the input has no text. Browsers leave a single line break in an empty field, as an element or a character.
 */
export function isInputEmpty(input: HTMLElement) {
  const lines = input.textContent.replaceAll(ZERO_WIDTH_SPACE, '').split('\n');
  const breaksCount = lines.length - 1 + input.querySelectorAll('br').length;
  return breaksCount < 2 && !lines.some(Boolean) && !input.querySelector('img');
}

/** Whether the next text in an empty input would get the format of a deleted one. */
export function hasFormatLeft({ firstElementChild }: HTMLElement) {
  return Boolean(firstElementChild) && !(firstElementChild instanceof HTMLBRElement);
}
