const FLAG_LETTER_A = 0x1f1e6;

/** Returns the flag and the name of a country by its two-letter code. */
export function nameCountry(code: string, locale = 'en') {
  // `Intl.DisplayNames` would throw for other codes.
  if (!/^[A-Z]{2}$/.test(code)) return code;
  const flag = String.fromCodePoint(...Array.from(code, (letter) => FLAG_LETTER_A + letter.charCodeAt(0) - 65));
  return `${flag}\u00A0${new Intl.DisplayNames([locale, 'en'], { type: 'region' }).of(code) ?? code}`;
}
