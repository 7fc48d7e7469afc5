/*
 * Sends made-up touch, mouse and wheel events to an element and checks which gesture callbacks
 * answer, and with what numbers. `attach` records the plain callbacks by name in `log` and sets
 * `detach`, which `afterEach` calls, so each test has to attach. Mouse and wheel events sent
 * through `dispatch` carry the shared `time`, which tests move forward by hand and which is not
 * reset between them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { attachGestureCapture, GestureDirection, type GestureOptions } from './gestures';

const CALLBACKS = ['onCapture', 'onRelease', 'onClick', 'onDoubleClick'] as const;

let element: HTMLElement;
let detach: () => void;
let log: string[];

beforeEach(() => {
  element = document.body.appendChild(document.createElement('div'));
  log = [];
});
afterEach(() => {
  detach();
  element.remove();
});

function attach(options: GestureOptions) {
  const callbacks = Object.fromEntries(CALLBACKS.map((name) => [name, () => log.push(name)]));
  // The test's own options come last, so they can replace a callback that only logs.
  detach = attachGestureCapture(element, { ...callbacks, ...options });
}

function touch(type: string, points: [number, number][], target = element) {
  // The position in `points` is the identifier, so a finger keeps its identity from one event to
  // the next.
  const touches = points.map(
    ([pageX, pageY], identifier) => new Touch({ identifier, target, pageX, pageY, clientX: pageX, clientY: pageY }),
  );
  // At `touchend` no finger is left on the screen; the lifted ones appear only in
  // `changedTouches`.
  const isOver = type === 'touchend';
  target.dispatchEvent(
    new TouchEvent(type, { touches: isOver ? [] : touches, changedTouches: touches, bubbles: true, cancelable: true }),
  );
}

function mouse(type: string, clientX: number, clientY: number, button = 0) {
  dispatch(new MouseEvent(type, { clientX, clientY, button, bubbles: true, cancelable: true }));
}

function wheel(init: WheelEventInit) {
  dispatch(new WheelEvent('wheel', { bubbles: true, cancelable: true, ...init }));
}

/** The time stamp of the next events, in ms. */
let time = 1e6;

function dispatch(event: Event) {
  // `timeStamp` is read-only on the prototype, so an own property has to cover it.
  Object.defineProperty(event, 'timeStamp', { value: time });
  element.dispatchEvent(event);
}

const nextFrame = () => new Promise(requestAnimationFrame);

test.each([
  ['to the right', [[125, 105]], [GestureDirection.Right]],
  ['not yet a swipe', [[119, 100]], []],
  ['up', [[105, 60]], [GestureDirection.Up]],
  [
    'first sideways, then down',
    [
      [70, 100],
      [60, 180],
    ],
    [GestureDirection.Left],
  ],
] as [string, [number, number][], GestureDirection[]][])('a finger moves %s', (_, moves, expected) => {
  const directions: GestureDirection[] = [];
  attach({
    onSwipe: (_event, direction) => {
      directions.push(direction);
      return false;
    },
  });

  touch('touchstart', [[100, 100]]);
  for (const move of moves) touch('touchmove', [move]);
  touch('touchend', [moves[0]]);

  // A move of 19 px is no swipe yet, one of 25 px is. In the last row the finger ends 80 px lower
  // but only 40 px to the left, and still just `Left` is reported: the first direction holds for
  // the whole touch.
  expect(directions).toEqual(expected);
});

test.each([
  ['a slider', false, 'touch-action: none'],
  ['a row that scrolls sideways', false, 'overflow-x: auto'],
  ['text', true, ''],
])('a finger that moves over %s inside swipes: %s', (_, isSwipe, style) => {
  // The paragraph is twice as wide as its box, so with `overflow-x: auto` the box can really
  // scroll.
  element.innerHTML = `<div style="width: 100px; ${style}"><p style="width: 200px"></p></div>`;
  const onSwipe = vi.fn(() => true);
  attach({ onSwipe });

  const target = element.querySelector('p')!;
  // The finger lands on the inner paragraph, and the event bubbles up to the element with the
  // gestures.
  touch('touchstart', [[100, 100]], target);
  touch('touchmove', [[40, 100]], target);
  touch('touchend', [[40, 100]], target);

  expect(onSwipe).toHaveBeenCalledTimes(isSwipe ? 1 : 0);
});

test('two fingers zoom around the point between them', () => {
  const zooms: unknown[] = [];
  attach({ onZoom: (_event, zoom) => zooms.push(zoom) });

  touch('touchstart', [
    [100, 100],
    [200, 100],
  ]);
  touch('touchmove', [
    [60, 120],
    [260, 120],
  ]);
  touch('touchend', [[60, 120]]);

  // The fingers move from 100 to 200 px apart, which is a factor of 2, and the point between them
  // goes from (150, 100) to (160, 120), which is the offset of 10 and 20.
  expect(zooms).toEqual([
    {
      zoomFactor: 2,
      initialCenterX: 150,
      initialCenterY: 100,
      dragOffsetX: 10,
      dragOffsetY: 20,
      currentCenterX: 160,
      currentCenterY: 120,
    },
  ]);
  expect(log).toEqual(['onCapture', 'onRelease']);
});

