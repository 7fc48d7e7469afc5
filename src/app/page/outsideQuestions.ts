import { makeSignal } from '../../framework';

/** Answers of the server take less time. A dialog or chat that opens later has another cause. */
const OPENING_MS = 10_000;

export const [getLinkQuestionCount, setLinkQuestionCount] = makeSignal(0);

/**
 * `expectOutsideQuestion` is called when a link from another program or a page in a frame asks for something, without a
 * press of the user in the app. The next dialog then ignores presses for a moment, so that the user can read it first.
 * `takeOutsideQuestion` returns whether the dialog that is opening was announced in this way.
 */
export const [expectOutsideQuestion, takeOutsideQuestion] = makeExpectation();

/** The same for chats that a link opens. In an unknown chat, a press could start a bot or join a group. */
export const [expectOutsideChat, takeOutsideChat] = makeExpectation();

/** A question of a link may also replace the content of an open dialog. */
export function expectLinkQuestion() {
  expectOutsideQuestion();
  setLinkQuestionCount(getLinkQuestionCount() + 1);
}

function makeExpectation() {
  let expectedTimes: number[] = [];
  const expect = () => void expectedTimes.push(performance.now());
  const take = () => {
    expectedTimes = expectedTimes.filter((time) => performance.now() - time < OPENING_MS);
    return expectedTimes.shift() !== undefined;
  };
  return [expect, take] as const;
}
