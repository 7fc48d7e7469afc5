/*
 * Tests the clock text of formatTime in both hour formats and the grouping of digits by
 * formatPhoneNumber, each with a table of inputs and expected texts.
 */
import { expect, test } from 'vitest';
import { formatTime } from './dateFormats';
import { formatPhoneNumber } from './phoneNumbers';
import type { TranslateFunction } from './translateFunction';
import type { AppCountry } from './types';

test.each([
  [0, 30, '00:30', '12:30 AM'],
  [9, 5, '09:05', '09:05 AM'],
  [12, 5, '12:05', '12:05 PM'],
  [13, 7, '13:07', '01:07 PM'],
])('%d hours %d minutes', (hours, minutes, in24Hours, in12Hours) => {
  const date = new Date(2026, 0, 1, hours, minutes);
  // This function has no timeFormat, which has to result in 24 hours. The second call sets the
  // property on a function of its own.
  const translate: TranslateFunction = (key) => key;
  expect(formatTime(translate, date)).toBe(in24Hours);
  expect(
    formatTime(
      Object.assign((key: string) => key, { timeFormat: '12h' as const }),
      date,
    ),
  ).toBe(in12Hours);
});

// The country code 1 is dropped before the layout applies, so 120255 is laid out as 20255. Digits
// beyond the last place stay in the last group.
test.each([
  ['a country with one layout', '12025550123', ['XXX XXX XXXX'], '202 555 0123'],
  ['a number still being typed', '120255', ['XXX XXX XXXX'], '202 55'],
  ['the layout that begins like the number', '120255', ['XXX XXX XXXX', '20 XX XX', '30 XX XX'], '20 25 5'],
  ['two layouts that fit', '120255', ['XX XXX', '20 XX XX', '2X XX XX'], '20 255'],
  ['more digits than places', '12025550', ['XX X'], '20 25550'],
  ['no country', '12025550123', undefined, '120 255 501 23'],
  ['no country and a plus', '+123', undefined, '+123'],
])('phone number: %s', (_title, phoneNumber, patterns, expected) => {
  // Without patterns there is no country, and the leading 1 remains in the text.
  const country: AppCountry | undefined = patterns && { iso2: 'US', defaultName: '', countryCode: '1', patterns };
  expect(formatPhoneNumber(phoneNumber, country)).toBe(expected);
});
