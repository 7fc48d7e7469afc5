/*
 * Checks that cutting a percentage area chart gives a pie of at most seven labels whose visible
 * range holds exactly the chosen day, also at both ends and with few labels.
 */
import { expect, test } from 'vitest';
import { makeGraph } from '../../../../test/makers';
import { toChartData } from '../model/chartData';
import { computeState } from '../model/chartState';
import { cutPie } from './zoom';

test.each([
  ['in the middle', 90, 50],
  ['the first', 90, 0],
  ['the third', 90, 2],
  ['the last but one', 90, 88],
  ['the last', 90, 89],
  ['of a few', 3, 1],
  ['of a single one', 1, 0],
])('cuts a pie of one day: %s', (_name, count, day) => {
  // Each value equals its index, so the visible value tells which day was cut out.
  const days = Array.from({ length: count }, (_, index) => index);
  const pie = cutPie(makeGraph([days], { type: 'area', isPercentage: true }), day);
  const data = toChartData(pie);
  const state = computeState(data, { range: pie.minimapRange }, { width: 400, height: 320 });
  expect(pie.labels).toHaveLength(Math.min(7, count));
  expect(state.firstVisibleIndex).toBe(state.lastVisibleIndex);
  expect(data.datasets[0].values[state.firstVisibleIndex]).toBe(day);
});