test('a mouse drags, clicks and double-clicks', () => {
  const offsets: number[] = [];
  attach({ onDrag: (_event, _start, { dragOffsetX }) => offsets.push(dragOffsetX) });

  mouse('mousedown', 100, 100);
  mouse('mousemove', 140, 100);
  mouse('mouseup', 140, 100);
  // After the release a move must not count as dragging.
  mouse('mousemove', 200, 100);
  expect(offsets).toEqual([40]);

  for (let press = 0; press < 2; press++) {
    // 290 ms is short enough for a double click. The first press follows the drag just as closely
    // and still counts as a single click.
    time += 290;
    mouse('mousedown', 100, 100);
    mouse('mouseup', 100, 100);
  }
  time += 310;
  // The right button must add neither a click nor a double click to the log.
  mouse('mousedown', 100, 100, 2);
  mouse('mouseup', 100, 100, 2);

  expect(log.filter((name) => name !== 'onCapture')).toEqual(['onRelease', 'onClick', 'onDoubleClick']);
});

test('the press after a picture was dragged out of the page is a click', () => {
  attach({ withNativeDrag: true });
  mouse('mousedown', 100, 100);
  mouse('mousemove', 140, 100);
  // The page gets no `mouseup` after the browser has dragged a picture.
  time += 400;
  // The drag above was never released; this press has to begin afresh instead of ending it.
  mouse('mousedown', 100, 100);
  mouse('mouseup', 100, 100);
  expect(log.at(-1)).toBe('onClick');
});

test('a wheel zoom stays within its outer bounds and snaps into the inner ones at release', async () => {
  const zooms: number[] = [];
  // The wheel reports an absolute `zoom`, where two fingers report a `zoomFactor`.
  attach({ withWheelDrag: true, onZoom: (_event, { zoom }) => zooms.push(zoom!) });

  for (let turn = 0; turn < 60; turn++) wheel({ deltaY: -100, ctrlKey: true });
  expect(Math.max(...zooms)).toBe(12);

  // Nothing announces the end of a wheel turn, so the release comes only some time after the last
  // event.
  await vi.waitFor(() => expect(log).toEqual(['onCapture', 'onRelease']));
  // This step counts from the zoom that the release has left, so it lands at 3.75 and not just
  // below 12.
  wheel({ deltaY: 25, ctrlKey: true });
  expect(zooms.at(-1)).toBe(3.75);
});

test('what a wheel does while the page is busy belongs to the same turn', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  attach({ withWheelDrag: true, onZoom: () => undefined });
  const turn = () => wheel({ deltaY: -10, ctrlKey: true });

  turn();
  // This turn waits for the next frame, while the 200 ms below pass before it. The gesture must
  // not be released in between.
  requestAnimationFrame(turn);
  vi.advanceTimersByTime(200);
  // Frame callbacks run in the order they were requested, so `turn` has run when the test goes on.
  await nextFrame();
  expect(log).toEqual(['onCapture']);

  vi.advanceTimersByTime(200);
  await nextFrame();
  expect(log).toEqual(['onCapture', 'onRelease']);
  vi.useRealTimers();
});

test('a double tap on a trackpad arrives as a wheel that does not turn', () => {
  attach({ withWheelDrag: true, withCursor: true, onZoom: () => log.push('onZoom') });

  const event = new WheelEvent('wheel', { ctrlKey: true, cancelable: true });
  // Own properties make sure that the event carries negative zeros.
  Object.defineProperties(event, { deltaX: { value: -0 }, deltaY: { value: -0 } });
  element.dispatchEvent(event);

  // `onZoom` logs as well, so this also shows that nothing was zoomed.
  expect(log).toEqual(['onCapture', 'onDoubleClick']);
  expect(document.body.classList.contains('cursor-grabbing')).toBe(false);
});

test('a wheel drags with every step, however many there are', () => {
  let dragCount = 0;
  attach({ withWheelDrag: true, onDrag: () => dragCount++ });
  for (let step = 0; step < 20; step++) {
    // Equal steps with pauses between them are the notches of a wheel and must not be taken for
    // inertia.
    time += 200;
    wheel({ deltaY: 100 });
  }
  expect(dragCount).toBe(20);
});

test('the inertia of a trackpad does not drag', () => {
  const offsets: number[] = [];
  attach({ withWheelDrag: true, onDrag: (_event, _start, { dragOffsetY }) => offsets.push(dragOffsetY) });

  // Growing deltas stand for fingers that still push; more than half of them must drag.
  for (const deltaY of [10, 20, 30, 40, 50, 60, 70, 80, 90, 100]) wheel({ deltaY });
  const intendedCount = offsets.length;
  expect(intendedCount).toBeGreaterThan(5);

  // Shrinking deltas stand for inertia. Up to three may still drag, since a falling speed shows
  // only after a few events.
  for (const deltaY of [70, 45, 30, 20, 14, 10, 7, 5, 3, 2, 1]) wheel({ deltaY });
  expect(offsets.length - intendedCount).toBeLessThan(4);
});
