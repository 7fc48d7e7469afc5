/*
 * Checks what the global holds after answers that come in the wrong order, are refused or arrive
 * after the screen was locked. Each `ExposedPromise` stands for a request that the test settles by
 * hand, and the title of chat 5 shows which write has won.
 */
import { beforeEach, expect, test } from 'vitest';
import { makeChat, makeGlobal } from '../../test/makers';
import { getGlobal, setGlobal } from '../global';
import { clearGlobalForLockScreen, replaceChats, updateChatEntry } from '../global/reducers';
import type { GlobalState } from '../global/types';
import { ExposedPromise } from '../shared/schedulers';
import { changeAtOnce, takeAnswer } from './takeAnswer';

const withTitle = (global: GlobalState, title: string) => updateChatEntry(global, '5', { title });
const readTitle = () => getGlobal().chats.byId['5'].title;

beforeEach(() => setGlobal(makeGlobal({ currentUserId: '1', chats: [makeChat({ id: '5', title: 'Old' })] })));

test.each([
  ['the answer to the later one counts', [0, 1], undefined, 'Second'],
  ['the answer to the earlier one changes nothing any more', [1, 0], undefined, 'Second'],
  ['neither undoes what has changed since', [0, 1], 'Newer', 'Newer'],
])('of two requests for the same, %s', async (_what, order, change, title) => {
  const requests = [new ExposedPromise<string>(), new ExposedPromise<string>()];
  const loads = requests.map(({ promise }) => takeAnswer(promise, withTitle));
  // Made after both requests have left, so it is newer than either answer.
  if (change) setGlobal(withTitle(getGlobal(), change));
  for (const index of order) {
    requests[index].resolve(['First', 'Second'][index]);
    // Waits until this answer is stored, so that the answers are really handled in the given
    // order.
    await loads[index];
  }
  expect(readTitle()).toBe(title);
});

test.each([
  ['both', [false, false], 'Old'],
  ['the first', [false, true], 'Second'],
  ['the second', [true, false], 'First'],
])('if the server refuses %s of two changes, what it has is shown', async (_what, answers, title) => {
  const requests = answers.map(() => new ExposedPromise<boolean>());
  const changes = requests.map(({ promise }, index) =>
    changeAtOnce(
      (global) => withTitle(global, ['First', 'Second'][index]),
      () => promise,
    ),
  );
  expect(readTitle()).toBe('Second');
  // If both are refused, the first refusal also turns what the second would restore from "First"
  // into "Old", so the second ends at "Old". If just the first is refused, the title is no longer
  // its own "First", and "Second" stays.
  for (const [index, { resolve }] of requests.entries()) resolve(answers[index]);
  await Promise.all(changes);
  expect(readTitle()).toBe(title);
});

test('a change that fails because the screen was locked brings no data back', async () => {
  const request = new ExposedPromise<boolean>();
  // This change removes the chats, so taking it back would visibly restore chat 5.
  const change = changeAtOnce(
    (global) => replaceChats(global, {}),
    () => request.promise,
  );
  const locked = clearGlobalForLockScreen(getGlobal());
  setGlobal(locked);
  request.resolve(false);
  await change;
  expect(structuredClone(getGlobal())).toEqual(structuredClone(locked));
});
