/*
 * Covers the menu for stickers and GIFs: finding and adding a set, sending from it, and the
 * context menus of its items and of sent messages. Both tests write to the same chat of the same
 * account, so each first writes a text of its own and then looks only at the latest own message.
 * The first one also follows a second device of the account.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findInput, findMessage, openChat, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();

/** Finds a sticker or GIF in the user's latest message. Older messages may contain some as well. */
const findNewest = (page: Page, kind: string) => page.locator('.Message.own').last().locator(kind);

/**
 * The exact name matters, because "Stickers" would otherwise also match a button such as "Search
 * Stickers".
 */
async function openMenu(page: Page, tab: string) {
  await page.getByRole('button', { name: 'Choose emoji, sticker or GIF' }).click();
  await page.getByRole('button', { name: tab, exact: true }).click();
}

test('a sticker set is found, added and used without losing the draft, and appears on the other device', async () => {
  // The same number twice gives two devices of one account.
  const [page, otherDevice] = await signInAll(client, '+12025550101', '+12025550101');
  await openChat(page, 'Clara Moss');
  await write(page, 'Look at this');
  // Typed but not sent. This is the draft that has to survive everything up to the last check on
  // this page.
  await page.keyboard.type('Half a thought');

  await openMenu(page, 'Stickers');
  await page.getByRole('button', { name: 'Search Stickers' }).click();
  await page.getByPlaceholder('Search stickers').fill('hundred');
  const foundSet = page.locator('.StickerSearchSet', { hasText: 'A Hundred Faces' });
  await foundSet.locator('.StickerButton').first().click();
  await page.getByRole('button', { name: 'Add 100 Stickers' }).click();
  await foundSet.getByText('ADDED').waitFor();

  // Now that the set is added, the click opens its window again, and the sticker is sent from
  // there.
  await foundSet.locator('.StickerButton').first().click();
  await page.locator('.StickerSetModal .StickerButton').first().click();
  await findNewest(page, '.Sticker').waitFor();
  // The sticker is the last own message, so the text has to be the one before it. A sticker that
  // was sent twice would push it further up.
  expect((await page.locator('.Message.own').allTextContents()).at(-2)).toContain('Look at this');
  await expect.poll(() => findInput(page).textContent()).toBe('Half a thought');

  await openChat(otherDevice, 'Clara Moss');
  await openMenu(otherDevice, 'Stickers');
  // This device is never reloaded after the set was added.
  await otherDevice.getByRole('heading', { name: 'A Hundred Faces' }).waitFor();
  // Closes both pages, whose many animated stickers would slow down the next test.
  await Promise.all([page, otherDevice].map((device) => device.context().close()));
});

test('stickers and GIFs are sent silently or scheduled from their menus, and saved', async () => {
  const [page] = await signInAll(client, '+12025550101');
  const openContextMenu = (content: Locator) => content.click({ button: 'right' });
  const choose = (item: string) => page.getByRole('menuitem', { name: item }).click();
  await openChat(page, 'Clara Moss');
  await write(page, 'And at these');
  await findMessage(page, 'And at these').waitFor();

  await openMenu(page, 'Stickers');
  // The favourites appear at the top only when they have loaded.
  await page.getByRole('heading', { name: 'Favorites' }).waitFor();
  await openContextMenu(page.locator('.StickerPicker .StickerButton').first());
  await choose('Send Without Sound');
  await page.locator('.StickerPicker').waitFor({ state: 'hidden' });
  // The locator is evaluated anew at each use. Until the sticker arrives, the latest own message
  // is the text, which contains none, so the next click waits.
  const sentSticker = findNewest(page, '.Sticker');
  await openContextMenu(sentSticker);
  // The sticker came from the favourites, so the menu offers to remove it first. Adding it again
  // leaves the favourites with the same sticker.
  await choose('Remove from Favorites');
  await openContextMenu(sentSticker);
  await choose('Add to Favorites');

  await openMenu(page, 'GIFs');
  await page.locator('.GifPicker .GifButton').last().click();
  await openContextMenu(findNewest(page, '.Video'));
  await choose('Save GIF');
  await openMenu(page, 'GIFs');
  await openContextMenu(page.locator('.GifPicker .GifButton').first());
  await choose('Schedule Message');
  // The label depends on whether the proposed time is still today or already on another date.
  await page.getByRole('button', { name: /^Send (today|on)/ }).click();
  await page.getByRole('button', { name: 'Open scheduled messages' }).click();
  await page.getByText(/^Scheduled for/).waitFor();
});
