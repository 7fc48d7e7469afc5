/*
 * Tests the formatters for dates, durations, numbers, names and phone numbers, mostly with tables
 * of inputs and expected texts. The translate function returns its key with the arguments, so a
 * test sees which phrase was chosen and with which amount, independent of any language file. Tests
 * that depend on today run under a fixed clock. Those that depend on a locale get it through the
 * `code` of the translate function or as an argument.
 */
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import type { TranslateFunction } from '../translateFunction';
import type { AppCountry } from '../types';
import {
  formatDateToString,
  formatFullDateTime,
  formatHumanDate,
  formatHumanDateWithTime,
  formatPastTimeShort,
  formatRelativeDateTime,
  formatRelativePastTime,
  formatTime,
} from './dateFormats';
import { parseDateSearchQuery } from './dateQueries';
import {
  formatDurationInUnits,
  formatDurationWithHundredths,
  formatMediaDuration,
  formatRemainingTime,
  formatShortTimer,
  formatTimeUntil,
} from './durationFormats';
import { getFirstLetters } from './initials';
import { formatCurrency, formatInteger, formatIntegerCompact, formatLocalizedFileSize } from './numberFormats';
import { formatPhoneNumber, formatPhoneNumberWithCode, getCountryFromPhoneNumber } from './phoneNumbers';
import { truncateText } from './truncateText';

/** Returns the key and its parameters, as in "Hours(1)". */
const translate: TranslateFunction = Object.assign(
  (key: string, args?: unknown) => (args === undefined ? key : `${key}(${args})`),
  { code: 'en' },
);
/**
 * Assigning to `translate` itself would switch all other tests to 12 hours, so bind creates a new
 * function first. The copy doesn't take over `code`, so formatTime uses its default locale for it.
 */
const translate12h = Object.assign(translate.bind(undefined), { timeFormat: '12h' as const });

describe('dates on Wednesday, 15 May 2024 at 10:00', () => {
  // The time is given in local time, like the dates in the tests, so the results don't depend on
  // the time zone of the machine. The clock stands still until the real timers return.
  beforeAll(() => vi.useFakeTimers({ now: new Date(2024, 4, 15, 10) }));
  afterAll(() => vi.useRealTimers());

  test.each([
    [0, 30, '00:30', '12:30 AM'],
    [9, 5, '09:05', '09:05 AM'],
    [12, 5, '12:05', '12:05 PM'],
    [13, 7, '13:07', '01:07 PM'],
  ])('%d hours %d minutes', (hours, minutes, in24Hours, in12Hours) => {
    const date = new Date(2024, 4, 15, hours, minutes);
    expect(formatTime(translate, date)).toBe(in24Hours);
    expect(formatTime(translate12h, date)).toBe(in12Hours);
  });

  // The three texts are those for a list, for the middle of a sentence, and for a date that stands
  // alone. The rows lie on both sides of each limit: 8 May at 00:00 still has a weekday, and a
  // second earlier has a date. The lower-case "weekday.Today" arises because the key takes the
  // place of the translated word.
  test.each([
    ['tomorrow', new Date(2024, 4, 16, 9), '09:00', 'Weekday.ShortThursday', 'Weekday.Thursday'],
    ['this morning', new Date(2024, 4, 15, 8), '08:00', 'weekday.Today', 'Weekday.Today'],
    ['yesterday', new Date(2024, 4, 14, 23, 59), 'Weekday.ShortTuesday', 'weekday.Yesterday', 'Weekday.Yesterday'],
    ['a week ago', new Date(2024, 4, 8), 'Weekday.ShortWednesday', 'Weekday.ShortWednesday', 'Weekday.Wednesday'],
    ['a second earlier', new Date(2024, 4, 7, 23, 59, 59), 'May 7', 'May 7', 'May 7'],
    ['in a week', new Date(2024, 4, 22), '00:00', 'Weekday.ShortWednesday', 'Weekday.Wednesday'],
    ['later that day', new Date(2024, 4, 22, 0, 1), '00:01', 'May 22', 'May 22'],
    ['last year', new Date(2023, 8, 2), 'Sep 2, 2023', 'Sep 2, 2023', 'September 2, 2023'],
  ])('%s', (_title, date, inLists, inSentences, alone) => {
    expect(formatPastTimeShort(translate, date)).toBe(inLists);
    expect(formatHumanDate(translate, date, true)).toBe(inSentences);
    expect(formatHumanDate(translate, date)).toBe(alone);
  });

  test('a day with its time starts in lower case, except at the start of a sentence', () => {
    const date = new Date(2024, 4, 15, 8);
    expect(formatHumanDateWithTime(translate, date)).toBe('weekday.Today, 08:00');
    expect(formatHumanDateWithTime(translate, date, true)).toBe('Weekday.Today, 08:00');
    // Without relative days, the weekday is left out too, although the date is today.
    expect(formatHumanDate(translate, date, false, true)).toBe('May 15');
  });

  // Counted back from 10:00. 59 seconds earlier is 09:59:01, hence the 09:59, and half a day
  // earlier falls on the day before. The first row lies in the future and still reads as just now.
  test.each([
    ['a later time', -5, 'Time.JustNow', 'Time.TodayAt(10:00)'],
    ['59 seconds', 59, 'Time.JustNow', 'Time.TodayAt(09:59)'],
    ['a minute', 60, 'Time.MinutesAgo(1)', 'Time.TodayAt(09:59)'],
    ['an hour', 3600, 'Time.TodayAt(09:00)', 'Time.TodayAt(09:00)'],
    ['half a day', 43200, 'Time.YesterdayAt(22:00)', 'Time.YesterdayAt(22:00)'],
    ['two days', 172800, 'Time.AtDate(5/13/2024)', 'formatDateAtTime(May 13,10:00)'],
  ])('%s ago', (_title, seconds, relative, withTime) => {
    const now = Date.now() / 1000;
    expect(formatRelativePastTime(translate, now, now - seconds)).toBe(relative);
    // The key for older dates gets a list of two arguments, which the template string joins with a
    // comma and no blank.
    expect(formatRelativeDateTime(translate, (now - seconds) * 1000)).toBe(withTime);
  });

  test('the format of dates depends on the language', () => {
    const date = new Date(2024, 4, 15, 13, 7, 9);
    expect(formatDateToString(date, 'de', false, 'long')).toBe('15. Mai 2024');
    expect(formatDateToString(date, 'fr', true)).toBe('15 mai');
    // Intl may put a special narrow blank before "PM". formatTime replaces it, but
    // formatFullDateTime doesn't, so the pattern accepts any blank.
    expect(formatFullDateTime(date, 'en-US', true, '12h')).toMatch(/^May 15, 2024, 1:07\sPM$/);
    expect(formatFullDateTime(date)).toBe('May 15, 2024, 13:07:09');
  });
});

