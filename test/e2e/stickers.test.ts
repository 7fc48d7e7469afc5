import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findInput, openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();

async function openMenu(page: Page, tab: string) {
  await page.getByRole('button', { name: 'Choose emoji, sticker or GIF' }).click();
  await page.getByRole('button', { name: tab, exact: true }).click();
}

test('a set is found, added and used while a text waits, and reaches the other device', async () => {
  const [page, otherDevice] = await signInAll(client, '+12025550101', '+12025550101');
  const sentMessages = page.locator('.Message.own');
  await openChat(page, 'Clara Moss');
  await findInput(page).click();
  await page.keyboard.type('Half a thought');
  const countBefore = await sentMessages.count();

  await openMenu(page, 'Stickers');
  await page.getByRole('button', { name: 'Search Stickers' }).click();
  await page.getByPlaceholder('Search stickers').fill('hundred');
  const foundSet = page.locator('.StickerSearchSet', { hasText: 'A Hundred Faces' });
  await foundSet.locator('.StickerButton').first().click();
  await page.getByRole('button', { name: 'Add 100 Stickers' }).click();
  await foundSet.getByText('ADDED').waitFor();

  await foundSet.locator('.StickerButton').first().click();
  await page.locator('.StickerSetModal .StickerButton').first().click();
  await expect.poll(() => sentMessages.count()).toBe(countBefore + 1);
  expect(await findInput(page).textContent()).toBe('Half a thought');

  await openChat(otherDevice, 'Clara Moss');
  await openMenu(otherDevice, 'Stickers');
  await otherDevice.getByRole('heading', { name: 'A Hundred Faces' }).waitFor();
});

test('from their menus, stickers and GIFs go silently or later, and are kept', async () => {
  const [page] = await signInAll(client, '+12025550101');
  const openContextMenu = (content: Locator) => content.click({ button: 'right' });
  const choose = (item: string) => page.getByRole('menuitem', { name: item }).click();
  await openChat(page, 'Clara Moss');

  await openMenu(page, 'Stickers');
  await openContextMenu(page.locator('.StickerPicker .StickerButton').first());
  await choose('Send Without Sound');
  await page.locator('.StickerPicker').waitFor({ state: 'hidden' });
  const sentSticker = page.locator('.Message.own .Sticker').last();
  await openContextMenu(sentSticker);
  await choose('Remove from Favorites');
  await openContextMenu(sentSticker);
  await choose('Add to Favorites');

  await openMenu(page, 'GIFs');
  await page.locator('.GifPicker .GifButton').last().click();
  await openContextMenu(page.locator('.Message.own .Video').last());
  await choose('Save GIF');
  await openMenu(page, 'GIFs');
  await openContextMenu(page.locator('.GifPicker .GifButton').first());
  await choose('Schedule Message');
  await page.getByRole('button', { name: /^Send (today|on)/ }).click();
  await page.getByRole('button', { name: 'Open scheduled messages' }).click();
  await page.getByText(/^Scheduled for/).waitFor();
});
