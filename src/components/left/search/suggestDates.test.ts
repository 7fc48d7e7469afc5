/*
 * Checks how typed text becomes dates: a full date gives one day, a date without a year gives
 * several, and anything else gives none.
 */
import { expect, test } from 'vitest';
import { suggestDates } from './suggestDates';

/**
 * Takes months from 1, while `Date` counts them from 0.
 */
const day = (year: number, month: number, date: number) => new Date(year, month - 1, date);
/**
 * A fixed "today", so that the results don't depend on when the test runs.
 */
const summer = day(2024, 6, 1);

test.each([
  ['17.05.2021', day(2021, 5, 17)],
  ['17/5/2021 ', day(2021, 5, 17)],
  ['29-02-2024', day(2024, 2, 29)],
])('%s means one day, which begins at midnight', (query, date) => {
  expect(suggestDates(query, summer)).toEqual([date]);
});

// On 1 June 2024, 17 May has already been, so the years run from 2024 down to 2017. 31 December is
// still to come, so they start at 2023.
test.each([
  ['17 may', [5, 17], 2024],
  ['May 17', [5, 17], 2024],
  ['17.5', [5, 17], 2024],
  ['31 dec', [12, 31], 2023],
])('%s can mean that day in each of the last eight years', (query, [month, date], lastYear) => {
  const years = Array.from({ length: 8 }, (_, index) => lastYear - index);
  expect(suggestDates(query, summer)).toEqual(years.map((year) => day(year, month, date)));
});

test.each(['31.02.2021', '17.13', '32 may', '29 feb', '17.05.2014', '17.05.21', '17 ma', '17 mayor', 'may', ''])(
  '"%s" is no date',
  (query) => {
    expect(suggestDates(query, summer)).toEqual([]);
  },
);