// The total only sets the width: 3600 seconds have an hour, so 5 seconds get three parts.
// Fractions are cut off, as in 3725.9.
test.each([
  [59, undefined, '0:59'],
  [65, undefined, '1:05'],
  [65, 700, '01:05'],
  [600, 600, '10:00'],
  [5, 3600, '00:00:05'],
  [3725.9, undefined, '01:02:05'],
])('%d seconds of %s', (seconds, total, expected) => {
  expect(formatMediaDuration(seconds, total)).toBe(expected);
});

test.each([
  [0, '0:00,00'],
  [5370, '0:05,37'],
  [3723450, '01:02:03,45'],
])('a recording of %d ms', (milliseconds, expected) => {
  expect(formatDurationWithHundredths(milliseconds)).toBe(expected);
});

// Each value is rounded up in its unit, so a single millisecond more than a day already gives 2
// days.
test.each([
  [1, '1'],
  [59999, '60'],
  [60000, '1'],
  [3600000, 'MessageTimer.ShortHours(1)'],
  [86400001, 'MessageTimer.ShortDays(2)'],
])('%d ms on a short timer', (milliseconds, expected) => {
  expect(formatShortTimer(translate, milliseconds)).toBe(expected);
});

// The default is two units. 3605 seconds show only the hour, since the zero minutes are left out
// and the seconds don't move up.
test.each([
  [undefined, undefined],
  [0, undefined],
  [59, 'Seconds(59)'],
  [3605, 'Hours(1)'],
  [3725, 'Hours(1), Minutes(2)'],
  [86400, 'Days(1)'],
  [7 * 604800, 'Weeks(7)'],
  [8 * 604800 + 86400, 'Weeks(8), Days(1)'],
])('%s seconds in units', (seconds, expected) => {
  expect(formatDurationInUnits(translate, seconds)).toBe(expected);
});

