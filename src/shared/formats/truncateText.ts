/** Without a maximum, or with 0, the text stays whole. */
export function truncateText(text: string, maxLength?: number) {
  return maxLength && text.length > maxLength ? `${text.slice(0, maxLength)}...` : text;
}
