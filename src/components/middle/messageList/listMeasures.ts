import { getMessageHtmlId } from '../../../global/helpers';

const TOP_MARGIN_PX = 10;
const TOP_MARGIN_WITH_TOOLS_PX = 60;

/** How high the messages are together. An ad below them is nobody's aim: the end of the list is that of its messages. */
export function getMessagesHeight(container: HTMLElement) {
  const ad = container.querySelector<HTMLElement>(':scope > .sponsored-place');
  return container.scrollHeight - (ad?.offsetHeight ?? 0);
}

/** How far from the top of the list its dates and the first unread message keep. */
export function getTopMargin(hasTools: boolean) {
  return hasTools ? TOP_MARGIN_WITH_TOOLS_PX : TOP_MARGIN_PX;
}

/** The scroll position at which the list shows the element first of all. */
export function findScrollTopOf(container: HTMLElement, element: Element, hasTools: boolean) {
  const distance = element.getBoundingClientRect().top - container.getBoundingClientRect().top;
  return container.scrollTop + distance - getTopMargin(hasTools);
}

export function findEntry(container: HTMLElement, messageId: number | undefined) {
  if (!messageId) return undefined;
  const id = getMessageHtmlId(messageId);
  // The parts of an album have elements of their own within its entry.
  const element = container.querySelector(`#${id}, #album-media-${id}`);
  return element?.closest<HTMLElement>('.message-list-item') ?? undefined;
}

export function findLastEntry(container: HTMLElement) {
  return Array.from(container.querySelectorAll<HTMLElement>('.message-list-item')).at(-1);
}

/** The entries in view, from top to bottom, with their distance from the top of the window. */
export function listVisibleEntries(container: HTMLElement) {
  const elements = container.querySelectorAll<HTMLElement>('.message-list-item');
  const { top: viewTop, bottom: viewBottom } = container.getBoundingClientRect();

  let start = 0;
  let end = elements.length;
  while (start < end) {
    const middle = (start + end) >> 1;
    if (elements[middle].getBoundingClientRect().bottom > viewTop) end = middle;
    else start = middle + 1;
  }

  const entries: { element: HTMLElement; top: number }[] = [];
  for (let index = start; index < elements.length; index++) {
    const { top } = elements[index].getBoundingClientRect();
    if (top >= viewBottom) break;
    entries.push({ element: elements[index], top });
  }
  return entries;
}
