import { expect, test, vi } from 'vitest';
import { animateValue, onTransitionFinished } from './animation';
import { animateScrollTop, getScrollAim } from './scrolling';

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

  await vi.waitFor(() => expect(ends).toEqual([undefined]));
  cancel();

  // The clock may move on between the start and the first step.
  const [[rising, falling]] = values;
  expect(rising + falling).toBeCloseTo(10);
  expect(rising).toBeLessThan(falling);
  expect(values.at(-1)).toEqual([10, 0]);
  expect(values.length).toBeLessThan(12);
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
  expect(log.splice(0)).toEqual([5, undefined]);

  animateValue({ ...options, duration: 50 })();
  await new Promise((resolve) => setTimeout(resolve, 80));
  expect(log[1]).toBe(true);
  expect(log).toHaveLength(2);
});

test('the transition of a child does not end the wait for its parent', async () => {
  const parent = document.body.appendChild(document.createElement('div'));
  const child = parent.appendChild(document.createElement('div'));
  const onEnd = vi.fn();
  onTransitionFinished(parent, onEnd);

  child.dispatchEvent(new TransitionEvent('transitionend', { bubbles: true }));
  await new Promise((resolve) => setTimeout(resolve, 80));
  expect(onEnd).not.toHaveBeenCalled();

  parent.dispatchEvent(new TransitionEvent('transitionend'));
  await vi.waitFor(() => expect(onEnd).toHaveBeenCalledOnce());
  parent.remove();
});

test('scrolls a message into the middle, whether or not the list is positioned', async () => {
  for (const position of ['static', 'relative']) {
    const list = document.body.appendChild(document.createElement('div'));
    list.style.cssText = `position: ${position}; margin-top: 70px; height: 200px; overflow: auto`;
    list.innerHTML =
      '<div style="height: 900px"></div><p style="height: 100px; margin: 0"></p><div style="height: 900px"></div>';

    const message = list.querySelector('p')!;
    animateScrollTop(list, message, 'center');
    await vi.waitFor(() => expect(getScrollAim(list)).toBe(message));
    expect(list.scrollTop).toBeGreaterThanOrEqual(100);
    await vi.waitFor(() => expect(list.scrollTop).toBe(850));
    list.remove();
  }
});
