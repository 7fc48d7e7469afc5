/** Adds the variation selector to some emoji that certain keyboards write without it. */
export function fixNonStandardEmoji(text: string) {
  // All of these sequences contain a joiner, and hardly any text does.
  if (!text.includes('\u200D')) return text;

  return text
    .replaceAll('\u{1F3F3}\u200D\u{1F308}', '\u{1F3F3}\uFE0F\u200D\u{1F308}')
    .replaceAll('\u{1F3F3}\u200D\u26A7\uFE0F', '\u{1F3F3}\uFE0F\u200D\u26A7\uFE0F')
    .replace(/\u{1F937}\u200D\u2642(?!\uFE0F)/gu, '$&\uFE0F');
}
