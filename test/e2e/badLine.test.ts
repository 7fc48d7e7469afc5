/*
 * Lets Ada and Ben write while connections break, pages reload and windows close, and checks what
 * reaches the other side and what is still there after a reload. Each test opens its own browsers
 * and closes them at the end or leaves them to the shared client, while the server stays the same.
 * A line is lost in two ways: the server cuts the connections, or a browser is set offline.
 * Reloading offline only works once the service worker has what the page needs, so the tests wait
 * for that first.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { chooseFiles, chooseInMenu, findInput, findMessage, makePhoto, openChat, write } from './chats';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();

test('messages arrive once and in order despite lost connections, reloads and closed windows', async () => {
  const [atAda, atBen] = await Promise.all([client.openBrowser(), client.openBrowser()]);
  const [ada, ben] = await Promise.all([client.openWindow(atAda), client.openWindow(atBen)]);
  await Promise.all([signIn(ada), signIn(ben, '+12025550102')]);
  await openChat(ben, 'Ada Winter');
  // From the second visit on, the service worker can serve the whole page.
  await expect.poll(() => ada.evaluate(() => Boolean(navigator.serviceWorker.controller))).toBe(true);
  await ada.reload();
  await openChat(ada, 'Ben Harbor');

  // Holds all lines in the order in which they were written, whoever wrote them, and is what each
  // window is compared with.
  const written: string[] = [];
  async function say(page: Page, count = 2) {
    const texts = Array.from({ length: count }, (_, index) => `Line ${written.length + index + 1}.`);
    written.push(...texts);
    await write(page, ...texts);
  }
  // Takes only the beginning of each message, so a time after the text doesn't matter, and skips
  // other messages. The lines are joined in the order of the page, so a missing, doubled or
  // swapped line changes the result.
  const readLines = (page: Page) =>
    page
      .locator('.Message .text-content')
      .evaluateAll((elements) =>
        elements.flatMap(({ textContent }) => /^Line \d+\./.exec(textContent) ?? []).join(' '),
      );
  const expectAll = (page: Page) => expect.poll(() => readLines(page)).toBe(written.join(' '));

  await say(ada);
  client.messenger.control.cutConnections();
  await say(ada);
  await expectAll(ben);

  await atAda.setOffline(true);
  await say(ada);
  await ada.reload();
  // Without a connection, the unsent lines can only come from what the browser has stored.
  await expectAll(ada);
  await say(ada);
  await atAda.setOffline(false);
  await expectAll(ben);

  await say(ada);
  // Reloads without waiting for the server, so the lines must survive whether or not they were
  // already sent.
  await ada.reload();
  await expectAll(ada);

  const readHash = () => new URL(ada.url()).hash;
  await expect.poll(readHash).not.toBe('');
  // The hash names the open chat, so the second window begins in the same one.
  const second = await client.openWindow(atAda, readHash());
  await expectAll(second);
  await say(second);
  await findMessage(ada, written.at(-1)!).waitFor();
  await say(ada);
  // This window has the connection for both, and closes without telling the other one.
  await ada.close();
  // The remaining window has to notice the loss and connect by itself before these lines can reach
  // Ben.
  await say(second);
  await expectAll(ben);
  await expectAll(second);

  await second.reload();
  await expectAll(second);
  await Promise.all([atAda, atBen].map((browser) => browser.close()));
});

test('edits, deletions and files survive a reload without a connection', async () => {
  const [atAda, atBen] = await Promise.all([client.openBrowser(), client.openBrowser()]);
  const [ada, ben] = await Promise.all([client.openWindow(atAda), client.openWindow(atBen)]);
  await Promise.all([signIn(ada), signIn(ben, '+12025550102')]);
  await expect.poll(() => ada.evaluate(() => Boolean(navigator.serviceWorker.controller))).toBe(true);
  await ada.reload();
  await openChat(ada, 'Ben Harbor');
  await write(ada, 'This was for Clara', 'See you at noon');
  await ben.locator('.Chat', { hasText: 'See you at noon' }).click();
  await findMessage(ben, 'This was for Clara').waitFor();

  await chooseFiles(ada, 'Photo or Video', [makePhoto(400, 300)]);
  // The photo is chosen with a connection but sent without one, so it has to be kept through the
  // reload below and uploaded afterwards.
  await atAda.setOffline(true);
  await ada.keyboard.type('The harbour');
  await ada.keyboard.press('Enter');
  await findMessage(ada, 'The harbour').waitFor();
  await chooseInMenu(ada, 'See you at noon', 'Edit');
  // The old text has to be in the input before more is typed, or the addition wouldn't follow it.
  await expect.poll(() => findInput(ada).innerText()).toBe('See you at noon');
  await ada.keyboard.press('End');
  await ada.keyboard.type(', or later');
  await ada.keyboard.press('Enter');
  await findMessage(ada, 'See you at noon, or later').waitFor();
  await chooseInMenu(ada, 'This was for Clara', 'Delete');
  await ada.getByRole('button', { name: 'Delete for Me and Ben' }).click();
  await findMessage(ada, 'This was for Clara').waitFor({ state: 'detached' });
  await ada.reload();
  await findMessage(ada, 'See you at noon, or later').waitFor();
  // Checked after the edited message has appeared, because `count` doesn't wait and an empty page
  // would pass too.
  expect(await findMessage(ada, 'This was for Clara').count()).toBe(0);
  await atAda.setOffline(false);
  await findMessage(ben, 'See you at noon, or later').waitFor();
  await findMessage(ben, 'The harbour').locator('img.full-media.open').waitFor();
  await findMessage(ben, 'This was for Clara').waitFor({ state: 'detached' });
  await Promise.all([atAda, atBen].map((browser) => browser.close()));
});

test('files can be sent offline after a first visit, and missing images load later', async () => {
  const atAda = await client.openBrowser();
  const ada = await client.openWindow(atAda);
  await signIn(ada);
  await openChat(ada, 'Ben Harbor');
  await write(ada, '🍋');
  const lemon = ada.locator('.MessageList img[alt="🍋"]');
  // Gives false until the image is loaded, and then its real width.
  const readWidth = () => lemon.evaluate((image: HTMLImageElement) => image.complete && image.naturalWidth);
  await expect.poll(readWidth).toBe(160);

  const findMissingFiles = () =>
    ada.evaluate(async () => {
      const names: string[] = await (await fetch('files.json')).json();
      // `ignoreVary` finds a stored file even if it was requested with other headers.
      const files = await Promise.all(names.map((name) => caches.match(name, { ignoreVary: true })));
      return names.filter((_name, index) => !files[index]);
    });
  // The files that detect languages only load for people who translate messages.
  await expect.poll(findMissingFiles).toEqual([expect.stringMatching(/\.ftz$/)]);
  // Deletes the image from the cache, as if the page had never shown it.
  await lemon.evaluate(async ({ src }: HTMLImageElement) => {
    // Goes through all caches, since the image may be in any of them. Where it is missing,
    // `delete` does nothing.
    for (const name of await caches.keys()) await (await caches.open(name)).delete(src);
  });
  await atAda.setOffline(true);
  await ada.reload();
  // The emoji of the system, which replaces the missing image.
  await expect.poll(() => lemon.getAttribute('src')).toMatch(/^data:/);
  await chooseFiles(ada, 'Photo or Video', [makePhoto(400, 300)]);
  await ada.keyboard.type('The lemon tree');
  await ada.keyboard.press('Enter');
  await findMessage(ada, 'The lemon tree').waitFor();

  await atAda.setOffline(false);
  // The real image has to replace the emoji of the system without another reload.
  await expect.poll(readWidth).toBe(160);
  const sign = findMessage(ada, 'The lemon tree').getByRole('img', { name: /^(Sent|Read)$/ });
  await sign.first().waitFor();
});
