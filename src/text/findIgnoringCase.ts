/** Returns the position of the first match in the original text. */
export function findIgnoringCase(text: string, query: string): { start: number; end: number } | undefined {
  const lowerQuery = query.toLowerCase();
  const lowerStart = lowerQuery ? text.toLowerCase().indexOf(lowerQuery) : -1;
  if (lowerStart < 0) return undefined;

  // Some letters become longer in lower case, so the position has to be counted again in the original text.
  const start = skipLowerCase(text, 0, lowerStart);
  return { start, end: skipLowerCase(text, start, lowerQuery.length) };
}

function skipLowerCase(text: string, start: number, lowerLength: number) {
  let end = start;
  for (let passed = 0; passed < lowerLength && end < text.length; end++) {
    passed += text[end].toLowerCase().length;
  }
  return end;
}
