import { expect, test } from 'vitest';
import { chooseFiles, findMessage, makePhoto, openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada] = await signInAll(client, '+12025550101');
const viewer = ada.locator('#MediaViewer');

test('pictures are opened, paged through and deleted, and the chat is still there afterwards', async () => {
  await openChat(ada, 'Ben Harbor');
  await chooseFiles(ada, 'Photo or Video', [makePhoto(400, 300), makePhoto(300, 300), makePhoto(200, 300)]);
  await ada.keyboard.type('Three views');
  await ada.keyboard.press('Enter');
  // Before a picture has been sent, a click takes it back.
  const photos = findMessage(ada, 'Three views').locator('.Photo.interactive');
  const readWidth = () =>
    viewer.locator('.MediaViewerSlide.active .photo img').evaluate((image) => (image as HTMLImageElement).naturalWidth);

  await expect.poll(() => photos.count()).toBe(3);
  await photos.nth(2).click();
  await expect.poll(readWidth).toBe(200);
  await ada.keyboard.press('ArrowLeft');
  await expect.poll(readWidth).toBe(300);

  await viewer.getByRole('button', { name: 'Delete' }).click();
  await ada.getByRole('button', { name: 'Delete just for me' }).click();
  await expect.poll(readWidth).toBe(400);
  await viewer.getByRole('button', { name: 'Next' }).click();
  await expect.poll(readWidth).toBe(200);

  await ada.goBack();
  await viewer.waitFor({ state: 'detached' });
  await expect.poll(() => photos.count()).toBe(2);
});
