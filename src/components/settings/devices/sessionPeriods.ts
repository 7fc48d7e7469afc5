import type { TranslateFunction } from '../../../shared/translateFunction';

/** The available options. Each is selected for stored periods of up to `upTo` days. */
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

/** Returns the options. A year is only offered if it is already selected. */
export function getSessionPeriods(translate: TranslateFunction, ttlDays = 0) {
  return PERIODS.filter(({ value }) => Number(value) < DAYS_PER_YEAR || ttlDays >= DAYS_PER_YEAR).map(
    ({ value, unit, count }) => ({ value, label: translate(unit, count) }),
  );
}
