import { throttle } from '../../../shared/schedulers';
import type { ChartData } from '../model/chartData';
import type { ChartState } from '../model/chartState';
import { formatDate, formatWeekdayDate } from '../model/formats';
import { addElement, toggleState } from './elements';
import './header.scss';

const DAY_MS = 86_400_000;
const CAPTION_UPDATE_MS = 100;
const ZOOM_OUT_DELAY_MS = 500;

export type Header = ReturnType<typeof addHeader>;

/** Shows the title, or the button that ends a zoom, and the visible days beside it. */
export function addHeader(parent: HTMLElement, title: string, zoomOutLabel: string, onZoomOut: () => void) {
  const element = addElement(parent, 'div', 'header');
  const titleElement = addElement(element, 'div', 'header-title', title);
  const zoomOutElement = addElement(element, 'button', 'header-zoom-out', zoomOutLabel);
  const captionElement = addElement(element, 'div', 'header-caption');
  zoomOutElement.type = 'button';
  let isZooming = false;
  toggleZoomOut(false);

  const setCaption = throttle(
    (caption: string) => {
      if (!isZooming) captionElement.textContent = caption;
    },
    CAPTION_UPDATE_MS,
    false,
  );

  function toggleZoomOut(isShown: boolean) {
    toggleState(titleElement, 'hidden', isShown);
    toggleState(zoomOutElement, 'hidden', !isShown);
    // The button appears where the user has just clicked, so the second click of a double click must not press it.
    zoomOutElement.disabled = true;
    if (isShown) {
      setTimeout(() => {
        zoomOutElement.disabled = false;
      }, ZOOM_OUT_DELAY_MS);
    }
  }

  zoomOutElement.addEventListener('click', () => {
    // On a slow page, zooming in may take longer than the delay above.
    if (isZooming) return;
    // The button will disappear. Without this, keyboard users would lose their place on the page.
    parent.focus({ preventScroll: true });
    toggleZoomOut(false);
    captionElement.textContent = '';
    onZoomOut();
  });

  return {
    setCaption,
    toggleIsZooming(value: boolean) {
      isZooming = value;
    },
    zoom(caption: string) {
      toggleZoomOut(true);
      captionElement.textContent = caption;
    },
  };
}

/**
 * Returns the range of days for the header. It includes the labels just outside, to which the lines are drawn. In the
 * details of a day, only visible labels count.
 */
export function getCaption({ xLabels }: ChartData, state: ChartState, isZoomed: boolean) {
  const from = xLabels[isZoomed ? state.firstVisibleIndex : state.labelFromIndex]?.value;
  const to = xLabels[isZoomed ? state.lastVisibleIndex : state.labelToIndex]?.value;
  if (from === undefined || to === undefined) return '';
  return to - from > DAY_MS ? `${formatDate(from)} — ${formatDate(to)}` : formatWeekdayDate(from);
}
