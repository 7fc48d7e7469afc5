import { viewportTracker } from './viewport';

/** Makes the browser finish pending style and layout work, so that a transition starts from the present state. */
export function forceReflow(element: HTMLElement) {
  void element.offsetWidth;
}

export function cancelEvent(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation();
  event.preventDefault();
}

export function isShownInViewport(element: HTMLElement) {
  if (element.style.display === 'none') return false;

  const { top, height } = element.getBoundingClientRect();
  return top <= viewportTracker.get().height && top + height >= 0;
}
