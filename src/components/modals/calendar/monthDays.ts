const DAYS_IN_WEEK = 7;

/**
 * Returns the days that a calendar shows for a month. Weeks start on
 * Monday, and incomplete ones also contain days of the neighbouring months.
 */
export function getMonthDays(year: number, month: number) {
  const leadingCount = (new Date(year, month, 1).getDay() + DAYS_IN_WEEK - 1) % DAYS_IN_WEEK;
  const length = new Date(year, month + 1, 0).getDate();
  const weekCount = Math.ceil((leadingCount + length) / DAYS_IN_WEEK);
  return Array.from({ length: weekCount * DAYS_IN_WEEK }, (_, i) => new Date(year, month, 1 - leadingCount + i));
}
