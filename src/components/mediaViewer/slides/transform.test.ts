/*
 * Checks the arithmetic of zooming around a point and of the limits for a zoomed picture.
 */
import { expect, test } from 'vitest';
import { AT_REST, keepInView, toCssTransform, zoomAround } from './transform';

const viewport = { width: 1000, height: 800 };
const media = { left: 100, top: 100, right: 900, bottom: 700 };

test('a zoom keeps the tapped point in place', () => {
  const zoomed = keepInView(zoomAround(AT_REST, { x: 500, y: 400 }, 3), media, viewport);
  // Horizontally 500 - 500 * 3 = -1000, which lies within the limits -1700 and -300, so nothing is
  // corrected.
  expect(toCssTransform(zoomed)).toBe('translate3d(-1000.000px, -800.000px, 0px) scale(3.000)');
});

// At zoom 3 the left limit is 0 - 100 * 3 = -300, and with padding the top limit is 60 - 300 =
// -240. At 1.1 the limits cross, so the picture is centred: (1000 - 1100) / 2 = -50.
test.each([
  ['too far right and down', { x: 900, y: 900, scale: 3 }, 0, { x: -300, y: -300 }],
  ['too far left and up', { x: -9000, y: -9000, scale: 3 }, 0, { x: -1700, y: -1300 }],
  ['down, with room for the head', { x: -500, y: 900, scale: 3 }, 60, { x: -500, y: -240 }],
  ['away, though all of it can be seen', { x: 400, y: 0, scale: 1.1 }, 0, { x: -50, y: -40 }],
])('a zoomed picture that was moved %s returns into view', (_, transform, topPadding, expected) => {
  const { x, y } = keepInView(transform, media, viewport, topPadding);
  expect([x, y]).toEqual([expect.closeTo(expected.x), expect.closeTo(expected.y)]);
});
