/** Each function takes and returns a progress between 0 and 1. */
export const timingFunctions = {
  linear: (t: number) => t,
  easeIn: (t: number) => t ** 1.675,
  // Half a sine wave, from -90 to 90 degrees, shifted and scaled from -1..1 to 0..1.
  easeInOut: (t: number) => 0.5 * (Math.sin((t - 0.5) * Math.PI) + 1),
  easeInQuad: (t: number) => t ** 2,
  easeOutQuad: (t: number) => t * (2 - t),
  // Both halves of an in-out curve must meet at 0.5: here 2 * 0.25 and 3 * 0.5 - 1.
  easeInOutQuad: (t: number) => (t < 0.5 ? 2 * t ** 2 : (4 - 2 * t) * t - 1),
  easeInCubic: (t: number) => t ** 3,
  easeOutCubic: (t: number) => (t - 1) ** 3 + 1,
  easeInOutCubic: (t: number) => (t < 0.5 ? 4 * t ** 3 : (t - 1) * (2 * t - 2) ** 2 + 1),
  easeInQuart: (t: number) => t ** 4,
  // The even power is positive and is subtracted; the odd powers of `t - 1` are negative and are
  // added.
  easeOutQuart: (t: number) => 1 - (t - 1) ** 4,
  easeInOutQuart: (t: number) => (t < 0.5 ? 8 * t ** 4 : 1 - 8 * (t - 1) ** 4),
  easeInQuint: (t: number) => t ** 5,
  easeOutQuint: (t: number) => 1 + (t - 1) ** 5,
  easeInOutQuint: (t: number) => (t < 0.5 ? 16 * t ** 5 : 1 + 16 * (t - 1) ** 5),
};

export type TimingFunction = (progress: number) => number;
