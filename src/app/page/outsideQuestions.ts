import { makeSignal } from '../../framework';

/** Servers answer sooner. A dialog that opens later has another cause. */
const OPENING_MS = 10_000;

let expectedTimes: number[] = [];

export const [getLinkQuestionCount, setLinkQuestionCount] = makeSignal(0);

/**
 * For whatever has the client ask something although the user has pressed nothing in it: a link from another program, or a
 * page in a frame. The dialog that opens next gives the user time to read it.
 */
export function expectOutsideQuestion() {
  expectedTimes.push(performance.now());
}

/** A link can also put its question into a dialog that is open, in place of another one. */
export function expectLinkQuestion() {
  expectOutsideQuestion();
  setLinkQuestionCount(getLinkQuestionCount() + 1);
}

/** Whether the dialog that opens now is an expected one. */
export function takeOutsideQuestion() {
  expectedTimes = expectedTimes.filter((time) => performance.now() - time < OPENING_MS);
  return expectedTimes.shift() !== undefined;
}