// Both functions get the same time but round differently: 59.5 seconds are 0:59 when rounded down
// and one minute when rounded up. Only formatRemainingTime has units above days.
test.each([
  [-1, '0', 'RightNow'],
  [59.5, '0:59', 'Minutes(1)'],
  [3601, '01:00:01', 'Hours(2)'],
  [86400 * 6, 'Days(6)', 'Days(6)'],
  [86400 * 29, 'Weeks(4)', 'Days(29)'],
  [86400 * 364, 'Months(12)', 'Days(364)'],
  [86400 * 365, 'Years(1)', 'Days(365)'],
])('%d seconds are left', (seconds, remaining, until) => {
  expect(formatRemainingTime(translate, seconds * 1000)).toBe(remaining);
  // The start of 100 is arbitrary, as only the difference counts.
  expect(formatTimeUntil(translate, 100, 100 + seconds)).toBe(until);
});

// The empty part after "12-5." counts as no year. Years before 2015 are refused, so "14" is not
// read as 2014, and "2023 lunch" is not a number. 31 April would roll over to 1 May, which gives
// it away as invalid. An unknown month name becomes month 0 and fails in the same way.
test.each([
  ['12.05.2023', '2023-05-12'],
  ['12/05', '05-12'],
  ['12-5.', '05-12'],
  ['12.05.14', undefined],
  ['12.05.2014', undefined],
  ['12.05.2023 lunch', undefined],
  ['31.04', undefined],
  ['12.00', undefined],
  ['00.12', undefined],
  ['29.02', undefined],
  ['29.02.2024', '2024-02-29'],
  ['12 sept', '09-12'],
  ['Sept 12', '09-12'],
  ['12 xyz', undefined],
  ['lunch', undefined],
  [undefined, undefined],
])('a search for %s', (query, expected) => {
  expect(parseDateSearchQuery(query)).toBe(expected);
});

// The grouped numbers contain no-break spaces, so they can't be torn apart at the end of a line.
// 999999 rounds to 1000K without moving on to M, and a negative number isn't shortened.
test.each([
  [999, '999', '999'],
  [1000, '1\u00a0000', '1K'],
  [1500, '1\u00a0500', '1,5K'],
  [999949, '999\u00a0949', '999,9K'],
  [999999, '999\u00a0999', '1000K'],
  [2500000, '2\u00a0500\u00a0000', '2,5M'],
  [-1234, '-1\u00a0234', '-1234'],
])('%d', (value, grouped, compact) => {
  expect(formatInteger(value)).toBe(grouped);
  expect(formatIntegerCompact(value)).toBe(compact);
});

// GB is the largest unit, so 5 * 1024 ** 4 bytes are 5120 GB. 1536 bytes show that one decimal
// place is kept by default.
test.each([
  [0, undefined, 'FileSize.B(0)'],
  [1536, undefined, 'FileSize.KB(1.5)'],
  [1024 ** 3, 0, 'FileSize.GB(1)'],
  [5 * 1024 ** 4, 0, 'FileSize.GB(5120)'],
])('%d bytes', (bytes, decimals, expected) => {
  expect(formatLocalizedFileSize(translate, bytes, decimals)).toBe(expected);
});

// The number of decimal places depends on the currency: none for JPY, two for USD, three for KWD
// and four for CLF. An unknown currency is divided by 100, with its name behind the number. The
// flag drops the fraction only if it is zero, so 10.50 keeps it.
test.each([
  [1050, 'USD', false, '$10.50'],
  [1000, 'USD', true, '$10'],
  [1050, 'USD', true, '$10.50'],
  [500, 'JPY', false, '¥500'],
  [1, 'KWD', false, 'KWD 0.001'],
  [1234, 'CLF', false, 'CLF 0.1234'],
  [1050, 'gold coins', false, '10.5 gold coins'],
])('%d of the smallest unit of %s', (amount, currency, noFractionForWhole, expected) => {
  // Intl separates a code such as KWD from the number with a no-break space, which is replaced to
  // keep the expected texts readable.
  expect(formatCurrency(amount, currency, 'en', noFractionForWhole).replace(/\s/, ' ')).toBe(expected);
});

test('prices and times keep their order in right-to-left texts', () => {
  expect(formatCurrency(1050, 'USD', 'ar')).toContain('\u2066US$\u2069');
  const [arabic, hebrew] = ['ar', 'he'].map((code) =>
    Object.assign(translate12h.bind(undefined), { code, isRtl: true, timeFormat: '12h' as const }),
  );
  expect(formatTime(arabic, new Date(2024, 0, 1, 9, 5))).toBe('\u206809:05 ص\u2069');
  expect(formatTime(hebrew, new Date(2024, 0, 1, 9, 5))).toBe('\u206809:05 AM\u2069');
});

