import { getMessageHtmlId } from '../../../global/helpers';
import type { ReadingPlace } from '../../../global/types';
import type { ListSizes } from './decideScroll';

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

export const measureSizes = (container: HTMLElement): ListSizes => ({
  contentHeight: getMessagesHeight(container),
  viewHeight: container.offsetHeight,
});

/** Returns the distance that dates and the first unread message keep from the top of the list. */
export function getTopMargin(hasTools: boolean) {
  return hasTools ? TOP_MARGIN_WITH_TOOLS_PX : TOP_MARGIN_PX;
}

/** Returns the scroll position at which the element has this distance from the top of the view. */
export function findScrollTopOf(container: HTMLElement, element: Element, top: number) {
  const distance = element.getBoundingClientRect().top - container.getBoundingClientRect().top;
  return container.scrollTop + distance - top;
}

export function findEntry(container: HTMLElement, messageId: number | undefined) {
  if (!messageId) return undefined;
  const id = getMessageHtmlId(messageId);
  // The pictures of an album have elements of their own within its entry.
  const element = container.querySelector(`#${id}, #album-media-${id}`);
  return element?.closest<HTMLElement>('.message-list-item') ?? undefined;
}

/** Returns the divider above the first unread message, or the message itself if it has arrived in the open list. */
export function findUnreadStart(container: HTMLElement, firstUnreadId: number | undefined) {
  if (!firstUnreadId) return undefined;
  const divider = container.querySelector<HTMLElement>(`.unread-divider[data-first-unread-id="${firstUnreadId}"]`);
  return divider ?? findEntry(container, firstUnreadId);
}

export function findLastEntry(container: HTMLElement) {
  return Array.from(container.querySelectorAll<HTMLElement>('.message-list-item')).at(-1);
}

export type VisibleEntry = {
  element: HTMLElement;
  /** The distance from the top of the window. */
  top: number;
};

/** Returns the visible entries from top to bottom, or those that will be visible after scrolling down by `distance`. */
export function listVisibleEntries(container: HTMLElement, distance = 0) {
  const elements = container.querySelectorAll<HTMLElement>('.message-list-item');
  const view = container.getBoundingClientRect();
  const viewTop = view.top + distance;
  const viewBottom = view.bottom + distance;

  let start = 0;
  let end = elements.length;
  while (start < end) {
    const middle = (start + end) >> 1;
    if (elements[middle].getBoundingClientRect().bottom > viewTop) end = middle;
    else start = middle + 1;
  }

  const entries: VisibleEntry[] = [];
  for (let index = start; index < elements.length; index++) {
    const { top } = elements[index].getBoundingClientRect();
    if (top >= viewBottom) break;
    entries.push({ element: elements[index], top });
  }
  return entries;
}

/**
 * Returns the entry by which the user finds their place again: the second visible one. The first one may have changed
 * its height, for example if the name of the sender has moved to an older message.
 */
export function findAnchor(entries: readonly VisibleEntry[]): VisibleEntry | undefined {
  return entries[1] ?? entries[0];
}

/** Returns the id of the message, or of the next one if the message was deleted. */
export function findPlaceId(messageIds: readonly number[], messageId: number) {
  return messageIds.includes(messageId) ? messageId : messageIds.find((id) => id > messageId);
}

/** Returns where the user is reading, or will be after scrolling down by `distance`. */
export function findReadingPlace(container: HTMLElement, distance: number): ReadingPlace {
  const anchor = findAnchor(listVisibleEntries(container, distance));
  if (!anchor) return 'end';
  const top = anchor.top - distance - container.getBoundingClientRect().top;
  return { messageId: Number(anchor.element.dataset.messageId), top };
}
