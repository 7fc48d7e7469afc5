/*
 * Checks the sizes of message media, stickers and the media viewer in exact pixels. The expected
 * numbers assume 16 px per rem and, for the viewer, a precise pointer. Where a size depends on the
 * window, the test replaces `viewportTracker.get`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { viewportTracker } from '../../../framework';
import type { AppSticker } from '../../../shared/types';
import {
  fitMediaViewerSize,
  fitMessageMediaSize,
  getMediaViewerFrame,
  getStickerDisplaySize,
  SQUARE_STICKER_ID,
} from './mediaSizes';

// Otherwise the window of one test would remain for the next.
afterEach(() => vi.restoreAllMocks());

// The bubble is 29 rem wide, 464 px, or 480 px for own messages, and media are at most 432 px
// high. The indents take 26 px for a forward and 36 px for a forwarded link preview.
test.each<[string, Parameters<typeof fitMessageMediaSize>[0], [width: number, height: number]]>([
  ['a wide photo takes the width of the bubble', { width: 4000, height: 3000 }, [464, 348]],
  ['a high photo takes the height of the window', { width: 1000, height: 3000, fromOwnMessage: true }, [144, 432]],
  ['a small photo is not enlarged', { width: 90, height: 60 }, [90, 60]],
  ['a forwarded photo is indented', { width: 4000, height: 3000, asForwarded: true }, [438, 329]],
  [
    'a photo in a forwarded link preview is indented more',
    { width: 4000, height: 3000, asForwarded: true, isWebPageMedia: true },
    [428, 321],
  ],
  ['a small GIF is enlarged', { width: 200, height: 160, isGif: true }, [300, 240]],
  ['a high GIF is enlarged as far as it fits', { width: 100, height: 400, isGif: true }, [108, 432]],
  ['a squarish GIF stays lower than other media', { width: 800, height: 800, isGif: true }, [320, 320]],
])('%s', (_what, media, [width, height]) => {
  expect(fitMessageMediaSize(media)).toEqual({ width, height });
});

test('bubbles on a phone follow the window when the phone is turned', () => {
  const getWindow = vi.spyOn(viewportTracker, 'get');
  const media = { width: 4000, height: 3000, isMobile: true };

  // On its side, the phone has 844 - 112 = 732 px for the bubble, so the usual maximum of 464 px
  // applies.
  getWindow.mockReturnValue({ width: 844, height: 390 });
  expect(fitMessageMediaSize(media).width).toBe(464);

  getWindow.mockReturnValue({ width: 390, height: 844 });
  // Upright, 390 - 112 = 278 px are left.
  expect(fitMessageMediaSize(media)).toEqual({ width: 278, height: 209 });
  // Without an avatar the margins are 72 px instead of 112 px, as for own messages below.
  expect(fitMessageMediaSize({ ...media, noAvatars: true }).width).toBe(318);
  expect(fitMessageMediaSize({ ...media, fromOwnMessage: true }).width).toBe(318);
});

// The longer side is 13 rem, 208 px, or 11 rem, 176 px, on mobile.
test.each<[string, Partial<AppSticker>, boolean, [width: number, height: number]]>([
  ['high', { width: 256, height: 512 }, false, [104, 208]],
  ['wide', { width: 512, height: 256 }, false, [208, 104]],
  ['of unknown size', { width: 512 }, true, [176, 176]],
  ['always square', { id: SQUARE_STICKER_ID, width: 256, height: 512 }, false, [208, 208]],
])('a sticker that is %s', (_what, sticker, isMobile, [width, height]) => {
  expect(getStickerDisplaySize(sticker as AppSticker, isMobile)).toEqual({ width, height });
});

test('the media viewer leaves room for its controls and a caption', () => {
  const getWindow = vi.spyOn(viewportTracker, 'get');
  getWindow.mockReturnValue({ width: 1000, height: 800 });
  // 8.25 rem are reserved, 132 px.
  expect(getMediaViewerFrame()).toEqual({ width: 1000, height: 668 });
  // The footer decides over the video: 12.5 rem, 200 px.
  expect(getMediaViewerFrame(true, true)).toEqual({ width: 1000, height: 600 });
  expect(fitMediaViewerSize({ width: 3000, height: 3000 }, true)).toEqual({ width: 600, height: 600 });

  // This height is the border and still counts as low, so a video or a footer reserves 10 rem, 160
  // px.
  getWindow.mockReturnValue({ width: 1000, height: 640 });
  expect(getMediaViewerFrame().height).toBe(508);
  expect(getMediaViewerFrame(false, true).height).toBe(480);
  expect(getMediaViewerFrame(true).height).toBe(480);
});
