/*
 * Mounts StickerIcon in a real page and checks which pictures stand in for the animation. Each
 * test fills the framework's media memory by hash, so the test decides what counts as loaded. When
 * both images exist, the tiny thumbnail comes first and the preview second.
 */
import '../../../styles/index.scss';
import { expect, test, vi } from 'vitest';
import { makeColorAnimation } from '../../../../test/animations';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel, { configureFramework } from '../../../framework';
import type { AppSticker } from '../../../shared/types';
import StickerIcon from './StickerIcon';

const makePicture = (color: string) =>
  `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" fill="${color}"/>`;
const PREVIEW = makePicture('blue');
const sticker = { id: '1', thumbnail: { dataUri: makePicture('red'), width: 9, height: 9 } } as AppSticker;
const fetchMedia = vi.fn(async () => undefined);

function show(media: Record<string, string>, props: Partial<Parameters<typeof StickerIcon>[0]> = {}) {
  configureFramework({ getMediaFromMemory: (hash) => media[hash], fetchMedia });
  const page = renderInPage(<StickerIcon sticker={sticker} size={20} {...props} />);
  return { getImages: () => Array.from(page.querySelectorAll('img')) };
}

test('a sticker that is not allowed to load shows its thumbnail', async () => {
  const { getImages } = show({}, { noLoad: true });
  await pageUpdated();
  expect(getImages().map(({ src }) => src)).toEqual([sticker.thumbnail!.dataUri]);
  expect(fetchMedia).not.toHaveBeenCalled();
});

test('the preview of an animation only fades in for the first time', async () => {
  const vxsUrl = URL.createObjectURL(new Blob([JSON.stringify(makeColorAnimation(9))]));
  // Without `sticker1` in memory the animation can't start, so both images stay and the preview
  // can be watched fading in.
  const first = show({ 'sticker1?size=m': PREVIEW });
  expect(first.getImages()[1].classList).toContain('not-shown');
  await vi.waitFor(() => expect(first.getImages()[1].classList).toContain('open'));

  // The second icon has to be mounted after the first preview is open, because the load event of
  // that preview is what marks the URL as already shown.
  const second = show({ 'sticker1?size=m': PREVIEW, sticker1: vxsUrl });
  expect(second.getImages()[1].classList).toContain('open');
  await vi.waitFor(() => expect(second.getImages()).toEqual([]));
});
