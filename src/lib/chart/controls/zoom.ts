/*
 * Moves a chart between its normal view and the details of one label. Zooming in gets figures from
 * `onZoom`, or cuts them from the chart's own as a pie, and remembers the current range and
 * filter. Zooming out goes back to the original options and the remembered view. Both run the same
 * transition, which narrows the old data to one label, swaps the data and then opens the new data
 * to its target. A flag shared by both blocks a second zoom while one is running.
 */
import { clampValue } from '../../../shared/numbers';
import { type ChartData, toChartData } from '../model/chartData';
import { type ChartRange, type DatasetFilter, showAll } from '../model/chartState';
import { formatWeekdayDate } from '../model/formats';
import type { ChartFigures, ChartOptions } from '../model/options';
import type { StateManager } from '../model/stateManager';
import { toggleState } from './elements';
import type { Header } from './header';
import type { Minimap } from './minimap';
import type { Toggles } from './toggles';
import type { Tooltip } from './tooltip';

const PIE_LABELS = 7;
const NARROWING_MS = 300;
const PIE_TRANSITION_MS = 1000;
const MIDDLE: ChartRange = { begin: 0.4, end: 0.6 };

type Parts = {
  element: HTMLElement;
  states: StateManager;
  header: Header;
  minimap: Minimap;
  toggles: Toggles;
  tooltip: Tooltip;
  getData: () => ChartData;
  setData: (data: ChartData) => void;
};

export type Zoom = ReturnType<typeof makeZoom>;

/** A percentage chart needs no further data for its zoom: it shows the values of a day as a pie. */
export function shouldZoomToPie({ onZoom, isPercentage, type }: ChartOptions) {
  return !onZoom && isPercentage && type !== 'pie';
}

/** Zooms into the details of a label and back. */
export function makeZoom(
  options: ChartOptions,
  { element, states, header, minimap, toggles, tooltip, getData, setData }: Parts,
) {
  const isToPie = shouldZoomToPie(options);
  // Set only while the chart is zoomed in, so it is both the view to return to and the mark that
  // `change` and `isZoomed` read.
  let before: { range: ChartRange; filter: DatasetFilter } | undefined;
  let isZooming = false;

  async function zoomIn(labelIndex: number) {
    if (before || isZooming) return;

    const { begin, end, filter } = states.getState();
    const { value } = getData().xLabels[labelIndex];
    toggleIsZooming(true);
    tooltip.toggleIsLoading(true);
    let figures: ChartFigures | undefined;
    try {
      figures = isToPie ? cutPie(options, labelIndex) : await options.onZoom?.(value);
    } finally {
      tooltip.toggleIsLoading(false);
      // With figures, the lock stays on until `change` releases it. Without them, or when `onZoom`
      // fails, it is released here and the chart keeps its data; an error still reaches the
      // caller.
      toggleIsZooming(Boolean(figures));
    }
    if (!figures) return;

    // Has to be set before `change` runs, which takes the direction of the zoom from it.
    before = { range: { begin, end }, filter };
    header.zoom(formatWeekdayDate(value));
    await change(toChartData(figures), labelIndex, (isOther) => ({
      range: isOther ? { begin: 0, end: 1 } : figures.minimapRange,
      filter: isOther ? undefined : filter,
    }));
  }

  async function zoomOut() {
    if (!before || isZooming) return;

    const { range, filter } = before;
    // These indexes belong to the zoomed data, which is the old data for `change`, so their middle
    // is the label to narrow to.
    const { firstVisibleIndex, lastVisibleIndex } = states.getState();
    before = undefined;
    toggleIsZooming(true);
    await change(toChartData(options), Math.round((firstVisibleIndex + lastVisibleIndex) / 2), () => ({
      range,
      filter,
    }));
  }

  /** Widens the label until it fills the plot, and then changes to the other data. */
  async function change(
    data: ChartData,
    labelIndex: number,
    getTarget: (isOther: boolean) => { range: ChartRange; filter?: DatasetFilter },
  ) {
    const isZoomed = Boolean(before);
    const old = getData();
    const isOther = old.datasets.length !== data.datasets.length;
    tooltip.hide();
    tooltip.toggleIsZoomed(isZoomed);
    if (isToPie) {
      toggleState(element, 'zoomed-in', isZoomed);
      toggleState(element, 'animating', true);
    }

    // For label 3 of 7, the centre is 3 / 6 = 0.5 and the range about 0.43 to 0.57. With a single
    // label, the divisor 1 avoids 0 / 0.
    const center = labelIndex / (old.xLabels.length - 1 || 1);
    const halfWidth = 1 / old.xLabels.length / 2;
    states.update({
      range: { begin: center - halfWidth, end: center + halfWidth },
      filter: showAll(old, false),
      focusOn: undefined,
    });
    await wait(NARROWING_MS);

    setData(data);
    if (isOther) {
      toggles.redraw(data.datasets);
      minimap.toggle(data.type !== 'pie');
    }
    states.update({ range: MIDDLE, filter: showAll(data, false) }, true);
    await nextFrame();

    const { range, filter = showAll(data) } = getTarget(isOther);
    const width = range.end - range.begin;
    // A pie that shows one of seven days gives 1 / 7 here. Zooming out, or a target that covers
    // the full range, gives undefined.
    const minimapDelta = isZoomed && width < 1 ? width : undefined;
    minimap.setRange(range, minimapDelta);
    states.update({ range, filter, minimapDelta });
    toggles.setFilter(filter);
    toggleIsZooming(false);

    if (!isToPie) return;
    await wait(PIE_TRANSITION_MS);
    toggleState(element, 'animating', false);
  }

  function toggleIsZooming(value: boolean) {
    isZooming = value;
    header.toggleIsZooming(value);
    tooltip.toggleIsZooming(value);
  }

  function wait(ms: number) {
    return new Promise((resolve) => setTimeout(resolve, states.hasAnimations() ? ms : 0));
  }

  return { zoomIn, zoomOut, isZoomed: () => Boolean(before) };
}

/** Returns the data of the week around a label, with only that label in the visible range. */
export function cutPie(figures: ChartFigures, labelIndex: number): ChartFigures {
  const count = Math.min(PIE_LABELS, figures.labels.length);
  // Label 50 of 90 gets a window from 47 and place 3. Near the end the window stops at the last
  // label: for 88 it starts at 83 instead of 85, so the place is 5 and the range 5/7 to 6/7. With
  // only 3 labels, it starts at 0.
  const from = clampValue(labelIndex - Math.floor(PIE_LABELS / 2), 0, figures.labels.length - count);
  const place = labelIndex - from;
  return {
    ...figures,
    type: 'pie',
    labels: figures.labels.slice(from, from + count),
    datasets: figures.datasets.map((dataset) => ({ ...dataset, values: dataset.values.slice(from, from + count) })),
    minimapRange: { begin: place / count, end: (place + 1) / count },
  };
}

function nextFrame() {
  return new Promise((resolve) => requestAnimationFrame(resolve));
}
