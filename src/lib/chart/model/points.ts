import type { ChartData, ChartDataset } from './chartData';
import type { ChartState } from './chartState';

export type ChartPoint = {
  labelIndex: number;
  value: number;
  /** The value while the dataset fades in or out. */
  visibleValue: number;
  stackOffset: number;
  stackValue: number;
};

/**
 * The points of datasets that aren't stacked. They are reused, since thousands of new
 * objects for each frame would slow the browser down.
 */
const lastingPoints = new WeakMap<ChartDataset, ChartPoint[]>();

/**
 * Returns the points of each dataset between two labels. In percentage charts, their values are parts of `whole`. A pie
 * has one point for all labels together.
 */
export function preparePoints(
  data: ChartData,
  state: ChartState,
  from: number,
  to: number,
  whole: number,
  isPie = false,
): ChartPoint[][] {
  if (!data.isStacked) return data.datasets.map((dataset) => getLastingPoints(data, dataset).slice(from, to + 1));

  const lists = data.datasets.map(({ key, values }) => {
    const opacity = state[`opacity#${key}`];
    if (isPie) {
      const sum = values.slice(from, to + 1).reduce((total, value) => total + value, 0);
      return [makePoint(from, sum, opacity)];
    }

    const points: ChartPoint[] = [];
    for (let i = from; i <= to; i++) points.push(makePoint(i, values[i], opacity));
    return points;
  });

  if (data.isPercentage) turnIntoShares(lists, whole);
  if (data.isStacked) stack(lists);
  return lists;
}

function getLastingPoints({ xLabels }: ChartData, dataset: ChartDataset) {
  let points = lastingPoints.get(dataset);
  if (!points) {
    points = xLabels.map((_, index) => makePoint(index, dataset.values[index]));
    lastingPoints.set(dataset, points);
  }
  return points;
}

function makePoint(labelIndex: number, value: number, opacity = 1): ChartPoint {
  const visibleValue = value * opacity;
  return { labelIndex, value, visibleValue, stackOffset: 0, stackValue: visibleValue };
}

function turnIntoShares(lists: ChartPoint[][], whole: number) {
  lists[0]?.forEach((_, index) => {
    const sum = lists.reduce((total, points) => total + points[index].visibleValue, 0);
    for (const points of lists) {
      points[index].visibleValue = sum ? (points[index].visibleValue / sum) * whole : 0;
    }
  });
}

function stack(lists: ChartPoint[][]) {
  lists.forEach((points, order) => {
    points.forEach((point, index) => {
      point.stackOffset = order ? lists[order - 1][index].stackValue : 0;
      point.stackValue = point.stackOffset + point.visibleValue;
    });
  });
}
