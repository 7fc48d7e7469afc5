import type { ChartData } from './chartData';
import type { ChartState } from './chartState';

export interface ChartPoint {
  labelIndex: number;
  value: number;
  /** What is left of it while its dataset fades. */
  visibleValue: number;
  stackOffset: number;
  stackValue: number;
}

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
  const lists = data.datasets.map(({ key, values }) => {
    const opacity = data.isStacked ? state[`opacity#${key}`] : 1;
    const toPoint = (labelIndex: number, value: number): ChartPoint => {
      const visibleValue = value * opacity;
      return { labelIndex, value, visibleValue, stackOffset: 0, stackValue: visibleValue };
    };
    if (isPie) {
      return [
        toPoint(
          from,
          values.slice(from, to + 1).reduce((sum, value) => sum + value, 0),
        ),
      ];
    }

    const points: ChartPoint[] = [];
    for (let i = from; i <= to; i++) points.push(toPoint(i, values[i]));
    return points;
  });

  if (data.isPercentage) turnIntoShares(lists, whole);
  if (data.isStacked) stack(lists);
  return lists;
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
