/*
 * Runs calls between two signed-in people in a real browser and checks them by what the media
 * does: energy in connection statistics, frames counted by video elements and states of microphone
 * tracks. Each test signs in two pages of its own on the shared client and prepares both before a
 * call starts, because the readers of energy and microphones need the lists that are kept on the
 * window. Media starts and stops some time after a click, so these values are polled. Closing the
 * browser contexts at the end leaves the shared client running for other tests.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type Watched, watchCalls } from '../caller';
import { findChat, openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const ADA = '+12025550101';
const BEN = '+12025550102';

const client = await startSharedClient();

/** Gives the page a microphone that always hums, and watches its calls. */
async function prepareCalls(page: Page) {
  await page.evaluate(() => {
    const { mediaDevices } = navigator;
    // The method needs its `MediaDevices` as `this`, and the reference has to be taken before the
    // replacement below, which would otherwise call itself without end.
    const getUserMedia = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (constraints) => {
      // Only requests without audio reach the browser's own method. A request with audio gets the
      // hum alone, even if it asks for video as well.
      if (!constraints?.audio) return getUserMedia(constraints);
      const audioContext = new AudioContext();
      const oscillator = audioContext.createOscillator();
      const destination = audioContext.createMediaStreamDestination();
      oscillator.connect(destination);
      oscillator.start();
      return destination.stream;
    };
  });
  await page.evaluate(watchCalls);
}

const readHeardEnergy = (page: Page) =>
  page.evaluate(async () => {
    let energy = 0;
    for (const connection of (window as Watched).connections) {
      // Reports without this field count as 0. Without the fallback, the first such report would
      // turn the whole sum into NaN.
      for (const report of (await connection.getStats()).values()) energy += report.totalAudioEnergy ?? 0;
    }
    return energy;
  });

const countOpenMicrophones = (page: Page) =>
  page.evaluate(
    () =>
      (window as Watched).devices.filter(({ kind, readyState }) => kind === 'audio' && readyState === 'live').length,
  );

const countSeenFrames = (page: Page, selector: string) =>
  page.locator(selector).evaluate((video: HTMLVideoElement) => video.getVideoPlaybackQuality().totalVideoFrames);

const readKeyEmojis = (page: Page) =>
  page.locator('.KeyEmojis').evaluate((button) => Array.from(button.querySelectorAll('img'), ({ alt }) => alt));

test('a call has sound and video, leaves the chats usable, and releases the microphones', async () => {
  const [ada, ben] = await signInAll(client, ADA, BEN);
  await Promise.all([prepareCalls(ada), prepareCalls(ben)]);

  await openChat(ada, 'Ben Harbor');
  await ada.getByRole('button', { name: 'Call', exact: true }).click();
  await ben.getByRole('button', { name: 'Accept' }).click();
  const [keys, otherKeys] = await Promise.all([ada, ben].map(readKeyEmojis));
  // The length is checked as well, since two empty lists would also be equal.
  expect(keys).toHaveLength(4);
  expect(otherKeys).toEqual(keys);
  await expect.poll(() => readHeardEnergy(ada)).toBeGreaterThan(0);
  await expect.poll(() => readHeardEnergy(ben)).toBeGreaterThan(0);

  await ada.getByRole('button', { name: 'Start Video' }).click();
  // More than five frames show that the video moves on, which a single still picture would not.
  await expect.poll(() => countSeenFrames(ben, '.peer-video')).toBeGreaterThan(5);

  // Closing the dialog doesn't hang up. The call goes on while Ada uses her chats, until she
  // returns to it through the header with Ben's name.
  await ada.getByRole('dialog').getByRole('button', { name: 'Close', exact: true }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });
  await openChat(ada, 'Clara Moss');
  // The way back to the call remains visible when a story fills the window.
  await findChat(ada, 'Clara Moss').locator('.Avatar:has(.story-circle)').click();
  await ada.locator('#StoryViewer').waitFor();
  await ada.locator('.ActiveCallHeader', { hasText: 'Ben' }).click();
  await ada.getByRole('button', { name: 'End Call' }).click();

  for (const page of [ada, ben]) {
    await page.locator('.PhoneCall').waitFor({ state: 'detached' });
    // Only Ada ends the call, but both sides have to release their microphones.
    await expect.poll(() => countOpenMicrophones(page)).toBe(0);
  }
  await Promise.all([ada, ben].map((page) => page.context().close()));
});

test('a voice chat has sound, shows people who join later, and can move to another window', async () => {
  const [ada, ben] = await signInAll(client, ADA, BEN);
  await Promise.all([prepareCalls(ada), prepareCalls(ben)]);

  await openChat(ada, 'Weekend Hikers');
  await ada.locator('.GroupCallTopPane .join').click();
  await ada.locator('.Participant', { hasText: 'Clara Moss' }).getByText('speaking').waitFor();

  await openChat(ben, 'Weekend Hikers');
  await ben.locator('.GroupCallTopPane .join').click();
  const buttons = ben.locator('.GroupCallScreen .buttons');
  const voice = ada.locator('.Participant', { hasText: 'Ben Harbor' }).getByText('speaking');
  // Expects Ben to be muted and without video, because it looks for the buttons that turn both on.
  // The second run shows that both work again after they were turned off.
  const speakAndShow = async () => {
    await buttons.getByRole('button', { name: 'Unmute' }).click();
    await voice.waitFor();
    await buttons.getByRole('button', { name: 'Video', exact: true }).click();
    await expect.poll(() => countSeenFrames(ada, '.VideoTile video')).toBeGreaterThan(5);
  };
  await speakAndShow();
  // Names match as parts of longer ones regardless of case, so without `exact` this could also
  // find 'Unmute', just as 'Video' could find 'Stop Video'.
  await buttons.getByRole('button', { name: 'Mute', exact: true }).click();
  await voice.waitFor({ state: 'detached' });
  await buttons.getByRole('button', { name: 'Stop Video' }).click();
  await ada.locator('.VideoTile').waitFor({ state: 'detached' });
  await speakAndShow();

  // The new window shares the storage of Ada's context, so it needs no sign-in. It doesn't go
  // through `prepareCalls`, so the readers above can't be used on it.
  const second = await client.openWindow(ada.context());
  await openChat(second, 'Weekend Hikers');
  await second.locator('.GroupCallTopPane .join').click();
  await second.locator('.Participant', { hasText: 'Clara Moss' }).getByText('speaking').waitFor();
  // Nobody clicks in the first window: joining from the second one is what removes the voice chat
  // here and releases its microphone.
  await ada.locator('.GroupCall').waitFor({ state: 'detached' });
  await expect.poll(() => countOpenMicrophones(ada)).toBe(0);

  await second.getByRole('button', { name: 'Leave' }).click();
  await ben.locator('.Participant', { hasText: 'Ada Winter' }).waitFor({ state: 'detached' });
  await Promise.all([ada, ben].map((page) => page.context().close()));
});
