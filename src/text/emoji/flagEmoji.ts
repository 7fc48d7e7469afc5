const PIRATE_CODE = 'FT';
const PIRATE_FLAG = '\u{1F3F4}\u200D\u2620\uFE0F';
const REGIONAL_INDICATOR_OFFSET = 0x1f1e6 - 'A'.charCodeAt(0);

/** The flag of a country by its two letters. Any other text stays as it is. */
export function buildFlagEmoji(code: string) {
  if (code === PIRATE_CODE) return PIRATE_FLAG;
  if (!/^[a-z]{2}$/i.test(code)) return code;

  const letters = Array.from(code.toUpperCase(), (letter) => letter.charCodeAt(0) + REGIONAL_INDICATOR_OFFSET);
  return String.fromCodePoint(...letters);
}
