/*
 * Plays voice messages and a long recording on one page and follows them in the player, which
 * stays while the chats change. The second test opens no chat itself: it needs the one in which
 * the first test ends.
 */
import { expect, test } from 'vitest';
import { followLoadedParts, openChat, openShowAndTell } from './chats';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const page = await client.openWindow(await client.openBrowser());
await signIn(page, '+12025550102');

const player = page.locator('.AudioPlayer');
const findVoice = (sender: string) =>
  page.getByRole('article', { name: sender }).filter({ has: page.locator('.waveform') });

test('voice messages play one after the other while another chat is open, and are marked as played', async () => {
  await openShowAndTell(page);
  await findVoice('Clara Moss').getByRole('button', { name: 'Play audio' }).click();
  await player.getByText('Clara Moss').waitFor();

  await openChat(page, 'Weekend Hikers');
  // Nothing was pressed since the first message, so the name of the next sender shows that the
  // player went on by itself.
  await player.getByText('June Abbott').waitFor();
  await player.getByRole('button', { name: 'Next track' }).click();
  await player.getByText('Dev Okafor').waitFor();
  // Paused here, the message has to offer to play again when its chat is reopened.
  await player.getByRole('button', { name: 'Pause audio' }).click();

  await openShowAndTell(page);
  await findVoice('Dev Okafor').getByRole('button', { name: 'Play audio' }).waitFor();
  const countUnheard = () => page.locator('.voice-duration.unread').count();
  // The three messages played above no longer count, which leaves one.
  await expect.poll(countUnheard).toBe(1);
});

test('a long recording plays from its middle without loading what comes before', async () => {
  const parts = await followLoadedParts(page);
  const recording = page.locator('.Audio', { hasText: 'A Night at the Harbour' });
  await recording.getByRole('button', { name: 'Play audio' }).click();
  // A click lands in the centre of the slider, so it jumps to half of the recording. The pattern
  // below accepts 12:30 to 12:39, as the recording plays on meanwhile.
  await recording.getByRole('slider').click();
  await recording.getByText(/^12:3\d$/).waitFor();

  const middle = 11_000_000;
  // Before the click, the browser reads ahead from the start of the file, as far as it likes.
  const isNearStart = (start: number) => start < 5_000_000;
  // No part may start between 5,000,000 and 11,000,000 bytes: one at 8,000,000 would mean that the
  // browser loaded its way to the middle.
  expect((await parts.jsonValue()).filter((start) => start < middle && !isNearStart(start))).toEqual([]);
  await player.getByRole('button', { name: 'Close player' }).click();
  await player.waitFor({ state: 'detached' });
});
