import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { findMessage, openChat, write } from './chats';
import { type Client, signIn, startSharedClient } from './client';

let client: Client;
beforeAll(async () => {
  client = await startSharedClient(inject('clientFolder'));
}, 60_000);
afterAll(() => client.stop());

test('whatever happens to the line, the page and its windows, all that was written arrives once and in order', async () => {
  const [atAda, atBen] = await Promise.all([client.openBrowser(), client.openBrowser()]);
  const [ada, ben] = await Promise.all([client.openWindow(atAda), client.openWindow(atBen)]);
  await Promise.all([signIn(ada), signIn(ben, '+12025550102')]);
  await openChat(ben, 'Ada Winter');
  // The service worker has the whole page from the second visit on.
  await expect.poll(() => ada.evaluate(() => Boolean(navigator.serviceWorker.controller))).toBe(true);
  await ada.reload();
  await openChat(ada, 'Ben Harbor');

  const written: string[] = [];
  async function say(page: Page, count = 2) {
    const texts = Array.from({ length: count }, (_, index) => `Line ${written.length + index + 1}.`);
    written.push(...texts);
    await write(page, ...texts);
  }
  const readLines = (page: Page) =>
    page
      .locator('.Message .text-content')
      .evaluateAll((elements) =>
        elements.flatMap(({ textContent }) => /^Line \d+\./.exec(textContent) ?? []).join(' '),
      );
  const expectAll = (page: Page) => expect.poll(() => readLines(page), { timeout: 20_000 }).toBe(written.join(' '));

  await say(ada);
  client.messenger.control.cutConnections();
  await say(ada);
  await expectAll(ben);

  await atAda.setOffline(true);
  await say(ada);
  await ada.reload();
  await expectAll(ada);
  await say(ada);
  await atAda.setOffline(false);
  await expectAll(ben);

  await say(ada);
  await ada.reload();
  await expectAll(ada);

  const readHash = () => new URL(ada.url()).hash;
  await expect.poll(readHash).not.toBe('');
  const second = await client.openWindow(atAda, readHash());
  await expectAll(second);
  await say(second);
  await findMessage(ada, written.at(-1)!).waitFor();
  await say(ada);
  // It has the connection of both windows, and goes without a word.
  await ada.close();
  await say(second);
  await expectAll(ben);
  await expectAll(second);

  await second.reload();
  await expectAll(second);
}, 120_000);
