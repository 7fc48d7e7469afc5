/*
 * Tests the poll in a browser, together with the global state and the message actions. The
 * rendered poll reads its message from the global state, so a test can play the part of the server
 * by writing results there. Calls to the server are recorded and get the answers that a test sets
 * up. Each test starts with an open quiz of three answers that nobody has voted on.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../../../test/actions';
import { makeListContext } from '../../../../../../test/listContext';
import { makeChat, makeGlobal, makeHistory, makeMessage } from '../../../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../../../test/page';
import { setUpTexts } from '../../../../../../test/texts';
import Vexel from '../../../../../framework';
import { getGlobal, setGlobal, withGlobal } from '../../../../../global';
import '../../../../../actions/messages';
import '../../../../../actions/ui/confetti';
import { updateChatMessage } from '../../../../../global/reducers';
import { selectChatMessage, selectTabRecord } from '../../../../../global/selectors';
import type { AppMessage, AppPollResults } from '../../../../../shared/types';
import Poll from './Poll';

const CHAT = makeChat();
const ANSWERS = ['a', 'b', 'c'].map((option) => ({ text: `Answer ${option}`, option }));

/**
 * The message isn't passed in directly but selected from the global state, so results written
 * there reach the poll as new props.
 */
const ShownPoll = withGlobal((global) => ({ message: selectChatMessage(global, CHAT.id, 1)! }))(
  ({ message }: { message: AppMessage }) => (
    <Poll
      message={message}
      list={makeListContext()}
      isForwarded={false}
      isProtected={false}
      isInSelectMode={false}
      isSelected={false}
      hasCustomAppendix={false}
    />
  ),
);

beforeAll(() => setUpTexts(false));

let page: HTMLElement;

beforeEach(async () => {
  // With these default answers a vote isn't accepted, which the test of the refused vote relies
  // on. Tests that need an accepted vote set their own answer.
  answerCalls();
  const summary = { question: 'Which?', quiz: true, isPublic: false, answers: ANSWERS };
  const message = makeMessage({ content: { poll: { id: '1', summary, results: {} } } });
  setGlobal(makeGlobal({ chats: [CHAT], messages: makeHistory(CHAT.id, [message]) }));
  page = renderInPage(<ShownPoll />);
  await pageUpdated();
});

/**
 * Writes results in which a and b have one of two votes each, so both have 50%, c has none, and b
 * is correct. If the given option doesn't exist, such as "none", no answer is marked as chosen by
 * the user.
 */
async function showResults(chosen: string) {
  const results: AppPollResults = {
    totalVoters: 2,
    results: ANSWERS.map(({ option }) => ({
      option,
      votersCount: option === 'c' ? 0 : 1,
      isChosen: option === chosen,
      isCorrect: option === 'b',
    })),
    solution: 'Because.',
  };
  const { content } = selectChatMessage(getGlobal(), CHAT.id, 1)!;
  setGlobal(updateChatMessage(getGlobal(), CHAT.id, 1, { content: { poll: { ...content.poll!, results } } }));
  await pageUpdated();
}

const getVotes = () => getCalls('sendPollVote').map(([{ options }]) => options);

test.each(['{Enter}', ' '])('arrow keys only move through the answers, and a press on %j votes', async (key) => {
  // The focus starts on the first answer, so two presses of the arrow key lead to c.
  page.querySelector('input')!.focus();
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  expect(getVotes()).toEqual([]);

  await userEvent.keyboard(key);
  expect(getVotes()).toEqual([['c']]);
});

test('a refused vote can be sent again', async () => {
  await userEvent.click(page.querySelectorAll('label')[1]);
  // The inputs are disabled while a vote is being sent. The test waits until they are enabled
  // again, because a second click before that would be ignored.
  await vi.waitFor(() => expect(page.querySelector('input:disabled')).toBeNull());
  expect(page.querySelector<HTMLInputElement>('input:checked')!.value).toBe('b');

  await userEvent.click(page.querySelectorAll('label')[1]);
  expect(getVotes()).toEqual([['b'], ['b']]);
});

test('after a vote is taken back, no answer is marked', async () => {
  answerCalls({ sendPollVote: () => true });
  await userEvent.click(page.querySelectorAll('label')[1]);
  await showResults('b');
  // The voters stay the same, but none of the votes is the user's any more, so the poll goes back
  // to its inputs.
  await showResults('none');
  expect(page.querySelectorAll('input:enabled').length).toBe(3);
  expect(page.querySelector('input:checked')).toBeNull();
});

// The columns are a name, the chosen option, the marks in the order of the answers, the number of
// wrong answers shown, and whether there is confetti. After a wrong choice two answers are marked,
// since the correct one gets a mark as well.
test.each([
  ['right', 'b', ['Your choice, Correct answer'], 0, true],
  ['wrong', 'a', ['Your choice, Wrong answer', 'Correct answer'], 1, false],
])('a quiz tells whether the answer was %s', async (_, option, marks, wrongCount, isCelebrated) => {
  answerCalls({ sendPollVote: () => true });
  await userEvent.click(page.querySelector(`[value="${option}"]`)!.closest('label')!);
  await showResults(option);

  const shownMarks = Array.from(page.querySelectorAll('.poll-option-chosen'), ({ ariaLabel }) => ariaLabel);
  expect(shownMarks).toEqual(marks);
  // Both a and b have 50%, so the text matches only if the share is followed by the mark of the
  // chosen answer.
  expect(document.querySelector('[role="log"]')!.lastElementChild!.textContent).toContain(`50%, ${marks[0]}`);
  expect(page.querySelectorAll('.PollOption.wrong').length).toBe(wrongCount);
  expect(Boolean(selectTabRecord(getGlobal()).confetti)).toBe(isCelebrated);
});

test('an answered quiz loads the correct answers only once', async () => {
  const getLoads = () => getCalls('fetchMessage').length;
  const before = getLoads();
  // Each call writes a new results object with the same content, as a response would. An effect
  // that depended on the object would load the message again each time.
  await showResults('a');
  await showResults('a');
  await showResults('a');
  expect(getLoads() - before).toBe(1);
});
