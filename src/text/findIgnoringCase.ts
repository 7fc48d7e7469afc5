/** The place of the first occurrence in the text as it is written. */
export function findIgnoringCase(text: string, query: string): { start: number; end: number } | undefined {
  const lowerQuery = query.toLowerCase();
  const lowerStart = lowerQuery ? text.toLowerCase().indexOf(lowerQuery) : -1;
  if (lowerStart < 0) return undefined;

  // Some letters take more room in lower case, so places have to be counted again in the text itself.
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
