import { padToTwoDigits } from '../../../shared/formats/numberFormats';

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

// Days are formatted in UTC, in which the server counts them. Hours are formatted in the user's time zone.

export function formatDay(time: number) {
  const date = new Date(time);
  return `${date.getUTCDate()} ${MONTHS[date.getUTCMonth()]}`;
}

export function formatDate(time: number) {
  return `${formatDay(time)} ${new Date(time).getUTCFullYear()}`;
}

export function formatWeekdayDate(time: number) {
  return `${WEEKDAYS[new Date(time).getUTCDay()]}, ${formatDate(time)}`;
}

export function formatTime(time: number) {
  const date = new Date(time);
  return [date.getHours(), date.getMinutes()].map(padToTwoDigits).join(':');
}

/** Shortens large numbers, as in 1.5K, 12K, 123K and 2M. */
export function formatShort(value: number) {
  if (value >= 1e6) return `${keepThreeDigits(value / 1e6)}M`;
  if (value >= 1e3) return `${keepThreeDigits(value / 1e3)}K`;
  return keepThreeDigits(value);
}

function keepThreeDigits(value: number) {
  return value.toFixed(value >= 100 ? 0 : 1).replace('.0', '');
}

/** Separates the thousands by blanks, as in 1 234 567. */
export function formatFull(value: number) {
  return String(value).replace(/\B(?=(\d{3})+$)/g, ' ');
}
