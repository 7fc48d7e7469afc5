import { parseDateSearchQuery } from '../../../shared/formats/dateQueries';

const YEARS_BACK = 8;

/**
 * Returns the days that the query may mean, the latest one first. Each day begins at midnight in the user's time zone.
 */
export function suggestDates(query: string, now = new Date()): Date[] {
  const [day, month, year] = parseDateSearchQuery(query.trim())?.split('-').map(Number).reverse() ?? [];
  if (!day) return [];
  if (year) return [new Date(year, month - 1, day)];

  const thisYear = now.getFullYear();
  const lastYear = new Date(thisYear, month - 1, day) < now ? thisYear : thisYear - 1;
  return Array.from({ length: YEARS_BACK }, (_, index) => new Date(lastYear - index, month - 1, day));
}
