/*
 * Turns dates into clock times, calendar dates, weekdays and phrases such as "yesterday", all in
 * local time. Dates given as numbers are in milliseconds, except where a function is marked as
 * taking seconds. The functions for recent dates compare with the start of today or of a day near
 * it, and fall back to a calendar date if nothing closer fits. Most calendar dates pass through
 * formatDateToString, which shares one memoized text among all times of a day.
 */
import { memoizeByArgs } from '../memoize';
import type { TranslateFunction } from '../translateFunction';
import { getComma } from './comma';
import { getDateFormatter } from './intlFormatters';
import { padToTwoDigits } from './numberFormats';

type MonthStyle = 'numeric' | 'short' | 'long';

/**
 * In the order of getDay, where Sunday is 0. The names are only parts of translation keys, such as
 * "Weekday.ShortMonday", so they must stay in English.
 */
const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const SECONDS_IN_DAY = 86400;

/**
 * Whatever influences the text has to be an argument, because a memoized result is found by its
 * arguments. An option read from elsewhere would leave old texts in use.
 */
const formatDay = memoizeByArgs(
  (dayStart: number, locale: string, noYear: boolean, monthStyle: MonthStyle, noDay: boolean) =>
    getDateFormatter(locale, {
      year: noYear ? undefined : 'numeric',
      month: monthStyle,
      day: noDay ? undefined : 'numeric',
    }).format(dayStart),
);

export function getDayStart(date: Date | number) {
  return new Date(getDayStartAt(date));
}

export function getDayStartAt(date: Date | number) {
  // setHours changes the date it is called on, so it works on a copy and the caller's date stays
  // as it was. It returns milliseconds.
  return new Date(date).setHours(0, 0, 0, 0);
}

export function isToday(date: Date | number) {
  return getDayStartAt(date) === getDayStartAt(Date.now());
}

/** Takes and returns seconds. */
export function addOneDay(timestamp: number) {
  return timestamp + SECONDS_IN_DAY;
}

/** Results with the same key are listed under the same month. Takes seconds. */
export function getMonthGroupKey(timestamp: number) {
  const date = new Date(timestamp * 1000);
  // getMonth starts at 0, so May 2024 gives "2024-4". The key is fit for comparing, not for
  // showing.
  return `${date.getFullYear()}-${date.getMonth()}`;
}

export function formatDateToString(
  date: Date | number,
  locale = 'en-US',
  noYear = false,
  monthStyle: MonthStyle = 'short',
  noDay = false,
) {
  // The start of the day, so that the memoized text is shared by all times of the day.
  return formatDay(getDayStartAt(date), locale, noYear, monthStyle, noDay);
}

export function formatNumericDate(translate: TranslateFunction, date: Date | number) {
  return formatDateToString(date, translate.code, false, 'numeric');
}

export function formatMonthAndYear(translate: TranslateFunction, date: Date | number, isShort = false) {
  return formatDateToString(date, translate.code, false, isShort ? 'short' : 'long', true);
}

export function formatFullDateTime(
  date: Date | number,
  locale = 'en-US',
  noSeconds?: boolean,
  timeFormat?: TranslateFunction['timeFormat'],
) {
  // An undefined `second` leaves the seconds out. The hour cycle is set in both cases, since the
  // locale would decide otherwise: "en-US" would write 1:07 PM where 13:07 is wanted.
  return getDateFormatter(locale, {
    year: 'numeric',
    month: 'short',
    day: 'numeric',
    hour: 'numeric',
    minute: 'numeric',
    second: noSeconds ? undefined : 'numeric',
    hourCycle: timeFormat === '12h' ? 'h12' : 'h23',
  }).format(date);
}

export function formatTime(translate: TranslateFunction, date: Date | number) {
  // A missing timeFormat counts as 24 hours.
  if (translate.timeFormat !== '12h') {
    const time = new Date(date);
    return `${padToTwoDigits(time.getHours())}:${padToTwoDigits(time.getMinutes())}`;
  }

  const options = { hour: '2-digit', minute: '2-digit', hourCycle: 'h12' } as const;
  // Browsers use different kinds of blanks here.
  const text = getDateFormatter(translate.code ?? 'en-US', options)
    .format(date)
    .replace(/\s/g, ' ');
  // In right-to-left texts, "AM" would otherwise move to the other side of the time.
  return translate.isRtl ? `\u2068${text}\u2069` : text;
}

/** For lists with little space: returns the time, the weekday or the date. */
export function formatPastTimeShort(translate: TranslateFunction, date: Date | number) {
  const time = Number(date);
  // There is no upper bound, so a date in the future gets its time too: tomorrow at nine is
  // "09:00".
  if (time >= getDayStartFromToday(0)) return formatTime(translate, date);
  // On Wednesday, 15 May, this reaches back to 8 May at 00:00, so the Wednesday before is still
  // shown as a weekday.
  if (time >= getDayStartFromToday(-7)) return translate(`Weekday.Short${getWeekday(date)}`);
  return formatNearDate(translate, date);
}

