import type { Page } from 'playwright-core';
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
