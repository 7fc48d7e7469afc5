type DotLook = 'active' | 'hidden' | 'small' | 'medium' | undefined;

const MAX_VISIBLE = 8;

/** Only some dots around the active one are visible. Dots at an end are smaller if there are more behind them. */
export function layOutDots(length: number, active: number) {
  const start = Math.max(0, Math.min(length - MAX_VISIBLE, active - MAX_VISIBLE / 2));
  const count = Math.min(length, MAX_VISIBLE);
  const last = start + count - 1;
  const restAfter = length - MAX_VISIBLE - start;

  function getLook(index: number): DotLook {
    if (index === active) return 'active';
    if (index < start || index > last) return 'hidden';
    if ((index === last && restAfter > 1) || (index === start && start > 1)) return 'small';
    const isMediumBefore = start > 0 && index === (start === 1 ? start : start + 1);
    const isMediumAfter = restAfter > 0 && index === (restAfter === 1 ? last : last - 1);
    return isMediumBefore || isMediumAfter ? 'medium' : undefined;
  }

  return { start, count, looks: Array.from({ length }, (_, index) => getLook(index)) };
}
