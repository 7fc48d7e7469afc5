/*
 * Checks what can be done with messages from their menu and in select mode: copying, forwarding,
 * deleting and the limits of a protected group. Two people have each other's chat open, so an
 * action in one window can be checked in the other. The tests depend on their order, because some
 * start in the chat where the one before ended. Results are read from the clipboard or from the
 * last messages of the chat on screen.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { chooseFiles, chooseInMenu, findInput, findMessage, makePhoto, openChat, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');
// The first test writes and reads at once, so both chats must be open before it starts.
await Promise.all([openChat(ada, 'Ben Harbor'), openChat(ben, 'Ada Winter')]);

const readClipboard = (page: Page) => page.evaluate(() => navigator.clipboard.readText());

/** Returns the texts of the last messages without their times. */
async function readLast(page: Page, count: number) {
  // Reads just the active slide, as the former chat can still be on the page while it slides out.
  const texts = await page.locator('.Transition_slide-active .Message').allInnerTexts();
  // Line breaks become spaces first, because the dot in the second pattern does not match them.
  // "Until nine\n12:34\n" turns into "Until nine 12:34 " and then into "Until nine".
  return texts.slice(-count).map((text) => text.replace(/\s+/g, ' ').replace(/ \d\d:\d\d .*/, ''));
}

/**
 * This only prepares the forwarding in the chosen chat. The caller still has to send it, with a
 * text or with Enter alone.
 */
async function forwardTo(page: Page, name: string) {
  await page.getByRole('dialog').locator('.ListItem', { hasText: name }).click();
  await page.locator('.forward-trigger').waitFor();
}

test('several messages are copied and forwarded with the names of their authors', async () => {
  await write(ben, 'The **north** gate is open', 'Until nine');
  await findMessage(ada, 'Until nine').waitFor();
  // Needed twice, since copying ends the selection. The waits for the count make sure that the
  // second click selects a message and does not come before select mode.
  const selectBoth = async () => {
    await chooseInMenu(ada, 'Until nine', 'Select');
    await ada.getByText('1 message selected').waitFor();
    await findMessage(ada, 'north gate').click();
    await ada.getByText('2 messages selected').waitFor();
  };
  await selectBoth();
  await ada.getByRole('button', { name: 'Copy Selected Messages' }).click();
  await expect
    .poll(() => readClipboard(ada))
    .toBe('> Ben Harbor:\nThe north gate is open\n\n> Ben Harbor:\nUntil nine\n');

  await selectBoth();
  await ada.getByRole('button', { name: 'Forward' }).click();
  await forwardTo(ada, 'Weekend Hikers');
  // The typed text goes out ahead of the forwarded messages, which is why it comes first in the
  // list below.
  await write(ada, 'From the warden');
  await openChat(ben, 'Weekend Hikers');
  await expect
    .poll(() => readLast(ben, 3))
    .toEqual(['Ada Winter From the warden', 'Ben Harbor The north gate is open', 'Ben Harbor Until nine']);
});

test('a message is forwarded without the name of its author', async () => {
  // The message comes from a third person, so a forwarded copy would normally name somebody other
  // than Ada.
  client.messenger.control.sendAs({ phone: '12025550103', to: '12025550101', text: 'I heard it from the mill' });
  await openChat(ada, 'Clara Moss');
  await chooseInMenu(ada, 'from the mill', 'Forward');
  await forwardTo(ada, 'Ben Harbor');
  await ada.locator('.forward-trigger').click();
  await ada.getByRole('menuitem', { name: "Hide Sender's Name" }).click();
  await findInput(ada).press('Enter');
  await openChat(ben, 'Ada Winter');
  // The text must stand alone here. With the name shown, it would have the author in front of it,
  // as in the test before.
  await expect.poll(() => readLast(ben, 1)).toEqual(['I heard it from the mill']);
});

test('copying from an album takes the picture under the pointer', async () => {
  // Ada is still in the chat with Ben, where the last test left her. The second picture has
  // another width than the first, so the copied size shows which one was taken.
  await chooseFiles(ada, 'Photo or Video', [makePhoto(400, 300), makePhoto(200, 300)]);
  await ada.keyboard.press('Enter');
  await ben.locator('.Album .Photo img').nth(1).click({ button: 'right' });
  await ben.getByRole('menuitem', { name: 'Copy Image' }).click();
  await ben.getByText('Copied to clipboard').waitFor();
  // This function is run inside Ben's page, so it can use nothing from the test around it.
  // Decoding the PNG gives the true size of the copied picture.
  const readSize = async () => {
    const [item] = await navigator.clipboard.read();
    const { width, height } = await createImageBitmap(await item.getType('image/png'));
    return [width, height];
  };
  await expect.poll(() => ben.evaluate(readSize)).toEqual([200, 300]);
});

test('messages are deleted for one side or for both', async () => {
  await write(ada, 'For both of us', 'For the bin', 'For nobody');
  // Ben must have received the messages first. Otherwise the later wait for a missing one could
  // succeed before it ever arrived.
  await findMessage(ben, 'For nobody').waitFor();
  await chooseInMenu(ada, 'For the bin', 'Delete');
  await ada.getByRole('button', { name: 'Delete just for me' }).click();
  await findMessage(ada, 'For the bin').waitFor({ state: 'detached' });

  await chooseInMenu(ada, 'For nobody', 'Select');
  await ada.getByText('1 message selected').waitFor();
  // The key takes the place of the menu entry and acts on the selected message.
  await ada.keyboard.press('Delete');
  await ada.getByRole('button', { name: 'Delete for me and Ben' }).click();
  await findMessage(ben, 'For nobody').waitFor({ state: 'detached' });
  await expect.poll(() => readLast(ada, 1)).toEqual(['For both of us']);
  // "For the bin" was deleted just for Ada, so Ben keeps it, while "For nobody" is gone on both
  // sides.
  await expect.poll(() => readLast(ben, 2)).toEqual(['For both of us', 'For the bin']);
});

test('messages of a protected group can be answered, but not copied or forwarded', async () => {
  await openChat(ada, 'Book Circle');
  await findMessage(ada, 'The Long Way Down the River').locator('.message-content').click({ button: 'right' });
  await ada.getByRole('menuitem', { name: 'Reply' }).waitFor();
  const items = ada.locator('.MessageContextMenu').getByRole('menuitem');
  // Comparing the whole list also proves that no entry for copying the text or forwarding is
  // offered.
  await expect.poll(() => items.allInnerTexts()).toEqual(['Reply', 'Copy Message Link', 'Unpin', 'Select', 'Report']);

  // A known text in the clipboard makes a copy noticeable: if the shortcut worked, this text would
  // be replaced.
  await ada.evaluate(() => navigator.clipboard.writeText('as before'));
  await ada.getByRole('menuitem', { name: 'Select' }).click();
  await ada.getByText('1 message selected').waitFor();
  await ada.keyboard.press('ControlOrMeta+C');
  expect(await readClipboard(ada)).toBe('as before');
  const buttons = ada.getByRole('toolbar').getByRole('button');
  await expect
    .poll(() => buttons.evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel)))
    .toEqual(['Exit select mode', 'Report Messages']);
});
