/** Servers answer sooner. A dialog that opens later has another cause. */
const OPENING_MS = 10_000;

let expectedAt = Number.NEGATIVE_INFINITY;

/**
 * For whatever has the client ask something although the user has pressed nothing in it: a link from another program, or a
 * page in a frame. The dialog that opens next gives the user time to read it.
 */
export function expectOutsideQuestion() {
  expectedAt = performance.now();
}

/** Whether the dialog that opens now is the expected one. */
export function takeOutsideQuestion() {
  const isExpected = performance.now() - expectedAt < OPENING_MS;
  expectedAt = Number.NEGATIVE_INFINITY;
  return isExpected;
}
