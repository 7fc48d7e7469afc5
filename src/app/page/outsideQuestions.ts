import { makeSignal } from '../../framework';

/** Answers of the server take less time. A dialog that opens later has another cause. */
const OPENING_MS = 10_000;

let expectedTimes: number[] = [];

export const [getLinkQuestionCount, setLinkQuestionCount] = makeSignal(0);

/**
 * Called when a link from another program or a page in a frame asks for something, without a press of the
 * user in the app. The next dialog then ignores presses for a moment, so that the user can read it first.
 */
export function expectOutsideQuestion() {
  expectedTimes.push(performance.now());
}

/** A question of a link may also replace the content of an open dialog. */
export function expectLinkQuestion() {
  expectOutsideQuestion();
  setLinkQuestionCount(getLinkQuestionCount() + 1);
}

/** Returns whether the dialog that is opening was announced by `expectOutsideQuestion`. */
export function takeOutsideQuestion() {
  expectedTimes = expectedTimes.filter((time) => performance.now() - time < OPENING_MS);
  return expectedTimes.shift() !== undefined;
}
