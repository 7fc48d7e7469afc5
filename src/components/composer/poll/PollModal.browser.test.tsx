/*
 * Drives the rendered poll form with real key presses and checks where the focus goes, which
 * answers remain and when written text is protected. Both tests wait until the question has the
 * focus before they type, since the form only moves it there after opening.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import PollModal from './PollModal';

test('Tab leads from answer to answer, and Backspace deletes an empty one', async () => {
  await setUpTexts(false);
  const ignore = () => {};
  renderInPage(<PollModal isOpen shouldBeAnonymous={false} onSend={ignore} onClear={ignore} />);
  const findAnswers = () => Array.from(document.querySelectorAll<HTMLInputElement>('.poll-option input'));
  await expect.poll(() => document.activeElement?.ariaLabel).toBe('Ask a Question');
  // Waits after each step, because typing in the last field adds another one that the next Tab
  // must find.
  const type = async (keys: string) => {
    await userEvent.keyboard(keys);
    await pageUpdated();
  };

  for (const keys of ['{Tab}', 'a', '{Tab}', 'b', '{Tab}', 'c']) await type(keys);
  expect(findAnswers().map(({ value }) => value)).toEqual(['a', 'b', 'c', '']);

  // Shift+Tab goes from "c" to "b". The first Backspace empties that field, the second removes it
  // and moves to "a", where "2" is added.
  for (const keys of ['{Shift>}{Tab}{/Shift}', '{Backspace}', '{Backspace}', '2']) await type(keys);
  expect(findAnswers().map(({ value }) => value)).toEqual(['a2', 'c', '']);
});

test('Escape and the way back ask before they delete what was written', async () => {
  await setUpTexts(false);
  const close = vi.fn();
  renderInPage(<PollModal isOpen shouldBeAnonymous={false} onSend={vi.fn()} onClear={close} />);
  await expect.poll(() => document.activeElement?.ariaLabel).toBe('Ask a Question');
  const findQuestion = () => document.querySelector('.confirm.open');
  await userEvent.keyboard('Tea?');
  await userEvent.keyboard('{Escape}');
  await expect.poll(findQuestion).toBeTruthy();
  // This Escape only closes the prompt, and the text stays in the form.
  await userEvent.keyboard('{Escape}');
  await expect.poll(findQuestion).toBeFalsy();
  history.back();
  await expect.poll(findQuestion).toBeTruthy();
  expect(close).not.toHaveBeenCalled();
  // The buttons that delete answers have the same label, so the last match is taken, which is the
  // prompt's.
  await userEvent.click(page.getByRole('button', { name: 'Delete' }).last());
  expect(close).toHaveBeenCalledOnce();
});
