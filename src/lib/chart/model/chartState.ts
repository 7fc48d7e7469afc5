/*
 * Computes the complete state of a chart from its data, a change, the size and the previous state.
 * computeState merges the change into the old range and filter, finds the visible labels, measures
 * the shown datasets for the plot and the minimap, and then derives the axis scales from these
 * bounds. Nothing is remembered between calls, so the caller has to hand the last state back in.
 * The first call must bring a range and a filter, as a dataset missing from the filter counts as
 * hidden.
 */
import { type ChartData, type ChartDataset, findExtremes } from './chartData';

/**
 * Fractions of the way from the first label to the last: with 11 labels, 0.8 to 1 covers the
 * indexes 8 to 10.
 */
export type ChartRange = {
  begin: number;
  end: number;
};

/**
 * The pointer over a pie: the angle as a fraction of a full turn from the
 * top, and the distance from the centre in pixels.
 */
export type PiePointer = {
  turn: number;
  distance: number;
};

export type DatasetFilter = Record<string, boolean>;
export type OpacityField = `opacity#${string}`;

export interface ChartState extends ChartRange {
  /** The number of steps from the first label to the last. */
  totalXWidth: number;
  firstVisibleIndex: number;
  lastVisibleIndex: number;
  /** The visible range with one more label on each side, so that lines reach the edges. */
  labelFromIndex: number;
  labelToIndex: number;

  xAxisScale: number;
  /**
   * An index into the list of steps, to be read with getYStep, and not the step itself.
   */
  yAxisScale: number;
  yAxisScaleSecond: number;

  /**
   * The viewport bounds cover the visible labels, the minimap bounds all labels.
   */
  yMinViewport: number;
  yMaxViewport: number;
  yMinMinimap: number;
  yMaxMinimap: number;
  yMinViewportSecond: number;
  yMaxViewportSecond: number;
  yMinMinimapSecond: number;
  yMaxMinimapSecond: number;

  filter: DatasetFilter;
  focusOn?: number | PiePointer;
  /** The visible range moves in steps of this size. */
  minimapDelta?: number;
  /**
   * Computed as 0 or 1. Stacked points multiply their values by it, so a fraction in between makes
   * a dataset grow or shrink.
   */
  [opacity: OpacityField]: number;
}

export type ChartChange = {
  range?: ChartRange;
  filter?: DatasetFilter;
  /**
   * Passing `undefined` explicitly clears the focus, while leaving the field out keeps the old
   * one, because computeState tests with `in`. The same holds for minimapDelta.
   */
  focusOn?: number | PiePointer;
  minimapDelta?: number;
};

export type ChartSize = {
  width: number;
  height: number;
};

type YBounds = {
  yMinViewport: number;
  yMaxViewport: number;
  yMinMinimap: number;
  yMaxMinimap: number;
};

export const X_AXIS_HEIGHT = 30;

const X_LABEL_SPACING = 45;
const Y_ROW_HEIGHT = 50;
const KEPT_MIN_SHARE = 0.1;
/** Rounding errors in the range must not exclude a label at its end. */
const INDEX_PRECISION = 1e-9;
/**
 * Used when no dataset is shown and there is no earlier state. The height of 1 matters, since
 * projections divide by the difference of the bounds.
 */
const UNKNOWN_BOUNDS: YBounds = { yMinViewport: 0, yMaxViewport: 1, yMinMinimap: 0, yMaxMinimap: 1 };
/**
 * The order must stay ascending: findYScale takes the first step that is large enough. The first
 * entry is also the height given to constant values.
 */
const Y_STEPS = [
  1, 2, 8, 18, 50, 100, 250, 500, 1000, 2500, 5000, 10_000, 25_000, 50_000, 100_000, 250_000, 500_000, 1_000_000,
  2_500_000, 5_000_000, 10_000_000, 25_000_000, 50_000_000, 100_000_000,
];

export function getYStep(scale: number) {
  return Y_STEPS[scale] ?? Y_STEPS.at(-1)!;
}

export function showAll({ datasets }: ChartData, isShown = true): DatasetFilter {
  return Object.fromEntries(datasets.map(({ key }) => [key, isShown]));
}

