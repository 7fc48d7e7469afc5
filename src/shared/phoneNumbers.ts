/*
 * Formats phone numbers by layouts in which `X` takes a digit and other characters are copied. The
 * calling code is cut off first, then a layout is chosen by the remaining digits and filled until
 * they run out.
 */
import type { AppCountry } from './types';

const DEFAULT_LAYOUT = 'XXX XXX XXX XXX';

/** Lays the digits behind the calling code into the country's own groups. */
export function formatPhoneNumber(phoneNumber: string, country?: AppCountry) {
  if (!country && phoneNumber.startsWith('+')) return phoneNumber;

  // Cuts by length alone, so the number has to include the calling code if a country is given.
  const digits = phoneNumber.replace(/\D/g, '').slice(country?.countryCode.length ?? 0);
  return layOutDigits(digits, chooseLayout(digits, country?.patterns));
}

function chooseLayout(digits: string, layouts: readonly string[] = []) {
  if (layouts.length === 1) return layouts[0];

  const fitting = layouts.filter((layout) => {
    const places = layout.replace(/[^\dX]/g, '');
    return (
      !places.startsWith('X') &&
      places.length >= digits.length &&
      Array.from(digits).every((digit, index) => places[index] === 'X' || places[index] === digit)
    );
  });
  // If no layout or more than one fits, the digits don't decide, and a layout without fixed
  // leading digits is used.
  if (fitting.length === 1) return fitting[0];
  return layouts.find((layout) => layout.startsWith('X')) ?? DEFAULT_LAYOUT;
}

function layOutDigits(digits: string, layout: string) {
  let result = '';
  let index = 0;

  for (let position = 0; index < digits.length; position++) {
    while (index < digits.length && position < layout.length && layout[position] !== 'X') {
      result += layout[position];
      // A fixed digit uses up the same digit of the number, which would otherwise appear twice.
      if (layout[position] === digits[index]) index++;
      position++;
    }
    // Behind the end of the layout, surplus digits follow without gaps.
    result += digits[index++] ?? '';
  }
  return result;
}
