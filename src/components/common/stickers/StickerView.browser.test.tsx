/*
 * Checks which media files StickerView requests for different kinds of stickers and when it plays
 * them. A map serves as the media memory: requests write to it, so later lookups find a `data:`
 * URL, and both the map and the recorded calls are emptied after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeSticker } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import Vexel, { configureFramework } from '../../../framework';
import type { AppSticker } from '../../../shared/types';
import StickerView from './StickerView';

const PREVIEW = 'sticker1?size=m';

const memory = new Map<string, string>();
const fetchMedia = vi.fn(async (mediaHash: string) => memory.set(mediaHash, `data:,${mediaHash}`));

beforeEach(() => configureFramework({ getMediaFromMemory: (hash) => memory.get(hash), fetchMedia }));
afterEach(() => {
  memory.clear();
  fetchMedia.mockClear();
});

type Props = Partial<Parameters<typeof StickerView>[0]>;

async function show(kind: Partial<AppSticker>, props: Props = {}) {
  const sticker = makeSticker(kind);
  const container = { current: document.body };
  const page = renderInPage(<StickerView containerRef={container} sticker={sticker} {...props} />);
  await pageUpdated();
  return page;
}

// `isSmall` swaps the full file for the preview only for pictures, so a small video still loads
// `sticker1`. With `noPlay`, the preview is requested as well as the animation. The observer in
// the last row never reports, so even `shouldPreloadPreview` requests nothing.
test.each<[string, Partial<AppSticker>, Props, string[]]>([
  ['a picture', {}, {}, ['sticker1']],
  ['a small picture', {}, { isSmall: true }, [PREVIEW]],
  ['a video', { isVideo: true }, { isSmall: true }, ['sticker1']],
  ['an animation that will not play', { isLottie: true }, { noPlay: true }, [PREVIEW, 'sticker1']],
  ['a distant sticker', {}, { shouldPreloadPreview: true, observeIntersectionForLoading: () => () => {} }, []],
])('%s only loads the files that it shows', async (_, kind, props, hashes) => {
  await show(kind, props);
  expect(fetchMedia.mock.calls.map(([hash]) => hash)).toEqual(hashes);
});

test('a loaded sticker far from the view does not play', async () => {
  // The file is already in memory, so only the distance can keep it from playing.
  memory.set('sticker1', 'data:,');
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue();
  await show({ isVideo: true }, { shouldLoop: true, observeIntersectionForLoading: () => () => {} });
  expect(play).not.toHaveBeenCalled();

  await show({ isVideo: true }, { shouldLoop: true });
  expect(play).toHaveBeenCalledOnce();
  play.mockRestore();
});

test('a video sticker that the browser can not play is replaced by its preview', async () => {
  const page = await show({ isVideo: true }, { shouldLoop: true });
  const video = page.querySelector('video')!;
  // A duration of 0 makes the loaded video count as broken, after which the view falls back to the
  // preview as a static image.
  Object.defineProperty(video, 'duration', { value: 0 });
  video.dispatchEvent(new Event('loadeddata'));

  await vi.waitFor(() =>
    expect(page.querySelector('.StickerView__media')?.getAttribute('src')).toBe(`data:,${PREVIEW}`),
  );
  expect(page.querySelector('video')).toBeNull();
});
