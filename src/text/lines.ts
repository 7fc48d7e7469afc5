export const LINE_BREAK = /\r\n|\r|\n/;

/** Browsers drop blanks at the start of a line, unless they are of the kind that never breaks. */
export function keepLeadingBlanks(line: string) {
  const rest = line.trimStart();
  return '\u00A0'.repeat(line.length - rest.length) + rest;
}
