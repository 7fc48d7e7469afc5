const PIRATE_CODE = 'FT';
const PIRATE_FLAG = '\u{1F3F4}\u200D\u2620\uFE0F';
const REGIONAL_INDICATOR_OFFSET = 0x1f1e6 - 'A'.charCodeAt(0);

/** Returns the flag for a country code of two letters, and any other text unchanged. */
export function buildFlagEmoji(code: string) {
  if (code === PIRATE_CODE) return PIRATE_FLAG;
  if (!/^[a-z]{2}$/i.test(code)) return code;

  const letters = Array.from(code.toUpperCase(), (letter) => letter.charCodeAt(0) + REGIONAL_INDICATOR_OFFSET);
  return String.fromCodePoint(...letters);
}
