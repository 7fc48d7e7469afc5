/*
 * Checks value animations, the wait for transitions and scroll animations in a real browser with a
 * clock moved by hand. `pass` moves the clock and then lets the page catch up, so a test sets the
 * time that the next step of an animation sees.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import { animateValue, onTransitionFinished } from './animation';
import { animateScrollLeft, animateScrollTop, getScrollAim } from './scrolling';

// The clock moves only when a test moves it. On a busy machine, an animation by the real clock could end in one step.
beforeEach(() => {
  // `requestAnimationFrame` is not replaced, so frames still come by themselves; only the time
  // measured in them stands still.
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'clearTimeout'] });
});
afterEach(() => {
  vi.useRealTimers();
});

async function pass(ms: number) {
  vi.advanceTimersByTime(ms);
  await pageUpdated();
}

test('moves several numbers together and ends once', async () => {
  const values: (readonly number[])[] = [];
  const ends: unknown[] = [];
  const cancel = animateValue({
    from: [0, 10],
    to: [10, 0],
    duration: 80,
    onUpdate: (value) => values.push(value),
    onEnd: (isCancelled) => ends.push(isCancelled),
  });

  // The first step runs inside `animateValue`, before any frame.
  expect(values).toEqual([[0, 10]]);
  await pass(20);
  // 20 of 80 ms is a progress of 0.25: 0 + 2.5 and 10 - 2.5.
  expect(values.at(-1)).toEqual([2.5, 7.5]);
  expect(ends).toEqual([]);

  await pass(100);
  const count = values.length;
  await pass(100);
  // Cancelling after the end must do nothing; otherwise `ends` would get a second entry, `true`.
  cancel();
  expect(values.at(-1)).toEqual([10, 0]);
  expect(values).toHaveLength(count);
  expect(ends).toEqual([undefined]);
});

test('an animation without duration arrives at once; a cancelled one updates no more', async () => {
  const log: unknown[] = [];
  const options = {
    from: 0,
    to: 5,
    onUpdate: (value: number) => log.push(value),
    onEnd: (flag?: boolean) => log.push(flag),
  };
  animateValue({ ...options, duration: 0 });
  // `splice(0)` also empties the log for the second half of the test.
  expect(log.splice(0)).toEqual([5, undefined]);

  // The first step logs 0 before the cancel function is called; the step already queued must then
  // find the animation over.
  animateValue({ ...options, duration: 50 })();
  await pass(80);
  expect(log).toEqual([0, true]);
});

test('the transition of a child does not end the wait for its parent', () => {
  const parent = document.body.appendChild(document.createElement('div'));
  const child = parent.appendChild(document.createElement('div'));
  const onEnd = vi.fn();
  onTransitionFinished(parent, onEnd);

  child.dispatchEvent(new TransitionEvent('transitionend', { bubbles: true }));
  // The callback comes through a timer after the event, so without running the timers this check
  // would pass even if the child's event had counted.
  vi.runAllTimers();
  expect(onEnd).not.toHaveBeenCalled();

  parent.dispatchEvent(new TransitionEvent('transitionend'));
  vi.runAllTimers();
  expect(onEnd).toHaveBeenCalledOnce();
  parent.remove();
});

test('scrolls a message into the middle, whether or not the list is positioned', async () => {
  // `offsetTop` counts from the nearest positioned ancestor, so in a static list it would include
  // the 70 px margin.
  for (const position of ['static', 'relative']) {
    const list = document.body.appendChild(document.createElement('div'));
    list.style.cssText = `position: ${position}; margin-top: 70px; height: 200px; overflow: auto`;
    list.innerHTML =
      '<div style="height: 900px"></div><p style="height: 100px; margin: 0"></p><div style="height: 900px"></div>';

    const message = list.querySelector('p')!;
    animateScrollTop(list, message, 'center');
    await pass(0);
    expect(getScrollAim(list)).toBe(message);
    expect(list.scrollTop).toBe(100);
    await pass(1000);
    // The message begins at 900 px. Centred, it has (200 - 100) / 2 = 50 px above it, hence 850.
    expect(list.scrollTop).toBe(850);
    list.remove();
  }
});

test('a scroll animation ends when somebody else scrolls', async () => {
  const list = document.body.appendChild(document.createElement('div'));
  list.style.cssText = 'width: 200px; height: 200px; overflow: auto';
  list.innerHTML = '<p style="width: 1000px; height: 1000px; margin: 0"></p>';

  animateScrollTop(list, list.querySelector('p')!, 'end');
  await pass(0);
  const glide = animateScrollLeft(list, 800);
  await pass(0);
  await pass(100);
  // Both directions must be under way here, or the interruption below would prove nothing.
  expect([list.scrollTop, list.scrollLeft]).not.toContain(0);

  list.scrollTo(20, 10);
  await pass(50);
  // The promise must settle for an interrupted animation too, or this line would hang.
  await glide;
  await pass(1000);
  expect([list.scrollLeft, list.scrollTop]).toEqual([20, 10]);
  expect(getScrollAim(list)).toBeUndefined();
  list.remove();
});

test('of two scroll animations that begin in one frame only the second moves the list', async () => {
  const list = document.body.appendChild(document.createElement('div'));
  list.style.cssText = 'direction: rtl; width: 200px; overflow: auto; scroll-snap-type: x mandatory';
  list.innerHTML = '<div style="width: 1000px; height: 10px"></div>';

  // In a right-to-left list `scrollLeft` runs from 0 down to -800, here 200 - 1000.
  const first = animateScrollLeft(list, -800, 300);
  const second = animateScrollLeft(list, -100, 300);
  // The replaced animation settles although it has never moved the list.
  await first;
  await pass(0);
  expect(list.scrollLeft).toBe(0);
  await pass(400);
  await second;
  expect(list.scrollLeft).toBe(-100);

  // A scroll to the current position still stops the running animation.
  const away = animateScrollLeft(list, -800, 300);
  await animateScrollLeft(list, -100);
  await away;
  await pass(400);
  expect(list.scrollLeft).toBe(-100);
  expect(list.style.scrollSnapType).toBe('');
  list.remove();
});
