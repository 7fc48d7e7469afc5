/**
 * The type of a file is its sender's text, and a page of that type would run its scripts as ours. What remains after one
 * pass can spell the word again.
 */
export function withoutHtml(mimeType: string): string {
  const rest = mimeType.replace(/html/gi, '');
  return rest === mimeType ? mimeType : withoutHtml(rest);
}
