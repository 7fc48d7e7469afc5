/** Reads the layout: whether the element, which shows the text, needs more lines than the text has. */
export function areLinesWrapped(text: string, element: HTMLElement) {
  const lineCount = text.trim().split('\n').length;
  return element.clientHeight >= (lineCount + 1) * Number.parseFloat(getComputedStyle(element).lineHeight);
}
