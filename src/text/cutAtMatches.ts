/** Replaces every match, and returns the replacements and the texts between them in turn. These texts may be empty. */
export function cutAtMatches<Replacement>(
  text: string,
  pattern: RegExp,
  replace: (match: string) => Replacement,
): (string | Replacement)[] {
  const parts: (string | Replacement)[] = [];
  let end = 0;
  // The pattern may be shared, and `matchAll` starts at its `lastIndex`.
  pattern.lastIndex = 0;
  for (const { 0: match, index } of text.matchAll(pattern)) {
    parts.push(text.slice(end, index), replace(match));
    end = index + match.length;
  }
  parts.push(text.slice(end));
  return parts;
}
