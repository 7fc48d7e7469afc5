import { parseDateSearchQuery } from '../../../shared/formats/dateQueries';

const YEARS_BACK = 8;

/** The days that somebody may mean who types a date, the latest first. Each begins at midnight, wherever the user is. */
export function suggestDates(query: string, now = new Date()): Date[] {
  const [day, month, year] = parseDateSearchQuery(query.trim())?.split('-').map(Number).reverse() ?? [];
  if (!day) return [];
  if (year) return [new Date(year, month - 1, day)];

  const thisYear = now.getFullYear();
  const lastYear = new Date(thisYear, month - 1, day) < now ? thisYear : thisYear - 1;
  return Array.from({ length: YEARS_BACK }, (_, index) => new Date(lastYear - index, month - 1, day));
}
