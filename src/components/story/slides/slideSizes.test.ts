import { expect, test } from 'vitest';
import { getSlideLeft, getSlideSizes } from './slideSizes';

test.each([
  ['the reference window', 1200, 800, [406, 720], [136, 240]],
  ['a large one', 1920, 1080, [546, 972], [182, 324]],
  ['a small one', 800, 600, [270, 480], [90, 160]],
  ['a low one', 1200, 500, [238, 424], [80, 142]],
  ['an upright one', 768, 1024, [410, 728], [136, 242]],
])('slides are as large as %s allows', (_name, width, height, active, preview) => {
  const sizes = getSlideSizes({ width, height });
  expect([sizes.active.width, sizes.active.height]).toEqual(active);
  expect([sizes.preview.width, sizes.preview.height]).toEqual(preview);
});

test('neighbours stand in a row on both sides, with the same gaps', () => {
  const sizes = getSlideSizes({ width: 1200, height: 800 });
  const lefts = [-2, -1, 0, 1, 2].map((offset) => getSlideLeft(sizes, offset));
  expect(lefts).toEqual([-555, -379, -203, 243, 419]);
});
