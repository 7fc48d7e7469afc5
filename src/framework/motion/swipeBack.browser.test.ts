/*
 * Sends synthetic touches to one of two screens in a real browser, then checks where the CSS
 * animations stand and what was logged. Fresh screens are set up before each test; `onStart` gives
 * both their animations and hands them to `finishSwipeTransition`. In the log, 'finished' means
 * that the outgoing animation ran to its end, while 'done' and 'cancelled' come from callbacks.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import { configureFramework } from '../services';
import { attachSwipeBack, finishSwipeTransition } from './swipeBack';

vi.mock(import('../page/environment'), async (importOriginal) => ({
  ...(await importOriginal()),
  PLATFORM_IS_IOS: true,
}));

/**
 * The animation name is left out, so that `onStart` can append it. With `forwards`, a finished
 * screen keeps its last position, here 100% of the width = 200 px.
 */
const SCREEN_STYLE = 'position: absolute; width: 200px; height: 100px; animation: 300ms ease-in forwards';

let style: HTMLStyleElement;
let screens: HTMLElement[];
let log: string[];
let detach: () => void;

beforeEach(() => {
  style = document.head.appendChild(document.createElement('style'));
  style.textContent = `
    @keyframes test-leave { to { transform: translateX(100%); } }
    @keyframes test-enter { from { transform: translateX(-20%); } to { transform: translateX(0%); } }
  `;
  screens = ['out', 'in'].map(() => document.body.appendChild(document.createElement('div')));
  log = [];

  const [outgoing, incoming] = screens;
  outgoing.addEventListener('animationend', () => log.push('finished'));
  detach = attachSwipeBack(outgoing, {
    selectorToPreventScroll: '.test-list',
    onStart() {
      outgoing.style.cssText = `${SCREEN_STYLE} test-leave`;
      incoming.style.cssText = `${SCREEN_STYLE} test-enter`;
      finishSwipeTransition(outgoing, incoming, () => log.push('done'));
    },
    onCancel: () => log.push('cancelled'),
  });
});

afterEach(() => {
  detach();
  for (const element of [style, ...screens]) element.remove();
});

function touch(type: string, pageX: number, pageY = 50) {
  const point = new Touch({ identifier: 0, target: screens[0], pageX, pageY, clientX: pageX, clientY: pageY });
  // A lifted finger is only in `changedTouches`, so `withPagePosition` has to fall back to that
  // list.
  const touches = type === 'touchend' ? [] : [point];
  screens[0].dispatchEvent(new TouchEvent(type, { touches, changedTouches: [point], bubbles: true, cancelable: true }));
}

const readOffset = () => new DOMMatrixReadOnly(getComputedStyle(screens[0]).transform).e;

async function swipeHalfway() {
  touch('touchstart', 50);
  touch('touchmove', 60);
  await pageUpdated();
  touch('touchmove', 160);
  // Counted from the move at 60, not from the touch at 50: 160 - 60 = 100, half the width. With
  // `ease-in`, half the way is not half the time.
  expect(readOffset()).toBeCloseTo(100, 0);
}

test.each(['translateX(100%)', 'translate(100%)'])(
  'a screen that leaves by %s follows the finger and goes on when it is lifted',
  async (transform) => {
    style.textContent = style.textContent!.replace('translateX(100%)', transform);
    await swipeHalfway();
    touch('touchend', 160);
    await vi.waitFor(() => expect(log).toEqual(['finished']));
    expect(readOffset()).toBe(200);
  },
);

test('in right-to-left languages, only a swipe to the left goes back', async () => {
  configureFramework({ getTranslateFunction: () => Object.assign((key: string) => key, { isRtl: true }) });
  // From 50, the finger first goes 30 px right, which must start nothing, then 30 px left.
  for (const [end, name] of [
    [80, ''],
    [20, 'test-leave'],
  ] as const) {
    touch('touchstart', 50);
    touch('touchmove', end);
    touch('touchend', end);
    expect(screens[0].style.animationName).toBe(name);
  }
  configureFramework({ getTranslateFunction: () => (key) => key });
  await vi.waitFor(() => expect(log).toEqual(['finished']));
});

test('a finger that turns back brings the screen back', async () => {
  await swipeHalfway();
  // At 120 the finger is still 70 px right of its start, so the turn decides, not the total
  // distance.
  touch('touchmove', 120);
  touch('touchend', 120);
  await vi.waitFor(() => expect(log).toEqual(['done', 'cancelled']));
  expect(screens[0].getAnimations()).toEqual([]);
});

test('a flick that ends before the screens have been measured does not leave them standing', async () => {
  touch('touchstart', 50);
  touch('touchmove', 90);
  touch('touchend', 90);
  await vi.waitFor(() => expect(log).toEqual(['finished']));
});

test('a swipe that is hardly more than a tap does not leave the screens standing either', async () => {
  touch('touchstart', 50);
  // These 12 px are below `MIN_DRAG_PX`, so in `GestureCapture` only a taken swipe leads to
  // `onRelease`.
  touch('touchmove', 62);
  touch('touchend', 62);
  await vi.waitFor(() => expect(log).toEqual(['finished']));
});

test('a screen that goes away under the finger does not leave others standing', async () => {
  await swipeHalfway();
  // `afterEach` calls `detach` again, so it has to bear a second call.
  detach();
  await vi.waitFor(() => expect(log).toEqual(['finished']));

  const [former, current] = screens;
  // The screens change roles: without a finger, the next transition must run by itself, even after
  // an aborted swipe.
  current.style.animationName = 'test-leave';
  finishSwipeTransition(current, former, () => {});
  expect(current.getAnimations()[0].playState).toBe('running');
});

test('a list can be scrolled until a swipe has begun', async () => {
  const [list] = screens;
  list.className = 'test-list';
  touch('touchstart', 50);
  touch('touchmove', 52, 90);
  expect(list.style.overflow).toBe('');
  touch('touchend', 52, 90);

  touch('touchstart', 50);
  touch('touchmove', 90);
  // Assigning `cssText` in `onStart` wipes the inline styles, so the lock has to be set after it.
  expect(list.style.overflow).toBe('hidden');
  touch('touchend', 90);
  expect(list.style.overflow).toBe('');
  await vi.waitFor(() => expect(log).toEqual(['finished']));
});
