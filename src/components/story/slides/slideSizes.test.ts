/*
 * Pins the slide geometry to exact pixel values for several window shapes, and the left edges of a
 * row of five slides.
 */
import { expect, test } from 'vitest';
import { getSlideLeft, getSlideSizes } from './slideSizes';

test.each([
  ['a window of the reference size', 1200, 800, [406, 720], [136, 240]],
  ['a large window', 1920, 1080, [546, 972], [182, 324]],
  ['a small window', 800, 600, [270, 480], [90, 160]],
  ['a low window', 1200, 500, [238, 424], [80, 142]],
  ['a portrait window', 768, 1024, [410, 728], [136, 242]],
])('slides have the right size in %s', (_name, width, height, active, preview) => {
  const sizes = getSlideSizes({ width, height });
  expect([sizes.active.width, sizes.active.height]).toEqual(active);
  expect([sizes.preview.width, sizes.preview.height]).toEqual(preview);
});

// Left edges aren't mirrored, since a slide extends to the right of its own. The preview at -379
// is 136 wide and ends at -243, as far from the centre as the one that starts at 243.
test('the previews on both sides have the same gaps', () => {
  const sizes = getSlideSizes({ width: 1200, height: 800 });
  const lefts = [-2, -1, 0, 1, 2].map((offset) => getSlideLeft(sizes, offset));
  expect(lefts).toEqual([-555, -379, -203, 243, 419]);
});
