/**
 * Joins address, title and text by line breaks, skipping empty ones.
 */
export function formatShareText(url?: string, text?: string, title?: string) {
  return [url, title, text].filter(Boolean).join('\n');
}
