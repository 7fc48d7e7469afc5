/*
 * Turns the plot into a slider whose value is a label, and passes keys on as calls that point at
 * that label or select it. `update` supplies the current data and state, and both it and the arrow
 * keys end in `read`, which limits the index and writes the ARIA values.
 */
import { clampValue } from '../../../shared/numbers';
import { type ChartData, formatLabelTitle } from '../model/chartData';
import type { ChartState } from '../model/chartState';
import { KEY_STEPS } from './elements';

type Options = {
  title: string;
  onPoint: (labelIndex: number) => void;
  onLeave: () => void;
  onSelect: (labelIndex: number) => void;
};

/** Lets users move along the labels with the arrow keys, and has screen readers read the values there. */
export function addPointReader(plot: HTMLElement, { title, onPoint, onLeave, onSelect }: Options) {
  let data: ChartData | undefined;
  let state: ChartState | undefined;
  // Lies beyond all labels, so the first `read` limits it to the last visible one.
  let labelIndex = Number.POSITIVE_INFINITY;
  plot.tabIndex = 0;
  plot.role = 'slider';
  plot.ariaLabel = title;

  plot.addEventListener('keydown', (event) => {
    const step = KEY_STEPS[event.key];
    if (!step && event.key !== 'Enter') return;

    event.preventDefault();
    if (!step) {
      onSelect(labelIndex);
      return;
    }
    // May leave the visible labels, so `read` has to limit the index before `point` passes it on.
    labelIndex += step;
    read();
    point();
  });
  plot.addEventListener('focus', () => {
    // Focus from a mouse click usually does not match here, so the tooltip stays with the mouse.
    if (plot.matches(':focus-visible')) point();
  });
  plot.addEventListener('blur', onLeave);

  function point() {
    // A pie has no single label to point at.
    if (data?.type !== 'pie') onPoint(labelIndex);
  }

  function read() {
    if (!data || !state) return;

    const { firstVisibleIndex, lastVisibleIndex } = state;
    labelIndex = clampValue(labelIndex, firstVisibleIndex, lastVisibleIndex);
    const text = describePoint(data, state, labelIndex);
    // `update` may come often; an unchanged text leaves the attributes alone.
    if (text === plot.ariaValueText) return;

    plot.ariaValueMin = String(firstVisibleIndex);
    plot.ariaValueMax = String(lastVisibleIndex);
    plot.ariaValueNow = String(labelIndex);
    plot.ariaValueText = text;
  }

  return {
    update(newData: ChartData, newState: ChartState) {
      data = newData;
      state = newState;
      read();
    },
  };
}

/** Returns the text for a label. For a pie, it describes all visible labels together. */
function describePoint(data: ChartData, { filter, firstVisibleIndex, lastVisibleIndex }: ChartState, index: number) {
  const isPie = data.type === 'pie';
  const figures = data.datasets
    .filter(({ key }) => filter[key])
    .map(({ name, values }) => {
      // A pie adds up the visible labels, including the last one, which `slice` would leave out
      // without the + 1.
      const counted = isPie ? values.slice(firstVisibleIndex, lastVisibleIndex + 1) : [values[index]];
      return { name, value: counted.reduce((sum, value) => sum + value, 0) };
    });
  const total = figures.reduce((sum, { value }) => sum + value, 0);
  const texts = figures.map(({ name, value }) => {
    // A value of 25 in a total of 100 gets " (25%)". A total of 0 has no shares, so they are
    // omitted.
    const share = data.isPercentage && total ? ` (${Math.round((value / total) * 100)}%)` : '';
    return `${name} ${value}${share}`;
  });
  return isPie ? texts.join(', ') : `${formatLabelTitle(data, index)}: ${texts.join(', ')}`;
}
