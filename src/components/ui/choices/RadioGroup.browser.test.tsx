/*
 * Presses the arrow keys and then Enter or Space in a group of three options, and compares the
 * onChange calls and the checked radio with the expected ones.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { renderInPage } from '../../../../test/page';
import Vexel from '../../../framework';
import RadioGroup from './RadioGroup';

test.each(['{Enter}', ' '])('a deliberate choice is made by %j, not on the way there', async (key) => {
  const onChange = vi.fn();
  const options = ['everybody', 'contacts', 'nobody'].map((value) => ({ value, label: value }));
  const page = renderInPage(
    <RadioGroup name="audience" options={options} selected="nobody" isDeliberate onChange={onChange} />,
  );

  // The focus starts at the last option, so the way down to 'contacts' leads past the end of the
  // list.
  page.querySelector<HTMLInputElement>(':checked')!.focus();
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  expect(onChange).not.toHaveBeenCalled();
  expect(page.querySelector<HTMLInputElement>(':checked')!.value).toBe('nobody');

  await userEvent.keyboard(key);
  expect(onChange.mock.calls.map(([value]) => value)).toEqual(['contacts']);
});
