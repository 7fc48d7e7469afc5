/*
 * Plays a voice message, a video in a chat and a video in a story, and waits until each has really
 * advanced. The service worker must control the page first, because it is what allows playing
 * before a file is complete. The three checks follow one another in a single window.
 */
import { expect, test } from 'vitest';
import { openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [page] = await signInAll(client, '+12025550101');

test('voice messages, videos and stories play while they load', async () => {
  // Before the service worker controls the page, files are loaded as a whole.
  await expect.poll(() => page.evaluate(() => Boolean(navigator.serviceWorker.controller))).toBe(true);
  // A time of 0 counts as false, and so does a video that does not exist yet, so this waits until
  // playing has moved past the start.
  const waitForPictures = (selector: string) =>
    page.waitForFunction((place) => document.querySelector<HTMLVideoElement>(place)?.currentTime, selector);

  await openChat(page, 'Winter Sketchbook');
  // The waveform tells voice messages from other audio.
  const voice = page.locator('.Audio', { has: page.locator('.waveform') }).last();
  await voice.getByRole('button', { name: 'Play audio' }).click();
  await voice.getByText('0:01').waitFor();
  await page.locator('.Message .Video').scrollIntoViewIfNeeded();
  await waitForPictures('.Message .Video video');

  await page.getByRole('button', { name: 'Open Stories' }).first().click();
  await page.locator('.RibbonPeer', { hasText: 'Nora' }).click();
  await page.locator('#StoryViewer .Story .fill').first().waitFor();
  // Goes on to the next story, which contains the video.
  await page.keyboard.press('ArrowRight');
  await waitForPictures('#StoryViewer video');
});
