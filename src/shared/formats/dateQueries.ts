import { padToTwoDigits } from './numberFormats';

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

const DAY_AND_MONTH = /\d{1,2}\s[a-z]{3,}/i;
const MONTH_AND_DAY = /[a-z]{3,}\s\d{1,2}/i;
const NUMERIC_DATE = /\d{1,2}[./-]\d{1,2}(?:[./-]\d{2,4})?/;

const EARLIEST_YEAR = 2015;
/** Not a leap year: a search without a year looks for the day in every year, so 29 February is no valid answer. */
const COMMON_YEAR = 2021;

/** Returns the day in a search text: as "YYYY-MM-DD", or as "MM-DD" if the text has no year. */
export function parseDateSearchQuery(query = '') {
  if (NUMERIC_DATE.test(query)) {
    const [day, month, year] = query.split(/[./-]/);
    return formatDateKey(Number(day), Number(month), year ? Number(year) : undefined);
  }

  const [first, second] = query.split(' ');
  if (DAY_AND_MONTH.test(query)) return formatDateKey(Number(first), findMonth(second));
  if (MONTH_AND_DAY.test(query)) return formatDateKey(Number(second), findMonth(first));
  return undefined;
}

function findMonth(word = '') {
  return MONTHS.findIndex((month) => month.startsWith(word.toLowerCase())) + 1;
}

function formatDateKey(day: number, month: number, year?: number) {
  if (year !== undefined && !(year >= EARLIEST_YEAR)) return undefined;

  const date = new Date(year ?? COMMON_YEAR, month - 1, day);
  if (date.getMonth() !== month - 1 || date.getDate() !== day) return undefined;

  const monthAndDay = [month, day].map(padToTwoDigits).join('-');
  return year === undefined ? monthAndDay : `${year}-${monthAndDay}`;
}
