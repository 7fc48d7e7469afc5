import type { ChartData, ChartDataset } from './chartData';
import type { ChartState } from './chartState';

export type ChartPoint = {
  labelIndex: number;
  value: number;
  /** What is left of it while its dataset fades. */
  visibleValue: number;
  stackOffset: number;
  stackValue: number;
};

/** Of what isn't stacked. Thousands of new ones in each frame of a drag would keep the browser busy cleaning up. */
const lastingPoints = new WeakMap<ChartDataset, ChartPoint[]>();

/**
 * The points of each dataset between two labels. Shares come as parts of `whole`. A pie has one point for all labels
 * together.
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
