/*
 * Checks the stages between a chart's figures and its pixels: short and full numbers, stacked
 * points and shares, the projection, and the thinning of long lines. The cases about points run
 * through the model and the state first, as preparePoints needs both. The projection and the lines
 * are given plain numbers instead, so their results can be worked out by hand.
 */
import { describe, expect, test } from 'vitest';
import { makeGraph } from '../../../../test/makers';
import { toChartData } from './chartData';
import { computeState, showAll } from './chartState';
import { formatFull, formatShort } from './formats';
import type { ChartFigures } from './options';
import { preparePoints } from './points';
import { makeProjection } from './projection';
import { simplifyLine } from './simplifyLine';

// One decimal is kept below 100 units and dropped if it is 0: 2000 becomes "2.0" and then "2K",
// while 250 thousands are written without decimals from the start.
test.each([
  [7, '7'],
  [999, '999'],
  [1500, '1.5K'],
  [2000, '2K'],
  [12_500, '12.5K'],
  [250_000, '250K'],
  [2_500_000, '2.5M'],
])('writes %i on an axis as %s', (value, text) => {
  expect(formatShort(value)).toBe(text);
});

test('groups the digits of a full figure', () => {
  expect([0, 999, 1000, 1_234_567].map(formatFull)).toEqual(['0', '999', '1 000', '1 234 567']);
});

describe('points', () => {
  // Reduces each point to the bottom and the top of its piece of the stack. A case names only the
  // datasets that it hides, since its filter is laid over one that shows all. The whole of 100
  // makes shares read as per cent.
  const prepare = (values: number[][], figures: Partial<ChartFigures>, filter = {}) => {
    const data = toChartData(makeGraph(values, { type: 'bar', ...figures }));
    const change = { range: { begin: 0, end: 1 }, filter: { ...showAll(data), ...filter } };
    const state = computeState(data, change, { width: 400, height: 320 });
    const points = preparePoints(data, state, 0, values[0].length - 1, 100, figures.type === 'pie');
    return points.map((list) => list.map(({ stackOffset, stackValue }) => [stackOffset, stackValue]));
  };

  // The datasets are [1, 0] and [3, 0]. At the first label, 1 of 4 is 25 per cent, and the second
  // share is stacked on it up to 100. The second label sums up to 0, where a share must be 0
  // instead of NaN. A pie adds both labels together and has one point for each dataset.
  test.each<[string, Partial<ChartFigures>, object, number[][][]]>([
    [
      'beside each other',
      {},
      {},
      [
        [
          [0, 1],
          [0, 0],
        ],
        [
          [0, 3],
          [0, 0],
        ],
      ],
    ],
    [
      'on top of each other',
      { isStacked: true },
      {},
      [
        [
          [0, 1],
          [0, 0],
        ],
        [
          [1, 4],
          [0, 0],
        ],
      ],
    ],
    [
      'without what is hidden',
      { isStacked: true },
      { y0: false },
      [
        [
          [0, 0],
          [0, 0],
        ],
        [
          [0, 3],
          [0, 0],
        ],
      ],
    ],
    [
      'as shares, of nothing as well',
      { isPercentage: true },
      {},
      [
        [
          [0, 25],
          [0, 0],
        ],
        [
          [25, 100],
          [0, 0],
        ],
      ],
    ],
    ['as the sectors of a pie', { type: 'pie' }, {}, [[[0, 25]], [[25, 100]]]],
  ])('stand %s', (_name, figures, filter, expected) => {
    expect(
      prepare(
        [
          [1, 0],
          [3, 0],
        ],
        figures,
        filter,
      ),
    ).toEqual(expected);
  });
});

// The whole range has a padding of 10 at both ends, which leaves 380 pixels for 8 steps. The
// middle half touches neither end and has no padding: 4 steps fill 400 pixels, so label 0 lies 2
// steps of 100 pixels left of the plot.
test.each([
  ['all', { begin: 0, end: 1 }, [10, 390]],
  ['the middle', { begin: 0.25, end: 0.75 }, [-200, 600]],
])('finds the way from labels to pixels and back: %s', (_name, range, edges) => {
  const projection = makeProjection({
    ...range,
    totalXWidth: 8,
    yMin: 100,
    yMax: 200,
    availableWidth: 400,
    availableHeight: 290,
    xPadding: 10,
    yPadding: 15,
  });
  expect([projection.toPixels(0, 100), projection.toPixels(8, 200)]).toEqual([
    [edges[0], 290],
    [edges[1], 15],
  ]);
  for (let label = 0; label <= 8; label++) {
    // The labels are at least 47.5 pixels apart, so a pointer 5 pixels beside one still belongs to
    // it.
    expect(projection.findClosestLabelIndex(projection.toPixels(label, 0)[0] + 5)).toBe(label);
  }
});

describe('a line with too many points', () => {
  // The index of a height serves as its x. Only the x values are kept from the result, which
  // therefore lists the indexes of the remaining points.
  const simplify = (heights: number[], tolerance = 1) =>
    Array.from(simplifyLine(Float64Array.from(heights.flatMap((y, x) => [x, y])), tolerance)).filter(
      (_, index) => index % 2 === 0,
    );

  // Points 2 and 4 stay because they are almost 2 away from the steep lines to the peak, while 0.2
  // is within the tolerance of 1. Five points are too few to be simplified at all.
  test.each([
    ['keeps its ends', [0, 0, 0, 0, 0, 0, 0], [0, 6]],
    ['keeps its peaks, and no noise', [0, 0.2, 0, 50, 0, 0.2, 0], [0, 2, 3, 4, 6]],
    ['keeps everything when it is short', [0, 0, 0, 0, 0], [0, 1, 2, 3, 4]],
  ])('%s', (_name, heights, expected) => {
    expect(simplify(heights)).toEqual(expected);
  });

  test('comes close to the whole line everywhere', () => {
    const heights = Array.from({ length: 2000 }, (_, x) => 100 * Math.sin(x / 40) + 20 * Math.sin(x / 3));
    const kept = simplify(heights, 2);
    expect(kept.length).toBeLessThan(1500);
    kept.slice(1).forEach((to, index) => {
      const from = kept[index];
      for (let x = from; x <= to; x++) {
        const y = heights[from] + ((heights[to] - heights[from]) * (x - from)) / (to - from);
        const slope = (heights[to] - heights[from]) / (to - from);
        // Dividing the vertical gap by this length gives the distance at a right angle to the kept
        // line, which is what the tolerance limits.
        expect(Math.abs(heights[x] - y) / Math.hypot(1, slope)).toBeLessThanOrEqual(2);
      }
    });
  });

  test('is not lost where it comes back to its beginning', () => {
    // The first and the last point are the same, so there is no direction to measure from, and the
    // line is cut at its middle point instead. The four corners must survive; 0, 25 lies on an
    // edge and may go.
    const square = Float64Array.of(0, 0, 50, 0, 50, 50, 0, 50, 0, 25, 0, 0);
    expect(simplifyLine(square, 1).slice(0, 8)).toEqual(square.slice(0, 8));
  });
});
