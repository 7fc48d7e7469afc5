/*
 * Drives the group with real key presses and checks that the arrow keys report nothing, while
 * Enter or Space reports the focused option once.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { renderInPage } from '../../../../test/page';
import Vexel from '../../../framework';
import DeliberateRadioGroup from './DeliberateRadioGroup';

test.each(['{Enter}', ' '])('an option is chosen by %j, not by the arrow keys that lead to it', async (key) => {
  const onChange = vi.fn();
  const options = ['everybody', 'contacts', 'nobody'].map((value) => ({ value, label: value }));
  const page = renderInPage(
    <DeliberateRadioGroup name="audience" options={options} selected="nobody" onChange={onChange} />,
  );

  page.querySelector<HTMLInputElement>(':checked')!.focus();
  // The focus starts at 'nobody', index 2 of three. The first press wraps to (2 + 1) % 3 = 0, and
  // the second reaches index 1, 'contacts'.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  expect(onChange).not.toHaveBeenCalled();
  // Whoever leaves now must not believe that the option under the focus is in effect.
  expect(page.querySelector<HTMLInputElement>(':checked')!.value).toBe('nobody');

  await userEvent.keyboard(key);
  expect(onChange.mock.calls.map(([value]) => value)).toEqual(['contacts']);
});
