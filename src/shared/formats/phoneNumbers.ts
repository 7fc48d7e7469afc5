/*
 * Splits phone numbers into groups of digits for display. The calling code and prefixes pick the
 * country, one of its layouts is chosen, and the digits are poured into it. In a layout, `X` takes
 * any digit, a digit stands for itself, and other characters are separators.
 */
import type { AppCountry } from '../types';

const DEFAULT_LAYOUT = 'XXX XXX XXX XXX';

/** Formats the digits after the calling code in the groups that are usual in the country. */
export function formatPhoneNumber(phoneNumber: string, country?: AppCountry) {
  if (!country && phoneNumber.startsWith('+')) return phoneNumber;

  // The calling code is cut off by its length alone, so the number must begin with it if a country
  // is given.
  const digits = phoneNumber.replace(/\D/g, '').slice(country?.countryCode.length ?? 0);
  return layOutDigits(digits, chooseLayout(digits, country?.patterns));
}

export function formatPhoneNumberWithCode(countries: readonly AppCountry[], phoneNumber: string) {
  if (!phoneNumber) return '';

  const number = phoneNumber.startsWith('+') ? phoneNumber : `+${phoneNumber}`;
  const country = getCountryFromPhoneNumber(countries, number);
  return country ? `+${country.countryCode} ${formatPhoneNumber(number, country)}` : number;
}

/** A country can have several calling codes, each with an entry of its own. */
export function getCountriesByIso2(countries: readonly AppCountry[], iso2: string) {
  return countries.filter((country) => country.iso2 === iso2);
}

/** If several countries share a calling code, the one with the longest matching prefix is returned. */
export function getCountryFromPhoneNumber(countries: readonly AppCountry[], text = '') {
  const number = text.replace(/[^\d+]/g, '').replace(/^\+/, '');
  let result: AppCountry | undefined;
  let longest = 0;
  for (const country of countries) {
    for (const prefix of country.prefixes?.length ? country.prefixes : ['']) {
      const code = country.countryCode + prefix;
      // With codes 1 and 1204, the number 12045 gets the country of 1204. On a tie, `>=` lets the
      // later entry win.
      if (code.length >= longest && number.startsWith(code)) {
        result = country;
        longest = code.length;
      }
    }
  }
  return result;
}

function chooseLayout(digits: string, layouts: readonly string[] = []) {
  if (layouts.length === 1) return layouts[0];

  // Layouts with fixed first digits have to agree with the digits typed so far: 91 fits `9X XXX`,
  // but not `8X XXX`. If none or several fit, the choice is still open and a general layout is
  // used.
  const fitting = layouts.filter((layout) => {
    const places = layout.replace(/[^\dX]/g, '');
    return (
      !places.startsWith('X') &&
      places.length >= digits.length &&
      Array.from(digits).every((digit, index) => places[index] === 'X' || places[index] === digit)
    );
  });
  if (fitting.length === 1) return fitting[0];
  return layouts.find((layout) => layout.startsWith('X')) ?? DEFAULT_LAYOUT;
}

function layOutDigits(digits: string, layout: string) {
  let result = '';
  let index = 0;

  for (let position = 0; index < digits.length; position++) {
    while (index < digits.length && position < layout.length && layout[position] !== 'X') {
      result += layout[position];
      if (layout[position] === digits[index]) index++;
      position++;
    }
    // Digits beyond the layout follow ungrouped: 4412345 in `XX XX` becomes 44 12345. The fallback
    // is needed when a fixed digit has just used up the last one.
    result += digits[index++] ?? '';
  }
  return result;
}
