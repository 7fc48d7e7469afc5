import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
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
  const type = async (keys: string) => {
    await userEvent.keyboard(keys);
    await pageUpdated();
  };

  for (const keys of ['{Tab}', 'a', '{Tab}', 'b', '{Tab}', 'c']) await type(keys);
  expect(findAnswers().map(({ value }) => value)).toEqual(['a', 'b', 'c', '']);

  for (const keys of ['{Shift>}{Tab}{/Shift}', '{Backspace}', '{Backspace}', '2']) await type(keys);
  expect(findAnswers().map(({ value }) => value)).toEqual(['a2', 'c', '']);
});
