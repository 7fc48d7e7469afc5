const PAUSE_MS = 2000;
/** The popup with this number still opens, but the next ones are refused for a while. */
const MAX_IN_A_ROW = 3;

/** Limits how often a page can ask questions, so that the user can always close it. */
export function makePopupLimiter(now: () => number = Date.now) {
  let count = 0;
  let lockedUntil = 0;
  let lastClosedAt = 0;
  const isLocked = () => lockedUntil > now();

  return {
    isLocked,
    noteOpened() {
      if (now() - lastClosedAt > PAUSE_MS) count = 0;
      count++;
      if (count >= MAX_IN_A_ROW) lockedUntil = now() + PAUSE_MS;
    },
    noteClosed() {
      if (!isLocked()) lastClosedAt = now();
    },
  };
}
