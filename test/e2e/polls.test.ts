/*
 * Votes in a quiz that two people have open, first with a refusal and then by keyboard. The
 * refused vote must leave the quiz open, and the second one must reach both windows. Both chats
 * are opened before the test, so the result has to arrive there without a reload.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findMessage, openShowAndTell } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');
await Promise.all([openShowAndTell(ada), openShowAndTell(ben)]);

const findQuiz = (page: Page) => findMessage(page, 'How many arms has an octopus?');
/**
 * Gives an empty list until the results are shown, as the options are radio buttons before that.
 */
const readShares = (page: Page) => findQuiz(page).locator('.PollOption').allInnerTexts();

test('a refused vote can be repeated by keyboard, and everybody sees the result', async () => {
  client.messenger.control.failNext({ request: 'messages.SendVote', text: 'OPTION_INVALID' });
  await findQuiz(ada).getByText('Ten').click();
  await ada.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });
  // The refused choice keeps its mark but is not disabled, so another vote is possible.
  await findQuiz(ada).getByRole('radio', { name: 'Ten', checked: true, disabled: false }).focus();
  await ada.keyboard.press('ArrowUp');
  // The arrow key only moves the focus, and the mark stays.
  await findQuiz(ada).getByRole('radio', { name: 'Eight', checked: false }).and(ada.locator(':focus')).waitFor();
  // Moving the focus must not vote, so there are still no results.
  expect(await readShares(ada)).toEqual([]);

  // Space votes for the focused option, "Eight", although "Ten" still has the mark.
  await ada.keyboard.press('Space');
  const shares = ['40%\nSix', '60%\nEight', '0%\nTen'];
  await expect.poll(() => readShares(ada)).toEqual(shares);
  await expect.poll(() => readShares(ben)).toEqual(shares);
});
