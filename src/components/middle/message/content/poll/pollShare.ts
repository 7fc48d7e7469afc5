/** Returns a whole percentage. */
export function getPollPercent(part: number, total: number) {
  return total > 0 ? Math.round((part / total) * 100) : 0;
}
