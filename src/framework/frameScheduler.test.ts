/*
 * Checks when scheduled callbacks run, with fake timers and a stubbed `requestAnimationFrame`. A
 * frame comes only when a test calls `runFrame`, so the tests decide whether the frame or the
 * timer is first. The last test sends page events to a target of its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addBeforeUnloadCallback, addUnloadGuard, scheduleAnimationFrame } from './frameScheduler';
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
  // The same function is scheduled twice but runs once, since the callbacks are kept in a set.
  scheduleAnimationFrame(update, true);

  vi.advanceTimersByTime(35);
  expect(log).toEqual(['update']);
  runFrame();
  // The timer took `update` out of the waiting frame; `paint` has no fallback and had to wait.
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
  // The frame has cleared the fallback timer, so this time passes without a second run.
  vi.advanceTimersByTime(100);
  expect(log).toEqual(['broken', 'next']);
});

test('callbacks for the end of the page do not run when the browser asks the user, who may stay', () => {
  const page = new EventTarget();
  // Must precede the first `addBeforeUnloadCallback`, which registers the listeners once for the
  // module.
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const leave = vi.fn();
  let isFileKept = false;
  addBeforeUnloadCallback(leave);
  addUnloadGuard(() => !isFileKept);

  // `dispatchEvent` returns false when a listener has prevented the default, here to have the user
  // asked.
  const tryToLeave = () => page.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(tryToLeave()).toBe(false);
  expect(leave).not.toHaveBeenCalled();
  page.dispatchEvent(new Event('pagehide'));
  expect(leave).toHaveBeenCalledTimes(1);

  isFileKept = true;
  expect(tryToLeave()).toBe(true);
  page.dispatchEvent(new Event('pagehide'));
  // The callbacks ran on `beforeunload` this time, so `pagehide` does not repeat them.
  expect(leave).toHaveBeenCalledTimes(2);
});
