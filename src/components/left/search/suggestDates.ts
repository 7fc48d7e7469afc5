const MONTHS = [
  'january',
  'february',
  'march',
  'april',
  'may',
  'june',
  'july',
  'august',
  'september',
  'october',
  'november',
  'december',
];
const DAY_AND_MONTH = /^(?<day>\d{1,2}) (?<name>[a-z]{3,})$/;
const MONTH_AND_DAY = /^(?<name>[a-z]{3,}) (?<day>\d{1,2})$/;
const FIGURES = /^(?<day>\d{1,2})[./-](?<month>\d{1,2})(?:[./-](?<year>\d{2,4}))?$/;

/** Nobody has written here before. */
const FIRST_YEAR = 2015;
const YEARS_BACK = 8;

/** The days that somebody may mean who types a date, the latest first. Each begins at midnight, wherever the user is. */
export function suggestDates(query: string, now = new Date()): Date[] {
  const text = query.trim().toLowerCase();
  const parts = (DAY_AND_MONTH.exec(text) ?? MONTH_AND_DAY.exec(text) ?? FIGURES.exec(text))?.groups;
  if (!parts) return [];

  const month = parts.name ? MONTHS.findIndex((name) => name.startsWith(parts.name)) : Number(parts.month) - 1;
  const day = Number(parts.day);
  if (parts.year) {
    const year = Number(parts.year);
    return year >= FIRST_YEAR && isDate(year, month, day) ? [new Date(year, month, day)] : [];
  }

  const thisYear = now.getFullYear();
  const lastYear = new Date(thisYear, month, day) < now ? thisYear : thisYear - 1;
  // In any usual year: most of those that follow would have no 29 February.
  if (!isDate(2021, month, day)) return [];
  return Array.from({ length: YEARS_BACK }, (_, index) => new Date(lastYear - index, month, day));
}

function isDate(year: number, month: number, day: number) {
  const date = new Date(year, month, day);
  return date.getMonth() === month && date.getDate() === day;
}
