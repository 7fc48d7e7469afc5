import './chart.scss';
import { THEME_CHANGE_EVENT } from '../../shared/constants';
import { debounce } from '../../shared/schedulers';
import { type Chart, drawChart } from './drawChart';
import type { ChartOptions } from './model/options';

export type { ChartFigures, ChartOptions } from './model/options';

const RESIZE_DELAY_MS = 500;

/** The observers of the containers' sizes. */
const observers = new WeakMap<HTMLElement, ResizeObserver>();

/**
 * Draws a chart as soon as the container is visible and adjusts it when the width changes. Replaces an earlier chart in
 * the container. Everything is released when the chart's element is removed.
 */
export function create(container: HTMLElement, options: ChartOptions) {
  let chart: Chart | undefined;
  let drawnWidth = 0;
  let drawnRatio = 0;
  let isHidden = true;

  const fit = () => {
    const isOver = observers.get(container) !== observer || (chart && !container.contains(chart.element));
    if (isOver) {
      observer.disconnect();
      return;
    }

    const { clientWidth } = container;
    isHidden = !clientWidth;
    if (isHidden || (clientWidth === drawnWidth && devicePixelRatio === drawnRatio)) return;

    drawnWidth = clientWidth;
    drawnRatio = devicePixelRatio;
    if (chart) {
      chart.fitWidth();
      return;
    }
    chart = drawChart(container, options);
    // After zooming in the browser, the chart is drawn again for the new `devicePixelRatio`. The observer below only
    // reports new sizes, and zooming may leave the size unchanged.
    chart.element.addEventListener('resize', () => fitLater());
  };
  const fitLater = debounce(fit, RESIZE_DELAY_MS, false);

  const observer = new ResizeObserver(() => {
    // The chart waits for the next frame: drawing it now would change the size that is just being reported.
    if (isHidden || !container.clientWidth) requestAnimationFrame(fit);
    else fitLater();
  });
  observer.observe(container);
  observers.set(container, observer);
  container.querySelector('.zestly-chart--container')?.remove();
}

passOn(document, THEME_CHANGE_EVENT);
passOn(window, 'resize');

/**
 * Passes an event on to all charts with a single listener. With listeners of
 * their own, removed charts would stay in memory.
 */
function passOn(target: EventTarget, type: string) {
  target.addEventListener(type, () => {
    for (const chart of document.querySelectorAll('.zestly-chart--container')) chart.dispatchEvent(new Event(type));
  });
}
