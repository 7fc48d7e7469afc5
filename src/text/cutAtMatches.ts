/** Puts a replacement in the place of every match. The texts between may be empty. */
export function cutAtMatches<Replacement>(
  text: string,
  pattern: RegExp,
  replace: (match: string) => Replacement,
): (string | Replacement)[] {
  const parts: (string | Replacement)[] = [];
  let end = 0;
  // A shared pattern may still stand where somebody else's search ended.
  pattern.lastIndex = 0;
  for (const { 0: match, index } of text.matchAll(pattern)) {
    parts.push(text.slice(end, index), replace(match));
    end = index + match.length;
  }
  parts.push(text.slice(end));
  return parts;
}