export function computeState(
  data: ChartData,
  change: ChartChange,
  { width, height }: ChartSize,
  previous?: ChartState,
): ChartState {
  const range = { ...(previous && { begin: previous.begin, end: previous.end }), ...change.range } as ChartRange;
  // Filters are merged key by key, so a change may name only the datasets that it switches.
  const filter = { ...previous?.filter, ...change.filter };
  const lastIndex = data.xLabels.length - 1;
  // At least 1, because a projection divides by it even if there is only one label.
  const totalXWidth = Math.max(1, lastIndex);
  const [first, last] = findVisibleLabels(range, totalXWidth, lastIndex);

  // The number of labels that fit side by side, 8 for 400 pixels. 89 visible steps then give the
  // scale ceil(log2(89 / 8)) = 4. For a single label, the quotient 0 is replaced by 1, as the
  // logarithm of 0 would be -Infinity.
  const columns = Math.max(1, Math.floor(width / X_LABEL_SPACING));
  const shown = data.datasets.filter(({ key }) => filter[key]);
  const main = data.isStacked
    ? computeStackedBounds(shown, first, last, previous)
    : computeBounds(
        shown.filter(({ hasOwnYAxis }) => !hasOwnYAxis),
        first,
        last,
        lastIndex,
        previous,
      );
  const second = computeBounds(
    shown.filter(({ hasOwnYAxis }) => hasOwnYAxis),
    first,
    last,
    lastIndex,
    previous && {
      yMinViewport: previous.yMinViewportSecond,
      yMaxViewport: previous.yMaxViewportSecond,
      yMinMinimap: previous.yMinMinimapSecond,
      yMaxMinimap: previous.yMaxMinimapSecond,
    },
  );
  // The scales are found before the minima are rounded: each minimum is then lowered to a multiple
  // of its axis's step, as from 1000 to 990 for the step 18.
  const yAxisScale = findYScale(main, height);
  const yAxisScaleSecond = findYScale(second, height);

  const state: ChartState = {
    ...range,
    totalXWidth,
    firstVisibleIndex: first,
    lastVisibleIndex: last,
    labelFromIndex: Math.max(0, first - 1),
    labelToIndex: Math.min(last + 1, lastIndex),
    xAxisScale: Math.ceil(Math.log2((last - first) / columns || 1)),
    yAxisScale,
    yAxisScaleSecond,
    yMinViewport: main.yMinViewport - (main.yMinViewport % getYStep(yAxisScale)),
    yMaxViewport: main.yMaxViewport,
    yMinMinimap: main.yMinMinimap,
    yMaxMinimap: main.yMaxMinimap,
    yMinViewportSecond: second.yMinViewport - (second.yMinViewport % getYStep(yAxisScaleSecond)),
    yMaxViewportSecond: second.yMaxViewport,
    yMinMinimapSecond: second.yMinMinimap,
    yMaxMinimapSecond: second.yMaxMinimap,
    filter,
    focusOn: 'focusOn' in change ? change.focusOn : previous?.focusOn,
    minimapDelta: 'minimapDelta' in change ? change.minimapDelta : previous?.minimapDelta,
  };
  for (const { key } of data.datasets) state[`opacity#${key}`] = filter[key] ? 1 : 0;
  return state;
}

function findVisibleLabels({ begin, end }: ChartRange, totalXWidth: number, lastIndex: number) {
  const first = Math.max(0, Math.ceil(totalXWidth * begin - INDEX_PRECISION));
  const last = Math.min(Math.floor(totalXWidth * end + INDEX_PRECISION), lastIndex);
  if (first <= last) return [first, last];

  // A small range may lie between two labels. Then the closest one is used.
  const closest = Math.min(Math.round((totalXWidth * (begin + end)) / 2), lastIndex);
  return [closest, closest];
}

/** If no dataset is shown, the old bounds stay, so that the axes don't jump. */
function computeStackedBounds(
  datasets: ChartDataset[],
  first: number,
  last: number,
  previous: YBounds = UNKNOWN_BOUNDS,
): YBounds {
  // Stacks stand on 0, so only the maxima are taken over from the previous bounds.
  if (!datasets.length) return { ...previous, yMinViewport: 0, yMinMinimap: 0 };

  // Adds up the datasets label by label: [1, 2, 3] and [10, 20, 30] give [11, 22, 33]. Each
  // dataset needs a value wherever the first one has one, or the sum becomes NaN. If all sums are
  // 0, the maximum becomes 1 to leave some height.
  const sums = datasets[0].values.map((_, index) => datasets.reduce((sum, { values }) => sum + values[index], 0));
  return {
    yMinViewport: 0,
    yMaxViewport: Math.max(0, findExtremes([sums], first, last).yMax) || 1,
    yMinMinimap: 0,
    yMaxMinimap: Math.max(0, findExtremes([sums]).yMax) || 1,
  };
}

function computeBounds(
  datasets: ChartDataset[],
  first: number,
  last: number,
  lastIndex: number,
  previous: YBounds = UNKNOWN_BOUNDS,
): YBounds {
  // Without any labels, the extremes would be infinite, so the old bounds are kept in this case
  // too.
  if (!datasets.length || lastIndex < 0) return previous;

  const [yMinMinimap, yMaxMinimap] = toDrawableBounds(
    Math.min(...datasets.map(({ yMin }) => yMin)),
    Math.max(...datasets.map(({ yMax }) => yMax)),
  );
  // When all labels are visible, the plot has the bounds of the minimap, and the values needn't be
  // searched again.
  if (first === 0 && last === lastIndex) {
    return { yMinViewport: yMinMinimap, yMaxViewport: yMaxMinimap, yMinMinimap, yMaxMinimap };
  }

  const inSight = findExtremes(
    datasets.map(({ values }) => values),
    first,
    last,
  );
  const [yMinViewport, yMaxViewport] = toDrawableBounds(inSight.yMin, inSight.yMax);
  return { yMinViewport, yMaxViewport, yMinMinimap, yMaxMinimap };
}

/**
 * The bounds begin at 0 unless all values are far above. If all values are the
 * same, there is still some height for the line.
 */
function toDrawableBounds(yMin: number, yMax: number) {
  // 5 / 1050 is below the share, so the axis begins at 0; 1000 / 1050 is above it, and 1000 stays.
  // If all values are 0, the quotient is NaN, the comparison fails and the minimum is 0 as well.
  const min = yMin / yMax > KEPT_MIN_SHARE ? yMin : 0;
  return [min, yMax === min ? min + Y_STEPS[0] : yMax];
}

function findYScale({ yMinViewport, yMaxViewport }: YBounds, height: number) {
  const rows = Math.floor((height - X_AXIS_HEIGHT) / Y_ROW_HEIGHT);
  // With 5 rows, a span of 1050 needs 210 a row and gets the step 250. If even the largest step is
  // too small, it is used nevertheless.
  const scale = Y_STEPS.findIndex((step) => step >= (yMaxViewport - yMinViewport) / rows);
  return scale === -1 ? Y_STEPS.length - 1 : scale;
}
