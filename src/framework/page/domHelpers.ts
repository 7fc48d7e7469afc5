import { PLATFORM_IS_IOS } from './environment';
import { viewportTracker } from './viewport';

/** Makes the browser finish pending style and layout work, so that a transition starts from the present state. */
export function forceReflow(element: HTMLElement) {
  void element.offsetWidth;
}

/**
 * Stops the scrolling of an element and sets its position, if one is given. On iOS, a list that is still gliding would
 * continue from its old position unless its overflow is hidden for a moment.
 */
export function resetScroll(element: HTMLElement, scrollTop?: number) {
  if (PLATFORM_IS_IOS) element.style.overflow = 'hidden';
  if (scrollTop !== undefined) element.scrollTop = scrollTop;
  if (PLATFORM_IS_IOS) element.style.overflow = '';
}

/** The node itself, or the element that a text stands in. */
export function toElement(node: Node | null | undefined) {
  return node instanceof Element ? node : (node?.parentElement ?? undefined);
}

/** Makes the browser lay the element out from scratch. */
export function forceRelayout(element: HTMLElement) {
  element.style.display = 'none';
  forceReflow(element);
  element.style.display = '';
}

export function cancelEvent(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation();
  event.preventDefault();
}

export function stopPropagation(event: Event) {
  event.stopPropagation();
}

export function isShownInViewport(element: HTMLElement) {
  if (element.style.display === 'none') return false;

  const { top, height } = element.getBoundingClientRect();
  return top <= viewportTracker.get().height && top + height >= 0;
}
