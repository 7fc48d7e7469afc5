import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { scheduleAnimationFrame } from './frameScheduler';
import { setErrorHandler } from './safeExecution';

let runFrame: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('requestAnimationFrame', (callback: () => void) => {
    runFrame = callback;
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('in a hidden window the timer takes over, and a late frame repeats nothing', () => {
  const log: string[] = [];
  const update = () => log.push('update');
  scheduleAnimationFrame(() => log.push('paint'));
  scheduleAnimationFrame(update, true);
  scheduleAnimationFrame(update, true);

  vi.advanceTimersByTime(35);
  expect(log).toEqual(['update']);
  runFrame();
  expect(log).toEqual(['update', 'paint']);
});

test('one failing callback does not take the others along', () => {
  const log: unknown[] = [];
  setErrorHandler((error) => log.push(error));
  scheduleAnimationFrame(() => {
    throw 'broken';
  }, true);
  scheduleAnimationFrame(() => log.push('next'), true);

  runFrame();
  vi.advanceTimersByTime(100);
  expect(log).toEqual(['broken', 'next']);
});
