/**
 * Small calculations on numbers that share no state; if `min` exceeds `max`, this one returns
 * `max`.
 */
export function clampValue(value: number, min: number, max: number) {
  return Math.min(max, Math.max(min, value));
}

export function isInRange(value: number, min: number, max: number) {
  return value >= min && value <= max;
}

export function roundTo(value: number, digits = 0) {
  const factor = 10 ** digits;
  return Math.round(value * factor) / factor;
}

export function interpolate(from: number, to: number, ratio: number) {
  return (1 - ratio) * from + ratio * to;
}

/**
 * Halves are rounded up, so 5 becomes 6 and -5 becomes -4.
 */
export function roundToEven(value: number) {
  return 2 * Math.round(value / 2);
}

/** Returns a remainder within [0, divisor), also for negative values. */
export function positiveModulo(divisor: number, value: number) {
  // Rounding down, not towards zero, makes -3 with divisor 5 give -3 + 5 = 2.
  return value - Math.floor(value / divisor) * divisor;
}
