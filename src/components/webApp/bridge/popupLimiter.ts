const PAUSE_MS = 2000;
/** The last of them still opens. */
const MAX_IN_A_ROW = 3;

/** Keeps a page from asking without end, so that the user can always get out. */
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