// At most two initials are returned, and a name in brackets is skipped. A letter or emoji of
// several code units stays whole. The flag is given without its variation selector and comes back
// with it, and the invisible direction marks before Hebrew words aren't taken for letters.
test.each([
  ['John (Johnny) Smith', 'JJ'],
  ['  élodie   ', 'É'],
  ['🏳‍🌈 pride', '🏳️‍🌈P'],
  ['𝒜da 👋', '𝒜👋'],
  ['\u200Fמשה \u200F כהן', 'מכ'],
  ['...', ''],
])('the initials of %s', (name, expected) => {
  expect(getFirstLetters(name)).toBe(expected);
});

// The cut doesn't go through a visible character: the family would exceed 4 code units, so it is
// dropped whole. If already the first character is longer than the limit, it is cut after all, as
// in the last row, where one letter carries 500 accents.
test.each([
  ['one two', 5, 'one t...'],
  ['one two', 7, 'one two'],
  ['one two', undefined, 'one two'],
  ['ab👨‍👩‍👧 c', 4, 'ab...'],
  ['हिन्दी', 1, 'ह...'],
  ['abहिन्दी', 3, 'ab...'],
  [`a${'\u0300'.repeat(500)}`, 100, `a${'\u0300'.repeat(99)}...`],
])('%s, cut after %s', (text, maxLength, expected) => {
  expect(truncateText(text, maxLength)).toBe(expected);
});

// 120255 loses the country code 1 and is laid out as 20255. A layout with matching digits wins
// over a general one, but if two of them match, the general one is used.
test.each([
  ['a country with one layout', '12025550123', ['XXX XXX XXXX'], '202 555 0123'],
  ['a number still being typed', '120255', ['XXX XXX XXXX'], '202 55'],
  ['the layout that begins like the number', '120255', ['XXX XXX XXXX', '20 XX XX', '30 XX XX'], '20 25 5'],
  ['two layouts that fit', '120255', ['XX XXX', '20 XX XX', '2X XX XX'], '20 255'],
  ['more digits than places', '12025550', ['XX X'], '20 25550'],
  ['no country', '12025550123', undefined, '120 255 501 23'],
  ['no country and a plus', '+123', undefined, '+123'],
])('phone number: %s', (_title, phoneNumber, patterns, expected) => {
  const country: AppCountry | undefined = patterns && { iso2: 'US', defaultName: '', countryCode: '1', patterns };
  expect(formatPhoneNumber(phoneNumber, country)).toBe(expected);
});

test.each([
  ['1 (202) 555-0123', 'US', '+1 202 555 0123'],
  ['+18765550123', 'JM', '+1 876 555 0123'],
  ['+442079460958', 'GB', '+44 20 7946 0958'],
  ['+447911123456', 'GB', '+44 7911 123456'],
  ['+441632960001', 'GB', '+44 1632 960001'],
  ['77011234567', 'KZ', '+7 701 123 45 67'],
  ['999', undefined, '+999'],
])('the country of %s', (phoneNumber, iso2, formatted) => {
  const country = (name: string, countryCode: string, patterns: string[], prefixes?: string[]): AppCountry => ({
    iso2: name,
    defaultName: name,
    countryCode,
    patterns,
    prefixes,
  });
  // JM stands before the US and KZ after RU, so the result can't depend on the order: in both
  // pairs, the country with a matching prefix must win over the one without prefixes.
  const countries = [
    country('JM', '1', ['XXX XXX XXXX'], ['876', '658']),
    country('US', '1', ['XXX XXX XXXX']),
    country('GB', '44', ['XXXX XXXXXX', '20 XXXX XXXX', '7XXX XXXXXX']),
    country('RU', '7', ['XXX XXX XX XX']),
    country('KZ', '7', ['XXX XXX XX XX'], ['7', '70']),
  ];
  expect(getCountryFromPhoneNumber(countries, phoneNumber)?.iso2).toBe(iso2);
  // The country is found from the number as it was written, while the formatter gets only digits
  // and the plus sign.
  expect(formatPhoneNumberWithCode(countries, phoneNumber.replace(/[^\d+]/g, ''))).toBe(formatted);
});
