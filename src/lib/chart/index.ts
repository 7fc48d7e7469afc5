import './chart.scss';
import { THEME_CHANGE_EVENT } from '../../shared/constants';
import { debounce } from '../../shared/schedulers';
import { type Chart, drawChart } from './drawChart';
import type { ChartOptions } from './model/options';

export type { ChartFigures, ChartOptions } from './model/options';

const RESIZE_DELAY_MS = 500;

/** Those that watch over the size of the containers. */
const observers = new WeakMap<HTMLElement, ResizeObserver>();

/**
 * Draws a chart into the container as soon as that is in sight, and lets it follow the container's width. It takes the
 * place of the container's last chart, and lives until its element is removed.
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
    // The browser's zoom changes how many pixels there are in the same width.
    chart.element.addEventListener('resize', () => fitLater());
  };
  const fitLater = debounce(fit, RESIZE_DELAY_MS, false);

  const observer = new ResizeObserver(() => {
    // Not at once: the chart would change the size that is being reported.
    if (isHidden || !container.clientWidth) requestAnimationFrame(fit);
    else fitLater();
  });
  observer.observe(container);
  observers.set(container, observer);
  container.querySelector('.zestly-chart--container')?.remove();
}

passOn(document, THEME_CHANGE_EVENT);
passOn(window, 'resize');

/** One listener for all charts: one of its own would keep each of them for as long as the page lives. */
function passOn(target: EventTarget, type: string) {
  target.addEventListener(type, () => {
    for (const chart of document.querySelectorAll('.zestly-chart--container')) chart.dispatchEvent(new Event(type));
  });
}
