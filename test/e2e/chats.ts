import type { Locator, Page } from 'playwright-core';
import { encodeJpeg } from '../../localServer/files/jpeg';
import { drawLandscape } from '../../localServer/seed/drawing/landscapes';

// Everyday tasks with chats, done by what is visible on the page.

export const findChat = (page: Page, name: string) => page.locator('.Chat', { hasText: name });

export const findMessage = (page: Page, text: string) => page.locator('.Message', { hasText: text });

/** While one chat slides out and another one in, there are two inputs. */
export const findInput = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true }).last();

export async function openChat(page: Page, name: string) {
  // The list may still be scrolled to the chat that was opened before.
  const lists = page.locator('.RowList', { has: page.locator('.Chat') });
  await lists.evaluateAll((elements) => {
    for (const list of elements) list.scrollTo(0, 0);
  });
  await findChat(page, name).click();
  await page.locator('#MiddleColumn .title', { hasText: name }).first().waitFor();
}

/** The archived group with every kind of message. */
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
  // While the former list is still visible, a chat could be found there.
  await formerList!.waitForElementState('hidden');
}

export async function write(page: Page, ...texts: string[]) {
  await findInput(page).click();
  for (const text of texts) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
}

/** Waits for three frames, since a change of the page can lead to others in the next frames. */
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

/**
 * Chooses files to send, and waits for the dialog in which the caret is in the caption. Large files have to be given as
 * a path.
 */
export async function chooseFiles(page: Page, item: string, files: string | NewFile[]) {
  await page.getByRole('button', { name: 'Add an attachment' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('menuitem', { name: item }).click();
  await (await chooser).setFiles(files);
  await page.getByRole('button', { name: 'Send', exact: true }).waitFor();
}

/** Finds an item of the open menu. An earlier menu may still be fading out. */
export const findMenuItem = (page: Page, name: string) =>
  page.locator('.Menu .bubble.open').getByRole('menuitem', { name, exact: true });

/** Opens the screens on which a chat is managed. */
export async function editChat(page: Page, name: string) {
  await openChat(page, name);
  await page.getByRole('button', { name: 'More actions' }).click();
  await findMenuItem(page, 'Edit').click();
  // While the menu is open, a click outside would only close it.
  await page.getByRole('menu').waitFor({ state: 'detached' });
}

export async function chooseInMenu(page: Page, message: string, item: string) {
  // Answers to the message contain its text as well.
  await findMessage(page, message).first().locator('.message-content').click({ button: 'right' });
  await findMenuItem(page, item).click();
}

/** Collects where the parts of files begin that the page loads for the browser's players from now on. */
export const followLoadedParts = (page: Page) =>
  page.evaluateHandle<number[]>(`(() => {
    const starts = [];
    navigator.serviceWorker.addEventListener('message', ({ data }) => {
      if (data.type === 'requestPart') starts.push(data.params.start);
    });
    return starts;
  })()`);
