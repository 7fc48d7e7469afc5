/** Tells whether the text is wrapped in the element that shows it. Reads the layout. */
export function areLinesWrapped(text: string, element: HTMLElement) {
  const lineCount = text.trim().split('\n').length;
  return element.clientHeight >= (lineCount + 1) * Number.parseFloat(getComputedStyle(element).lineHeight);
}
