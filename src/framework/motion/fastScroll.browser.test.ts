/*
 * Checks with the real clock that one huge jump of a list reports a start and then an end.
 */
import { expect, test } from 'vitest';
import { watchFastScroll } from './fastScroll';

test('a list that flies past counts as resting again once it stands still', async () => {
  const list = document.body.appendChild(document.createElement('div'));
  list.style.cssText = 'height: 100px; overflow: auto';
  list.innerHTML = '<div style="height: 5000000px"></div>';
  const log: string[] = [];
  const stop = watchFastScroll(
    list,
    () => log.push('flies'),
    () => log.push('rests'),
  );

  list.scrollTop = 4_000_000;
  // The end comes from a timer 100 ms after the last fast step, so the test has to poll.
  await expect.poll(() => log).toEqual(['flies', 'rests']);
  stop();
});
