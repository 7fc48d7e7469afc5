import { PLATFORM_IS_IOS } from './environment';
import { viewportTracker } from './viewport';

/** Makes the browser finish pending style and layout work, so that a transition starts from the present state. */
export function forceReflow(element: HTMLElement) {
  void element.offsetWidth;
}

/**
 * Sets the scroll position. On iOS a list that still glides would go on from its old one: hiding what overflows
 * stops it, also without a new position.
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

/** Has the element laid out as if it were new. */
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
