/*
 * Checks the state that is computed for a plot of 400 by 320 pixels: the labels a range covers,
 * the scales of the axes and the effect of hidden datasets. Most cases go through compute, which
 * shows all datasets and passes no previous state. The cases about hidden datasets call
 * computeState themselves, since they need their own filter or the state before.
 */
import { describe, expect, test } from 'vitest';
import { makeGraph } from '../../../../test/makers';
import { toChartData } from './chartData';
import { type ChartRange, computeState, getYStep, showAll } from './chartState';
import type { ChartFigures } from './options';

const SIZE = { width: 400, height: 320 };
const WHOLE = { begin: 0, end: 1 };

function compute(figures: ChartFigures, range: ChartRange) {
  const data = toChartData(figures);
  return computeState(data, { range, filter: showAll(data) }, SIZE);
}

const count = (length: number, from = 0) => Array.from({ length }, (_, index) => from + index);

// The last fifth of 11 labels spans steps 8 to 10; one more label is added on the left, but none
// on the right, where the data ends. With 10 labels, 0.3 to 0.33 spans 2.7 to 2.97, which contains
// no label, so the closest one, 3, is used.
test.each<[string, number[], ChartRange, [first: number, last: number, from: number, to: number]]>([
  ['all', count(10), WHOLE, [0, 9, 0, 9]],
  ['the last fifth', count(11), { begin: 0.8, end: 1 }, [8, 10, 7, 10]],
  ['a window whose ends are labels', count(50), { begin: 5 / 49, end: 29 / 49 }, [5, 29, 4, 30]],
  ['a window between two labels', count(10), { begin: 0.3, end: 0.33 }, [3, 3, 2, 4]],
  ['a day alone', [7], WHOLE, [0, 0, 0, 0]],
  ['the last of a week', count(7), { begin: 6 / 7, end: 1 }, [6, 6, 5, 6]],
])('finds the labels of %s', (_name, values, range, expected) => {
  const state = compute(makeGraph([values]), range);
  expect([state.firstVisibleIndex, state.lastVisibleIndex, state.labelFromIndex, state.labelToIndex]).toEqual(expected);
});

// 290 pixels remain above the x axis, which makes 5 rows. The visible values 1000 to 1050 need 10
// a row and get the step 18, and the minimum is lowered to its multiple 990. The 9000 lies outside
// the range and must not count.
test.each<[string, number[], ChartRange, [min: number, max: number, step: number]]>([
  ['values far from 0 keep their minimum', [1000, 1050, 1020, 9000], { begin: 0, end: 0.7 }, [990, 1050, 18]],
  ['values near 0 begin there', [5, 1050, 20, 9000], { begin: 0, end: 0.7 }, [0, 1050, 250]],
  ['zeros lie at the bottom', Array(30).fill(0), { begin: 0.5, end: 1 }, [0, 1, 1]],
  ['a constant has room above it', Array(30).fill(100), WHOLE, [100, 101, 1]],
  ['one label of many', count(10, 100), { begin: 0.3, end: 0.33 }, [103, 104, 1]],
  ['the largest step serves whatever is larger', [0, 9e9], WHOLE, [0, 9e9, 1e8]],
])('scales the plot: %s', (_name, values, range, expected) => {
  const state = compute(makeGraph([values]), range);
  expect([state.yMinViewport, state.yMaxViewport, getYStep(state.yAxisScale)]).toEqual(expected);
});

test('shows every second label where they would touch, and every one where there is room', () => {
  const figures = makeGraph([count(90)]);
  // 8 labels fit into 400 pixels. 89 steps are about 11 times as many, which rounds up to 2 ** 4;
  // 14 steps need 2 ** 1, and 8 steps fit as they are.
  expect(compute(figures, WHOLE).xAxisScale).toBe(4);
  expect(compute(figures, { begin: 0, end: 14 / 89 }).xAxisScale).toBe(1);
  expect(compute(figures, { begin: 0, end: 8 / 89 }).xAxisScale).toBe(0);
});

test('measures the dataset with an axis of its own by itself', () => {
  const state = compute(
    makeGraph(
      [
        [9000, 9100],
        [3, 60],
      ],
      { hasSecondYAxis: true },
    ),
    WHOLE,
  );
  expect([state.yMinViewport, state.yMaxViewport]).toEqual([9000, 9100]);
  // 3 is less than a tenth of 60, so this axis begins at 0, whereas 9000 is close enough to 9100
  // to stay.
  expect([state.yMinViewportSecond, state.yMaxViewportSecond]).toEqual([0, 60]);
});

describe('hidden datasets', () => {
  const values = [
    [1, 2, 3],
    [10, 20, 30],
  ];

  test.each([
    ['alone', false, 3],
    ['stacked', true, 3],
  ])('leave the plot to the others: %s', (_name, isStacked, yMax) => {
    const data = toChartData(makeGraph(values, { isStacked }));
    const state = computeState(data, { range: WHOLE, filter: { y0: true, y1: false } }, SIZE);
    expect(state.yMaxViewport).toBe(yMax);
  });

  test.each([
    ['alone', false, 30],
    ['stacked', true, 33],
  ])('leave the axes in their places when all are gone: %s', (_name, isStacked, yMax) => {
    const data = toChartData(makeGraph(values, { isStacked }));
    const before = computeState(data, { range: WHOLE, filter: showAll(data) }, SIZE);
    // The change has no range, so it comes from `before`, like the old maxima. Without that state,
    // the maxima would be 1.
    const state = computeState(data, { filter: showAll(data, false) }, SIZE, before);
    expect([state.yMaxViewport, state.yMaxMinimap]).toEqual([yMax, yMax]);
  });
});
