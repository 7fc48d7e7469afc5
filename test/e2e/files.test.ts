/*
 * Sends files between two signed-in people and checks what the receiver gets. Both pages open
 * their common chat once, before the tests, and stay there, so each test finds its own messages by
 * caption or file name. The messenger's control cuts connections and holds answers, which puts an
 * interruption at a chosen moment of a transfer.
 */
import { randomBytes } from 'node:crypto';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { chooseFiles, findMessage, makePhoto, openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const folder = mkdtempSync(join(tmpdir(), 'parlevox-files-'));
const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');
await Promise.all([openChat(ada, 'Ben Harbor'), openChat(ben, 'Ada Winter')]);
afterAll(() => rmSync(folder, { recursive: true }));

test('an album is sent when the network is back, without a removed picture and with spoilers covered', async () => {
  // The widths 400, 200 and 300 tell the pictures apart: the second is cancelled and the third
  // gets the spoiler, so 400 and 300 arrive with one cover.
  await chooseFiles(ada, 'Photo or Video', [makePhoto(400, 300), makePhoto(200, 300), makePhoto(300, 300)]);
  await ada.getByRole('button', { name: 'Spoiler' }).nth(2).click();
  await ada.context().setOffline(true);
  // Going offline prevents new connections, and this ends those that are open already.
  client.messenger.control.cutConnections();
  await ada.keyboard.type('Three views');
  await ada.keyboard.press('Enter');
  const pictures = findMessage(ada, 'Three views').locator('.Photo');
  await pictures.nth(1).getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => pictures.count()).toBe(2);

  await ada.context().setOffline(false);
  const received = findMessage(ben, 'Three views').locator('.Photo');
  // An image has a natural width of 0 until it has loaded, so polling this waits for the pictures
  // as well.
  const readWidths = () =>
    received.locator('img').evaluateAll((images) => images.map((image) => (image as HTMLImageElement).naturalWidth));
  await expect.poll(readWidths).toEqual([400, 300]);
  await expect.poll(() => received.locator('.media-spoiler').count()).toBe(1);
});

test('an upload continues after a lost connection, and the file is saved unchanged', async () => {
  // Random bytes reveal parts that are lost or swapped. 12,000,000 / 1,048,576 is about 11.44,
  // shown as 11.4 MB.
  const contents = randomBytes(12_000_000);
  const path = join(folder, 'map.bin');
  writeFileSync(path, contents);
  const { control } = client.messenger;
  const part = { request: 'upload.SaveBigFilePart' };
  // Has to be set before the file is sent. The upload then can't finish before the connections are
  // cut.
  control.holdNext(part);
  await chooseFiles(ada, 'File', path);
  await ada.keyboard.press('Enter');
  await findMessage(ada, 'map.bin').getByText(' / 11.4 MB').waitFor();
  expect(control.cutConnections()).toBeGreaterThan(0);
  control.releaseAnswers(part);

  const icon = findMessage(ben, 'map.bin').getByRole('button', { name: 'map.bin' });
  await icon.waitFor();
  // Listens before the click, so that a quick download isn't missed.
  const download = ben.waitForEvent('download');
  await icon.click();
  expect((await download).suggestedFilename()).toBe('map.bin');
  expect(readFileSync(await (await download).path()).equals(contents)).toBe(true);
});

test('the files of a dropped folder are sent together, sorted by name', async () => {
  const trip = join(folder, 'trip');
  mkdirSync(join(trip, 'notes'), { recursive: true });
  // Written in another order than expected. Numbers count as numbers, so "day 2" precedes "day
  // 10", and list.txt comes before what lies in notes.
  for (const name of ['notes/day 10.txt', 'notes/day 2.txt', 'list.txt']) writeFileSync(join(trip, name), name);
  const devTools = await ada.context().newCDPSession(ada);
  // Passes a path on disk, as a file manager would, which a drag event made inside the page can't
  // do.
  const drag = (type: 'dragEnter' | 'dragOver' | 'drop') =>
    devTools.send('Input.dispatchDragEvent', {
      type,
      x: 800,
      y: 300,
      data: { items: [], files: [trip], dragOperationsMask: 1 },
    });
  await drag('dragEnter');
  await drag('dragOver');
  await ada.getByText('Drop files here to send them').waitFor();
  await drag('drop');
  await ada.getByText('Send 3 Files').waitFor();
  await ada.keyboard.press('Enter');
  const received = ben.locator('.is-in-document-group .file-title');
  await expect.poll(() => received.allTextContents()).toEqual(['list.txt', 'day 2.txt', 'day 10.txt']);
});
