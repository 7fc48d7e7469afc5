/*
 * Checks the first day, the last day and the full weeks of the grid for months at the edge cases.
 */
import { expect, test } from 'vitest';
import { getMonthDays } from './monthDays';

test.each([
  ['begins on a Monday and fills whole weeks', 2027, 1, 'Mon Feb 01', 'Sun Feb 28'],
  ['begins on a Sunday', 2027, 7, 'Mon Jul 26', 'Sun Sep 05'],
  ['is the last of its year', 2026, 11, 'Mon Nov 30', 'Sun Jan 03'],
])('a month that %s is shown with complete weeks', (_, year, month, first, last) => {
  // Cuts "Mon Feb 01 2027" to "Mon Feb 01".
  const days = getMonthDays(year, month).map((day) => day.toDateString().slice(0, 10));
  expect([days[0], days.at(-1), days.length % 7]).toEqual([first, last, 0]);
});
