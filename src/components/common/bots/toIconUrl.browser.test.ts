/*
 * Decodes the resulting URL as an image in a real browser and reads its centre pixel, so it checks
 * both that the SVG stays valid and that white is replaced, whether it's set by an attribute or by
 * a style.
 */
import { expect, test } from 'vitest';
import { toIconUrl } from './toIconUrl';

test.each(['fill="#fff"', 'style="fill: #fff"'])('a white icon with %s gets the colour of the theme', async (fill) => {
  const icon = new Image();
  icon.src = toIconUrl(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path ${fill} d="M0 0h9v9H0z"/></svg>`,
    true,
  );
  await icon.decode();
  const context = new OffscreenCanvas(9, 9).getContext('2d')!;
  context.drawImage(icon, 0, 0, 9, 9);
  expect(Array.from(context.getImageData(4, 4, 1, 1).data)).toEqual([170, 170, 170, 255]);
});
