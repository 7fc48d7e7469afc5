import type { TranslateFunction } from '../../../shared/translateFunction';

/** The periods to choose from, each with the longest period that it stands for. */
const PERIODS = [
  { value: '7', upTo: 7, unit: 'Weeks', count: 1 },
  { value: '30', upTo: 30, unit: 'Months', count: 1 },
  { value: '90', upTo: 93, unit: 'Months', count: 3 },
  { value: '183', upTo: 183, unit: 'Months', count: 6 },
  { value: '365', upTo: Number.POSITIVE_INFINITY, unit: 'Years', count: 1 },
];

const DAYS_PER_YEAR = 365;

export function findSessionPeriod(ttlDays: number | undefined) {
  return ttlDays === undefined ? undefined : PERIODS.find(({ upTo }) => ttlDays <= upTo)!.value;
}

/** A year is offered only to those who have it already. */
export function getSessionPeriods(translate: TranslateFunction, ttlDays = 0) {
  return PERIODS.filter(({ value }) => Number(value) < DAYS_PER_YEAR || ttlDays >= DAYS_PER_YEAR).map(
    ({ value, unit, count }) => ({ value, label: translate(unit, count) }),
  );
}
