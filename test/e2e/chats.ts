import type { Page } from 'playwright-core';

// What people do with chats, by what they see on the page.

export const findChat = (page: Page, name: string) => page.locator('.Chat', { hasText: name });

export const findMessage = (page: Page, text: string) => page.locator('.Message', { hasText: text });

/** While one chat slides out and another in, there are two of them. */
export const findInput = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true }).last();

export async function openChat(page: Page, name: string) {
  await findChat(page, name).click();
  await page.locator('#MiddleColumn .title', { hasText: name }).first().waitFor();
}

export async function write(page: Page, ...texts: string[]) {
  await findInput(page).click();
  for (const text of texts) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
}
