import { getMessageHtmlId } from '../../../global/helpers';

const TOP_MARGIN_PX = 10;
const TOP_MARGIN_WITH_TOOLS_PX = 60;

/**
 * Returns the height of the messages without the ad below them. The list ends with its last message, and never scrolls
 * to the ad by itself.
 */
export function getMessagesHeight(container: HTMLElement) {
  const ad = container.querySelector<HTMLElement>(':scope > .sponsored-place');
  return container.scrollHeight - (ad?.offsetHeight ?? 0);
}

/** Returns the distance that dates and the first unread message keep from the top of the list. */
export function getTopMargin(hasTools: boolean) {
  return hasTools ? TOP_MARGIN_WITH_TOOLS_PX : TOP_MARGIN_PX;
}

/** Returns the scroll position at which the element is the first one in the view. */
export function findScrollTopOf(container: HTMLElement, element: Element, hasTools: boolean) {
  const distance = element.getBoundingClientRect().top - container.getBoundingClientRect().top;
  return container.scrollTop + distance - getTopMargin(hasTools);
}

export function findEntry(container: HTMLElement, messageId: number | undefined) {
  if (!messageId) return undefined;
  const id = getMessageHtmlId(messageId);
  // The pictures of an album have elements of their own within its entry.
  const element = container.querySelector(`#${id}, #album-media-${id}`);
  return element?.closest<HTMLElement>('.message-list-item') ?? undefined;
}

export function findLastEntry(container: HTMLElement) {
  return Array.from(container.querySelectorAll<HTMLElement>('.message-list-item')).at(-1);
}

/** Returns the visible entries from top to bottom, with their distance from the top of the window. */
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
