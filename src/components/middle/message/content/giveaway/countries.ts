const FLAG_LETTER_A = 0x1f1e6;

/** The flag of a country and its name, by its two letters. */
export function nameCountry(code: string, locale = 'en') {
  // Others have no flag, and the browser would throw.
  if (!/^[A-Z]{2}$/.test(code)) return code;
  const flag = String.fromCodePoint(...Array.from(code, (letter) => FLAG_LETTER_A + letter.charCodeAt(0) - 65));
  return `${flag}\u00A0${new Intl.DisplayNames([locale, 'en'], { type: 'region' }).of(code) ?? code}`;
}
