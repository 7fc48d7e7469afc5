/*
 * Checks the pure placement function with plain boxes, so no menu has to be rendered. The expected
 * styles follow from a gap of 3 px to the pointer and a margin of 16 px to the edges.
 */
import { expect, test } from 'vitest';
import { placeMenu } from './useMenuPlacement';

const window = { left: 0, top: 0, right: 800, bottom: 600, width: 800, height: 600 };
const menu = { width: 200, height: 300, marginTop: 0 };

test.each([
  ['at the pointer where there is room', { x: 100, y: 100 }, 'left', 'top', 'left: 103px; top: 100px'],
  ['to the left of a pointer near the right edge', { x: 700, y: 100 }, 'right', 'top', 'left: 697px; top: 100px'],
  ['above a pointer near the bottom', { x: 100, y: 500 }, 'left', 'bottom', 'left: 103px; top: 500px'],
])('opens %s', (_, anchor, positionX, positionY, style) => {
  expect(placeMenu(anchor, window, window, menu)).toMatchObject({ positionX, positionY, style, withScroll: false });
});

test('a menu that fits on neither side opens at the edge, and one that is too high scrolls', () => {
  const placement = placeMenu({ x: 150, y: 50 }, { ...window, right: 250, width: 250 }, window, {
    ...menu,
    height: 700,
  });
  // The height is 600 less a bottom margin of 12, hence 588.
  expect(placement).toMatchObject({ positionX: 'left', withScroll: true, menuStyle: 'max-height: 588px;' });
  expect(placeMenu({ x: 150, y: 50 }, { ...window, right: 250, width: 250 }, window, menu).style).toContain(
    'left: 16px',
  );
});

test('a menu inside a narrow row may leave it, but not the list around it', () => {
  const row = { left: 50, top: 500 };
  // The style is relative to the row: 60 + 3 − 50 gives 13, and 520 − 500 gives 20.
  expect(placeMenu({ x: 60, y: 520 }, window, row, menu).style).toBe('left: 13px; top: 20px');
});

test.each([
  ['in its middle', 200, 'left', 16],
  ['a little further right', 205, 'right', 216],
  ['at its left edge', 5, 'left', 16],
])('the menu of a narrow row stays on the screen of a phone that is pressed %s', (_, x, positionX, left) => {
  const phone = { left: 0, top: 0, right: 390, bottom: 844, width: 390, height: 844 };
  // At 205 the menu opens to the left with its right edge at 202, which is moved to 16 + 200 =
  // 216. At 5 it would start at 8 and is moved to 16.
  const placement = placeMenu({ x, y: 90 }, phone, { left: x - 36, top: 50 }, menu, { withPortal: true });
  expect(placement).toMatchObject({ positionX, style: `left: ${left}px; top: 90px` });
});
