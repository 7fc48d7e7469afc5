const DAYS_IN_WEEK = 7;

/** What a calendar shows of a month: whole weeks from Monday on, with the days of its neighbours that belong to them. */
export function getMonthDays(year: number, month: number) {
  const leadingCount = (new Date(year, month, 1).getDay() + DAYS_IN_WEEK - 1) % DAYS_IN_WEEK;
  const length = new Date(year, month + 1, 0).getDate();
  const weekCount = Math.ceil((leadingCount + length) / DAYS_IN_WEEK);
  return Array.from({ length: weekCount * DAYS_IN_WEEK }, (_, i) => new Date(year, month, 1 - leadingCount + i));
}
