import type { Locator, Page } from 'playwright-core';
import { encodeJpeg } from '../../localServer/files/jpeg';
import { drawLandscape } from '../../localServer/seed/drawing/landscapes';

// What people do with chats, by what they see on the page.

export const findChat = (page: Page, name: string) => page.locator('.Chat', { hasText: name });

export const findMessage = (page: Page, text: string) => page.locator('.Message', { hasText: text });

/** While one chat slides out and another in, there are two of them. */
export const findInput = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true }).last();

export async function openChat(page: Page, name: string) {
  // The last chat that was opened may have scrolled the list away from this one.
  const lists = page.locator('.RowList', { has: page.locator('.Chat') });
  await lists.evaluateAll((elements) => {
    for (const list of elements) list.scrollTo(0, 0);
  });
  await findChat(page, name).click();
  await page.locator('#MiddleColumn .title', { hasText: name }).first().waitFor();
}

/** The chat with one of everything rests in the archive. */
export async function openShowAndTell(page: Page) {
  await page.locator('.ArchiveRow').click();
  const archive = page.locator('.ArchivedChats');
  await archive.locator('.Chat', { hasText: 'Show and Tell' }).click();
  await page.locator('#MiddleColumn .title', { hasText: 'Show and Tell' }).first().waitFor();
  await archive.getByRole('button', { name: 'Go back' }).click();
  await archive.waitFor({ state: 'detached' });
}

export async function openFolder(page: Page, tab: Locator) {
  if ((await tab.getAttribute('aria-selected')) === 'true') return;
  const formerList = await page.locator('.ChatFolders > .Transition > .Transition_slide-active').elementHandle();
  await tab.click();
  // Until then a row that both lists have would be looked for in the old one.
  await formerList!.waitForElementState('hidden');
}

export async function write(page: Page, ...texts: string[]) {
  await findInput(page).click();
  for (const text of texts) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
}

/** What a frame shows may have effects in the next ones, before any hand could act. */
export const waitForFrames = (page: Page) =>
  page.evaluate(
    'new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(() => requestAnimationFrame(done))))',
  );

type NewFile = { name: string; mimeType: string; buffer: Buffer };

export const makePhoto = (width: number, height: number): NewFile => ({
  name: `${width}.jpg`,
  mimeType: 'image/jpeg',
  buffer: Buffer.from(encodeJpeg(drawLandscape(1, width, height))),
});

/** The files wait with the caret in their caption. A path names one that is too large to be handed over. */
export async function chooseFiles(page: Page, item: string, files: string | NewFile[]) {
  await page.getByRole('button', { name: 'Add an attachment' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('menuitem', { name: item }).click();
  await (await chooser).setFiles(files);
  await page.getByRole('button', { name: 'Send', exact: true }).waitFor();
}

/** The menu before it may still be fading out. */
export const findMenuItem = (page: Page, name: string) =>
  page.locator('.Menu .bubble.open').getByRole('menuitem', { name, exact: true });

/** Leads to the screens on which a chat is managed. */
export async function editChat(page: Page, name: string) {
  await openChat(page, name);
  await page.getByRole('button', { name: 'More actions' }).click();
  await findMenuItem(page, 'Edit').click();
  // Until then a press beside the menu would only close it.
  await page.getByRole('menu').waitFor({ state: 'detached' });
}

export async function chooseInMenu(page: Page, message: string, item: string) {
  await findMessage(page, message).locator('.message-content').click({ button: 'right' });
  await findMenuItem(page, item).click();
}

/** Where the parts of files begin that the page loads for the browser's players from now on. */
export const followLoadedParts = (page: Page) =>
  page.evaluateHandle<number[]>(`(() => {
    const starts = [];
    navigator.serviceWorker.addEventListener('message', ({ data }) => {
      if (data.type === 'requestPart') starts.push(data.params.start);
    });
    return starts;
  })()`);
