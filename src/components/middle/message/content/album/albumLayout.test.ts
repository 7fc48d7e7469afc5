/*
 * Checks the album layout as plain numbers, without a page. `lay` builds an album from picture
 * sizes, and `describeBoxes` turns the result into short strings that are easy to compare. Fixed
 * examples cover the known arrangements, and a generated series checks rules that must hold for
 * every mix of shapes.
 */
import { describe, expect, test } from 'vitest';
import { makeMessage } from '../../../../../../test/makers';
import { AlbumItemSides, calculateAlbumLayout, widenAlbum } from './albumLayout';

const { Top, Right, Bottom, Left } = AlbumItemSides;

/**
 * Message ids start at 1, and the first message is the main one. `isOwn` affects the available
 * width: the examples fill 480 pixels by default and 464 with false.
 */
function lay(sizes: readonly (readonly [width: number, height: number])[], isOwn = true) {
  const messages = sizes.map(([width, height], index) =>
    makeMessage({ id: index + 1, content: { photo: { id: String(index), sizes: [{ type: 'x', width, height }] } } }),
  );
  return calculateAlbumLayout(isOwn, false, false, { albumId: '1', messages, mainMessage: messages[0] }, false);
}

const square = [1000, 1000] as const;

// The boxes include a gap of 2 pixels: 239 + 2 + 239 makes 480. In the row of three, 159 + 2 + 159
// + 2 + 158 also makes 480, so the last item takes the rounding.
test.each([
  [
    'two wide pictures are in one column',
    [
      [1600, 1000],
      [1700, 1000],
    ],
    ['480 239 at 0 0', '480 239 at 0 241'],
  ],
  [
    'two wide pictures, the first one flatter, are in one column',
    [
      [1900, 1000],
      [1600, 1000],
    ],
    ['480 239 at 0 0', '480 239 at 0 241'],
  ],
  [
    'two wide pictures, the second one flatter, are in one row',
    [
      [1600, 1000],
      [1900, 1000],
    ],
    ['239 126 at 0 0', '239 126 at 241 0'],
  ],
  ['a panorama has a row of its own', [[2500, 1000], square], ['480 192 at 0 0', '480 480 at 0 194']],
  [
    'five squares',
    [square, square, square, square, square],
    ['239 239 at 0 0', '239 239 at 241 0', '159 159 at 0 241', '159 159 at 161 241', '158 159 at 322 241'],
  ],
] as const)('%s', (_what, sizes, boxes) => {
  expect(describeBoxes(lay(sizes))).toEqual(boxes);
});

test('a tall picture is beside the others, and each item has the edges of the album that it touches', () => {
  // The two squares and their gap are as high as the tall picture: 231 + 2 + 231 = 464.
  const album = lay([[600, 1200], square, square], false);
  expect(describeBoxes(album)).toEqual(['231 464 at 0 0', '231 231 at 233 0', '231 231 at 233 233']);
  expect(album.layout.map(({ sides }) => sides)).toEqual([Top | Left | Bottom, Top | Right, Bottom | Right]);
});

test('narrow pictures become wider if the text needs a wider bubble', () => {
  const tall = [200, 1200] as const;
  const album = lay([tall, tall, tall]);
  const wideAlbum = widenAlbum(album, 320);
  expect([album, wideAlbum].map(({ containerStyle }) => containerStyle.width)).toEqual([182, 320]);
  // The right edge of the last item must reach the new width, so the items grow along with the
  // container.
  const { x, width } = wideAlbum.layout[2].dimensions;
  expect(x + width).toBeCloseTo(320);
  // An album that is already wide enough is returned as the same object, hence `toBe`.
  expect(widenAlbum(wideAlbum, 192)).toBe(wideAlbum);
});

describe('pictures of all shapes', () => {
  // The ratios of width to height range from 0.1 to 8.
  const shapes = [
    [300, 3000],
    [600, 1200],
    [900, 1200],
    square,
    [1200, 900],
    [1600, 900],
    [1900, 1000],
    [4000, 500],
  ] as const;

  test.each([2, 3, 4, 5, 6, 7, 8, 9, 10])('%i pictures are all visible, and none covers another', (count) => {
    // The seed sets the first shape and the step between shapes, so a failing mix comes back in
    // every run. Seed 1 starts at index 7 with a step of 2, which gives the shapes 7, 1, 3 and so
    // on.
    for (let seed = 0; seed < 300; seed++) {
      const sizes = Array.from(
        { length: count },
        (_, index) => shapes[(seed * 7 + index * (1 + (seed % 5))) % shapes.length],
      );
      const { layout, containerStyle } = lay(sizes);
      const what = JSON.stringify(sizes);
      expect(containerStyle.width, what).toBeLessThanOrEqual(480);

      layout.forEach(({ dimensions: a }, index) => {
        expect(Math.min(a.width, a.height), what).toBeGreaterThan(20);
        // Looks only at later items, so each pair is compared once.
        for (const { dimensions: b } of layout.slice(index + 1)) {
          // The comparison is strict, so boxes that merely touch fail too: an item that ends at
          // 239 needs its neighbour to start beyond 239.
          const isApart = a.x + a.width < b.x || b.x + b.width < a.x || a.y + a.height < b.y || b.y + b.height < a.y;
          expect(isApart, what).toBe(true);
        }
      });
    }
  });
});

function describeBoxes({ layout }: ReturnType<typeof lay>) {
  return layout.map(({ dimensions: { x, y, width, height } }) => `${width} ${height} at ${x} ${y}`);
}