/**
 * With `isShort`, the text is for the middle of a sentence, so "today" is in lower case
 * unless `upperFirst` is set. Weekdays and months are written as usual in the language.
 */
export function formatHumanDate(
  translate: TranslateFunction,
  date: Date | number,
  isShort = false,
  noRelative = false,
  upperFirst = false,
) {
  const isInSentence = isShort && !upperFirst;
  const relativeDay = noRelative ? undefined : formatRelativeDay(translate, date);
  // Only "today" and "yesterday" are put in lower case. Weekdays and dates skip this line, because
  // German, for example, writes them with a capital.
  if (relativeDay && isInSentence) return relativeDay[0].toLowerCase() + relativeDay.slice(1);

  // From the closest description to the most general one. `noRelative` skips the weekday as well,
  // so today becomes a plain date.
  const text =
    relativeDay ||
    (!noRelative && formatNearWeekday(translate, date, isShort)) ||
    formatNearDate(translate, date, isShort ? 'short' : 'long');
  // Some languages write weekdays in lower case, which would look wrong at the start of a text. A
  // date that begins with a digit, as in "15 mai", doesn't change.
  return isInSentence ? text : text[0].toUpperCase() + text.slice(1);
}

function formatRelativeDay(translate: TranslateFunction, date: Date | number) {
  const dayStart = getDayStartAt(date);
  if (dayStart === getDayStartFromToday(0)) return translate('Weekday.Today');
  if (dayStart === getDayStartFromToday(-1)) return translate('Weekday.Yesterday');
  return undefined;
}

function formatNearWeekday(translate: TranslateFunction, date: Date | number, isShort: boolean) {
  // Both bounds are starts of days and are included. On 15 May, 22 May at 00:00 is still near, but
  // a minute later is not.
  const isNear = Number(date) >= getDayStartFromToday(-7) && Number(date) <= getDayStartFromToday(7);
  return isNear ? translate(`Weekday.${isShort ? 'Short' : ''}${getWeekday(date)}`) : undefined;
}

export function formatHumanDateWithTime(translate: TranslateFunction, date: Date | number, upperFirst?: boolean) {
  return `${formatHumanDate(translate, date, true, false, upperFirst)}${getComma(translate)}${formatTime(translate, date)}`;
}

export function formatRelativeDateTime(translate: TranslateFunction, date: Date | number) {
  const time = formatTime(translate, date);
  const dayStart = getDayStartAt(date);
  if (dayStart === getDayStartFromToday(0)) return translate('Time.TodayAt', time);
  if (dayStart === getDayStartFromToday(-1)) return translate('Time.YesterdayAt', time);
  return translate('formatDateAtTime', [formatNearDate(translate, date), time]);
}

/** Takes seconds. */
export function formatRelativePastTime(translate: TranslateFunction, now: number, then = now) {
  // Negative if `then` lies ahead, for instance because two clocks differ. Such a time counts as
  // just now.
  const passed = now - then;
  if (passed < 60) return translate('Time.JustNow');
  if (passed < 3600) return translate('Time.MinutesAgo', Math.floor(passed / 60));

  const date = then * 1000;
  // From an hour on, the calendar day decides and not the hours passed: at 10:00, twelve hours ago
  // is yesterday at 22:00. Today is taken from the system clock, while `now` only serves to
  // compute the difference.
  if (date >= getDayStartFromToday(0)) return translate('Time.TodayAt', formatTime(translate, date));
  if (date >= getDayStartFromToday(-1)) return translate('Time.YesterdayAt', formatTime(translate, date));
  return translate('Time.AtDate', formatNumericDate(translate, date));
}

/** Takes seconds. */
export function formatLiveLocationUpdated(translate: TranslateFunction, now: number, updated = now) {
  const passed = now - updated;
  if (passed < 60) return translate('LiveLocationUpdated.JustNow');
  if (passed < 3600) return translate('LiveLocationUpdated.MinutesAgo', Math.floor(passed / 60));
  return translate('LiveLocationUpdated.TodayAt', formatTime(translate, updated * 1000));
}

/** Leaves out the year if it is the current one. */
function formatNearDate(translate: TranslateFunction, date: Date | number, monthStyle?: MonthStyle) {
  // If `monthStyle` is undefined, the default of formatDateToString applies, which is the short
  // name.
  const isThisYear = new Date(date).getFullYear() === new Date().getFullYear();
  return formatDateToString(date, translate.code, isThisYear, monthStyle);
}

/** Counts calendar days, since some days have 23 or 25 hours. */
function getDayStartFromToday(days: number) {
  const today = getDayStart(Date.now());
  // setDate carries over into other months: on 3 May, -7 leads to day -4, which is 26 April. It
  // returns the timestamp of the changed date.
  return today.setDate(today.getDate() + days);
}

function getWeekday(date: Date | number) {
  return WEEKDAYS[new Date(date).getDay()];
}
