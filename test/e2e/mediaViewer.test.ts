/*
 * Sends pictures and a video through the chat and opens them in the viewer. The first test tells
 * the pictures apart by their widths and follows the history entries, so that going back closes
 * just the viewer. The second sends a video with a large gap in its middle, jumps past the gap and
 * checks which parts of the file were loaded. Both work in the same window, so each opens its own
 * chat first.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { chooseFiles, findMessage, followLoadedParts, makePhoto, openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada] = await signInAll(client, '+12025550101');
const viewer = ada.locator('#MediaViewer');

test('pictures are opened, browsed and deleted, and going back returns to the chat', async () => {
  await openChat(ada, 'Ben Harbor');
  // The widths 400, 300 and 200 all differ, so the width alone tells which picture the viewer
  // shows.
  await chooseFiles(ada, 'Photo or Video', [makePhoto(400, 300), makePhoto(300, 300), makePhoto(200, 300)]);
  await ada.keyboard.type('Three views');
  await ada.keyboard.press('Enter');
  // Before the photo is sent, a click would cancel its upload.
  const photos = findMessage(ada, 'Three views').locator('.Photo.interactive');
  // Reads the natural width, which does not depend on how large the picture is drawn.
  const readWidth = () =>
    viewer.locator('.MediaViewerSlide.active .photo img').evaluate((image) => (image as HTMLImageElement).naturalWidth);

  await expect.poll(() => photos.count()).toBe(3);
  await photos.nth(2).click();
  await expect.poll(readWidth).toBe(200);
  await ada.keyboard.press('ArrowLeft');
  await expect.poll(readWidth).toBe(300);
  // The app keeps its position in `history.state.index`. The value is taken with the viewer open
  // and before the question about deleting adds its own entry.
  const getHistoryIndex = () => ada.evaluate(() => history.state.index);
  const viewerIndex = await getHistoryIndex();

  await viewer.getByRole('button', { name: 'Delete' }).click();
  await ada.getByRole('button', { name: 'Delete just for me' }).click();
  // With the picture of width 300 gone, the viewer falls back to 400, and the next one must be
  // 200.
  await expect.poll(readWidth).toBe(400);
  await viewer.getByRole('button', { name: 'Next' }).click();
  await expect.poll(readWidth).toBe(200);

  // The browser must have left the history entry of the question first. Otherwise it would merge both steps back.
  await expect.poll(getHistoryIndex).toBe(viewerIndex);
  await ada.goBack();
  await viewer.waitFor({ state: 'detached' });
  await expect.poll(() => photos.count()).toBe(2);
});

test('a long video plays from any position without loading what comes before, and has previews', async () => {
  await openChat(ada, 'Clara Moss');
  await chooseFiles(ada, 'Photo or Video', [await makeLongVideo()]);
  await ada.keyboard.type('The whole tour');
  await ada.keyboard.press('Enter');
  await findMessage(ada, 'The whole tour').getByLabel('Sent').waitFor();
  // Without a reload, the video would play from the file that was sent here.
  await ada.reload();
  // Following starts after the reload and before the chat opens, so that what the video loads
  // first is noticed too.
  const parts = await followLoadedParts(ada);
  await openChat(ada, 'Clara Moss');
  await findMessage(ada, 'The whole tour').locator('.Video').click();

  const seekLine = viewer.getByRole('slider', { name: 'Position' });
  await expect.poll(() => seekLine.getAttribute('aria-valuemax')).toBe('90');
  const { width, height } = (await seekLine.boundingBox())!;
  // 80% of 90 seconds is 72 seconds, or 1:12. The pattern below accepts 1:10 to 1:19, which leaves
  // room for the seconds that pass while playing.
  const position = { x: width * 0.8, y: height / 2 };
  await seekLine.hover({ position });
  await expect.poll(() => seekLine.locator('canvas').getAttribute('width')).toBe('400');
  await seekLine.click({ position });
  await viewer.getByText(/^1:1\d \/ 1:30$/).waitFor();

  // Judges a part by its first byte. The gap is 8,388,608 bytes long, and the limits leave some
  // room for parts that are loaded around its edges.
  const isInGap = (start: number) => start > 4_000_000 && start < 8_000_000;
  expect((await parts.jsonValue()).filter(isInGap)).toEqual([]);
  await ada.keyboard.press('Escape');
  await viewer.waitFor({ state: 'detached' });
});

/** Inserts many empty bytes into the middle of a video. */
async function makeLongVideo() {
  // The changes below are made to this copy in memory, and the file itself stays as it is.
  const video = await readFile(new URL('../../localServer/seed/media/tour.mp4', import.meta.url));
  const gap = Buffer.alloc(8 * 1024 ** 2);
  const entries: number[] = [];
  // These tables contain the positions of the frames and sounds, which move with the inserted bytes.
  for (let table = video.indexOf('stco'); table !== -1; table = video.indexOf('stco', table + 4)) {
    // After the four letters of the name come four bytes of version and flags, then the count at
    // +8 and the positions from +12, four bytes each. The third position of a table is therefore
    // at `table + 20`.
    const count = video.readUInt32BE(table + 8);
    entries.push(...Array.from({ length: count }, (_, index) => table + 12 + index * 4));
  }
  // Positions in the second half of the file move, while those in the first half keep their
  // values.
  const moved = entries.filter((entry) => video.readUInt32BE(entry) > video.length / 2);
  // The gap starts exactly at the first moved position, so it cuts no piece of data in two. This
  // has to be read before the loop raises the values, and at least one position must lie in the
  // second half, since `Math.min` of nothing is `Infinity`.
  const gapStart = Math.min(...moved.map((entry) => video.readUInt32BE(entry)));
  for (const entry of moved) video.writeUInt32BE(video.readUInt32BE(entry) + gap.length, entry);

  // The size of a box stands in the four bytes before its name. It must grow with the gap, or the
  // box would end too early for a player.
  const data = video.indexOf('mdat') - 4;
  video.writeUInt32BE(video.readUInt32BE(data) + gap.length, data);
  const buffer = Buffer.concat([video.subarray(0, gapStart), gap, video.subarray(gapStart)]);
  return { name: 'tour.mp4', mimeType: 'video/mp4', buffer };
}
