/*
 * Checks that a displayed message time is updated when midnight passes, without new props.
 */
import { expect, test, vi } from 'vitest';

const EVENING = new Date(2026, 4, 4, 22, 15);
// Hoisting runs this before the imports, so modules that read the date or start an interval while
// loading already get the fake clock.
vi.hoisted(() => vi.useFakeTimers({ toFake: ['Date', 'setInterval'], now: new Date(2026, 4, 4, 22, 20) }));

import { renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import LastMessageMeta from './LastMessageMeta';

test('the time of a message changes to a weekday when the page stays open overnight', async () => {
  setUpTexts(false);
  const page = renderInPage(<LastMessageMeta date={EVENING.getTime() / 1000} />);
  const readTime = () => page.querySelector('.time')!.textContent;
  expect(readTime()).toBe('22:15');
  // Two hours after 22:20 it is 00:20 on Tuesday, so Monday's message is no longer from today.
  vi.advanceTimersByTime(2 * 60 * 60 * 1000);
  await expect.poll(readTime).toBe('Mon');
});
