/*
 * Tests the calendar through its fields, buttons and keys, and reads the result from the submitted
 * date. The styles are loaded because visibility and clicks depend on the layout.
 */
import '../../../styles/index.scss';
import { beforeAll, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import CalendarModal, { type CalendarModalProps } from './CalendarModal';

beforeAll(() => setUpTexts(false));

/**
 * Opens the calendar with a time picker, unless the props say otherwise. The returned `submit`
 * presses Enter and gives the date that reached `onSubmit`.
 */
async function open(props: Partial<CalendarModalProps>) {
  const onSubmit = vi.fn<(date: Date) => void>();
  renderInPage(<CalendarModal isOpen withTimePicker onSubmit={onSubmit} onClose={() => {}} {...props} />);
  await pageUpdated();
  return {
    async submit() {
      await userEvent.keyboard('{Enter}');
      // The first 21 characters hold the weekday, date, hour and minute, as in "Sun Jan 31 2027
      // 10:20". Seconds and time zone are cut off.
      return onSubmit.mock.lastCall![0].toString().slice(0, 21);
    },
  };
}

// A single digit is padded, 99 is limited to the last hour of the day, and a letter leaves the old
// hour of 10.
test.each([
  ['7', '07'],
  ['15', '15'],
  ['99', '23'],
  ['x', '10'],
])('"%s" in the field for hours is %s o\'clock', async (keys, hours) => {
  const { submit } = await open({ selectedAt: new Date(2027, 0, 31, 10, 20).getTime() });
  await page.getByLabelText('The hour').click();
  // The click selects the old hour, and typing replaces it. Without the wait, the keys could
  // arrive before the selection.
  await vi.waitFor(() => expect(getSelection()?.toString()).toBe('10'));
  await userEvent.keyboard(keys);
  expect(await submit()).toBe(`Sun Jan 31 2027 ${hours}:20`);
});

test('a day in another month can be chosen, and the time stays the same', async () => {
  const { submit } = await open({ selectedAt: new Date(2027, 1, 28, 10, 20).getTime() });
  await page.getByRole('button', { name: 'Next month' }).click();
  await page.getByRole('radio', { name: '31' }).click();
  await expect.element(page.getByText('Send on Mar 31, 2027 at 10:20')).toBeVisible();
  // From March 31, the right arrow leads to April 1 and the down arrow a week further to April 8,
  // so the shown month has to follow.
  await userEvent.keyboard('{ArrowRight}{ArrowDown}');
  await expect.element(page.getByText('April 2027')).toBeVisible();
  expect(await submit()).toBe('Thu Apr 08 2027 10:20');
});

test('days and times outside of the limits cannot be chosen', async () => {
  // Both limits lie at noon, so the first and last day are possible for a part of their hours.
  const { submit } = await open({
    minAt: new Date(2027, 4, 10, 12).getTime(),
    maxAt: new Date(2027, 4, 20, 12).getTime(),
    selectedAt: new Date(2027, 4, 10, 12).getTime(),
  });
  const days = Array.from(document.querySelectorAll('.day:has(:enabled)'), (day) => day.textContent);
  // The days from 10 to 20 make 11, with both ends included.
  expect([days[0], days.at(-1), days.length]).toEqual(['10', '20', 11]);
  for (const name of ['Previous month', 'Next month']) {
    await expect.element(page.getByRole('button', { name })).toHaveAttribute('aria-disabled', 'true');
  }

  // While "20" is being typed, the hour "2" may be too early. It is corrected afterwards.
  await page.getByLabelText('The hour').click();
  await userEvent.keyboard('2');
  await expect.element(page.getByLabelText('The hour')).toHaveValue('02');
  await userEvent.keyboard('{Tab}');
  await expect.element(page.getByLabelText('The hour')).toHaveValue('12');
  // The minutes were not touched, so the result is exactly the lower limit.
  expect(await submit()).toBe('Mon May 10 2027 12:00');
});
