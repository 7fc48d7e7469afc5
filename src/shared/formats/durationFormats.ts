/*
 * Turns lengths of time into texts: clock-like ones for media, short ones for countdowns, and
 * amounts of units such as hours. formatShortTimer and formatTimeUntil round up, and the others
 * round down. Parameters are in seconds unless they are called `milliseconds`.
 */
import type { TranslateFunction } from '../translateFunction';
import { getComma } from './comma';
import { padToTwoDigits } from './numberFormats';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;

/**
 * Must stay in order from the largest to the smallest, since formatDurationInUnits takes the first
 * unit that fits and those after it. The names are translation keys.
 */
const UNITS = [
  ['Weeks', WEEK],
  ['Days', DAY],
  ['Hours', HOUR],
  ['Minutes', MINUTE],
  ['Seconds', 1],
] as const;

/** With `totalSeconds`, the text has the width of the total from the start, so that it doesn't grow during playback. */
export function formatMediaDuration(seconds: number, totalSeconds = 0) {
  const { hours, minutes, rest } = splitSeconds(seconds);
  const total = splitSeconds(totalSeconds);
  if (hours || total.hours) return [hours, minutes, rest].map(padToTwoDigits).join(':');
  // 65 seconds are "1:05" alone, but "01:05" of 700 seconds, because that total has 11 minutes.
  return `${total.minutes >= 10 ? padToTwoDigits(minutes) : minutes}:${padToTwoDigits(rest)}`;
}

export function formatDurationWithHundredths(milliseconds: number) {
  // 5370 ms leave 370 ms after the full seconds, which gives 37 and the text "0:05,37".
  const hundredths = Math.floor((milliseconds % 1000) / 10);
  return `${formatMediaDuration(milliseconds / 1000)},${padToTwoDigits(hundredths)}`;
}

/** For countdowns with space for only two or three characters. */
export function formatShortTimer(translate: TranslateFunction, milliseconds: number) {
  const seconds = milliseconds / 1000;
  // Rounding up keeps 0 off the timer until the time is over. 59999 ms give "60", and 60000 ms
  // give "1", which is a minute.
  if (seconds < MINUTE) return String(Math.ceil(seconds));
  if (seconds < HOUR) return String(Math.ceil(seconds / MINUTE));
  if (seconds < DAY) return translate('MessageTimer.ShortHours', Math.ceil(seconds / HOUR));
  return translate('MessageTimer.ShortDays', Math.ceil(seconds / DAY));
}

/**
 * Returns the `count` largest units, as in "1 hour, 2 minutes". If one
 * of them is zero, it is left out, and no smaller unit takes its place.
 */
export function formatDurationInUnits(translate: TranslateFunction, seconds = 0, count = 2) {
  // No unit fits below one second. findIndex would return -1, and slice would then count from the
  // end of the list.
  if (seconds < 1) return undefined;

  const largest = UNITS.findIndex(([, size]) => size <= seconds);
  let rest = seconds;
  const texts: string[] = [];
  // For 3605 seconds, this takes hours and minutes. The minutes are zero and left out, and the
  // remaining 5 seconds are dropped, so the text is one hour.
  for (const [name, size] of UNITS.slice(largest, largest + count)) {
    const amount = Math.floor(rest / size);
    rest %= size;
    if (amount) texts.push(translate(name, amount, 'i'));
  }
  return texts.join(getComma(translate));
}

export function formatRemainingTime(translate: TranslateFunction, milliseconds: number) {
  if (milliseconds < 0) return '0';

  const seconds = milliseconds / 1000;
  const days = Math.floor(seconds / DAY);
  if (days < 1) return formatMediaDuration(seconds);
  if (days < 7) return translate('Days', days);
  // Months have 30 days here and weeks are whole: 29 days are 4 weeks, and 364 days are 12 months.
  if (days < 30) return translate('Weeks', Math.floor(days / 7));
  if (days < 365) return translate('Months', Math.floor(days / 30));
  return translate('Years', Math.floor(days / 365));
}

/** Takes seconds. */
export function formatTimeUntil(translate: TranslateFunction, from: number, to: number) {
  // Rounded before the unit is chosen, so 59.5 seconds become one minute and not 60 seconds.
  const seconds = Math.ceil(to - from);
  if (seconds < 0) return translate('RightNow');
  if (seconds < MINUTE) return translate('Seconds', seconds);
  if (seconds < HOUR) return translate('Minutes', Math.ceil(seconds / MINUTE));
  if (seconds < DAY) return translate('Hours', Math.ceil(seconds / HOUR));
  return translate('Days', Math.ceil(seconds / DAY));
}

function splitSeconds(seconds: number) {
  return {
    hours: Math.floor(seconds / HOUR),
    minutes: Math.floor((seconds % HOUR) / MINUTE),
    rest: Math.floor(seconds % MINUTE),
  };
}
