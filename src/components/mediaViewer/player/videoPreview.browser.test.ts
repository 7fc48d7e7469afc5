/*
 * Checks that previews appear for both kinds of url, using a real video and the real workers,
 * while the API is replaced by a mock.
 */
import { expect, test, vi } from 'vitest';
import tourUrl from '../../../../localServer/seed/media/tour.mp4?url';
import { callApi } from '../../../app/callApi';
import type { MediaPartParams } from '../../../shared/media/mediaParts';
import { VideoPreview } from './videoPreview';

vi.mock('../../../app/callApi');

const video = await fetch(tourUrl).then((response) => response.arrayBuffer());

test.each([
  ['streamed', 'tour'],
  ['loaded as a whole', URL.createObjectURL(new Blob([video]))],
])('a video that is %s shows a small preview of a second as soon as that is ready', async (_, url) => {
  vi.mocked(callApi).mockImplementation((async (_name: string, { url: asked, start, end }: MediaPartParams) => {
    // The end is inclusive, so a request for bytes 0 to 99 needs slice(0, 100).
    return asked === 'tour' && { arrayBuffer: video.slice(start, end + 1) };
  }) as never);

  const canvas = document.createElement('canvas');
  const preview = new VideoPreview(url, canvas);
  preview.render(88);
  await vi.waitFor(() => expect(canvas.width).toBe(400), { timeout: 60_000 });
  expect(canvas.height).toBe(225);
  // Each preview is used until the second of the next one.
  expect(preview.render(100)).toBe(true);
  // The search for a frame goes no lower than second 0, so this waits for the very first one.
  await vi.waitFor(() => expect(preview.render(0)).toBe(true));
  preview.destroy();
  // Destroying empties the frames, so even a second drawn before has none.
  expect(preview.render(88)).toBe(false);
});
