export const LINE_BREAK = /\r\n|\r|\n/;

/** Browsers remove ordinary blanks at the start of a line, so they are replaced by no-break spaces. */
export function keepLeadingBlanks(line: string) {
  const rest = line.trimStart();
  return '\u00A0'.repeat(line.length - rest.length) + rest;
}
