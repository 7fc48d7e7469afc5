/*
 * Turns dates and times into text for a locale, in the local time zone. Dates are first reduced to
 * the start of their day, which then serves as part of the key for memoized formatting. Times are
 * put together by hand and aren't memoized.
 */
import { memoizeByArgs } from './memoize';
import type { TranslateFunction } from './translateFunction';

type MonthStyle = 'numeric' | 'short' | 'long';

const formatDay = memoizeByArgs(
  (dayStart: number, locale: string, noYear: boolean, monthStyle: MonthStyle, noDay: boolean) =>
    new Date(dayStart).toLocaleDateString(locale, {
      year: noYear ? undefined : 'numeric',
      month: monthStyle,
      day: noDay ? undefined : 'numeric',
    }),
);

export function getDayStartAt(date: Date | number) {
  // The new Date keeps setHours from changing the caller's object; setHours itself returns a
  // timestamp.
  return new Date(date).setHours(0, 0, 0, 0);
}

export function formatDateToString(
  date: Date | number,
  locale = 'en-US',
  noYear = false,
  monthStyle: MonthStyle = 'short',
  noDay = false,
) {
  // All times of a day share one text: asking the platform for it is slow.
  return formatDay(getDayStartAt(date), locale, noYear, monthStyle, noDay);
}

export function formatNumericDate(translate: TranslateFunction, date: Date | number) {
  return formatDateToString(date, translate.code, false, 'numeric');
}

export function formatTime(translate: TranslateFunction, date: Date | number) {
  const time = new Date(date);
  const hours = time.getHours();
  const minutes = padToTwoDigits(time.getMinutes());
  if (translate.timeFormat !== '12h') return `${padToTwoDigits(hours)}:${minutes}`;

  // Hours 0 and 12 both leave 0 and become 12: 0:05 gives "12:05 AM", 13:05 gives "01:05 PM".
  return `${padToTwoDigits(hours % 12 || 12)}:${minutes} ${hours < 12 ? 'AM' : 'PM'}`;
}

function padToTwoDigits(value: number) {
  return String(value).padStart(2, '0');
}
