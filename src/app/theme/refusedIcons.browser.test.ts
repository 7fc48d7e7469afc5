/*
 * Simulates a refused icon font with a loadingerror event sent by hand, then polls until the
 * icon's mask contains an SVG shape, because the replacement styles are imported asynchronously.
 */
import '../../styles/index.scss';
import { expect, test } from 'vitest';
import { replaceRefusedIcons } from './refusedIcons';

test('buttons keep their icons if the browser refuses the font', async () => {
  document.body.innerHTML = '<i class="icon icon-search"></i>';
  const readShape = () => getComputedStyle(document.querySelector('.icon')!, '::before').maskImage;
  replaceRefusedIcons();
  const fontfaces = [...document.fonts].filter(({ family }) => family.includes('Icons'));
  // The font is declared and no shape is set yet, so the later change comes from the event.
  expect([fontfaces.length, readShape()]).toEqual([1, 'none']);

  document.fonts.dispatchEvent(new FontFaceSetLoadEvent('loadingerror', { fontfaces }));
  await expect.poll(readShape).toContain('svg');
});
