/*
 * Lets two signed-in people act on each other's messages and checks on one page what the other has
 * done. Which chat each of them has open matters: a mark appears in Ada's chat list while she is
 * in another chat, and goes when she opens the chat in question. The tests share both pages, so
 * each opens its chats first and writes its own message to work with.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { chooseFiles, chooseInMenu, findChat, findMessage, makePhoto, openChat, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');

const findReactions = (page: Page, text: string) => findMessage(page, text).locator('.message-reaction');

/**
 * A right click opens the menu of the message. The result is only the bar of reactions in it, and
 * a caller that needs another item of the menu can ignore it.
 */
async function openMenu(page: Page, text: string) {
  await findMessage(page, text).locator('.message-content').click({ button: 'right' });
  return page.getByRole('toolbar', { name: 'Reactions' });
}

test('two people react to messages, change their reactions, and see this at once', async () => {
  await Promise.all([openChat(ada, 'Ben Harbor'), openChat(ben, 'Ada Winter')]);
  await write(ben, 'The ferry is early');
  await (await openMenu(ada, 'ferry is early')).getByRole('button', { name: 'Fire' }).click();
  await findReactions(ben, 'ferry is early').getByAltText('Fire').waitFor();

  // Ada can choose one reaction. The second replaces the first, and the third press removes it.
  const bar = await openMenu(ada, 'ferry is early');
  await bar.getByRole('button', { name: 'Show more' }).click();
  await ada.locator('.ReactionPicker').getByRole('button', { name: '🎉' }).first().click();
  await findReactions(ben, 'ferry is early').getByAltText('Party Popper').waitFor();
  await expect.poll(() => findReactions(ben, 'ferry is early').count()).toBe(1);
  // This presses the reaction below the message, not the one in the menu. It would fail if Ada
  // still had two reactions there.
  await findReactions(ada, 'ferry is early').click();
  await findReactions(ben, 'ferry is early').waitFor({ state: 'detached' });
});

test('a missed reaction is marked in the chat list until its chat is opened', async () => {
  await openChat(ada, 'Weekend Hikers');
  await write(ada, 'Who carries the tent?');
  // Ada has to leave the chat before Ben reacts, otherwise she would see the reaction at once and
  // nothing would be missed.
  await openChat(ada, 'Ben Harbor');
  await openChat(ben, 'Weekend Hikers');
  await (await openMenu(ben, 'carries the tent')).getByRole('button', { name: 'Thumbs Up' }).click();
  await findChat(ada, 'Weekend Hikers').locator('.icon-heart').waitFor();

  await openChat(ada, 'Weekend Hikers');
  await findReactions(ada, 'carries the tent').waitFor();
  await findChat(ada, 'Weekend Hikers').locator('.icon-heart').waitFor({ state: 'detached' });

  await openMenu(ada, 'carries the tent');
  await ada.getByRole('menuitem', { name: /reacted|reaction/ }).click();
  await ada.getByRole('dialog', { name: 'Reactions' }).getByText('Ben Harbor').waitFor();
  // The dialog is closed because the next test goes on with the same page.
  await ada.keyboard.press('Escape');
});

test('mentions by several photos and by a pin count until they are seen', async () => {
  await openChat(ada, 'Weekend Hikers');
  await write(ada, 'What does the view look like?');
  await openChat(ada, 'Ben Harbor');
  await openChat(ben, 'Weekend Hikers');
  await chooseInMenu(ben, 'the view look like', 'Reply');
  // Both photos are sent as a reply to Ada's message, which is what makes them count as mentions
  // of her.
  await chooseFiles(ben, 'Photo or Video', [makePhoto(320, 320), makePhoto(320, 240)]);
  await ben.keyboard.press('Enter');
  await chooseInMenu(ben, 'the view look like', 'Pin');
  // Without the exact match, the name would also fit any button whose name merely contains it.
  await ben.getByRole('dialog').getByRole('button', { name: 'Pin', exact: true }).click();
  const mark = findChat(ada, 'Weekend Hikers').locator('.icon-mention');
  await mark.waitFor();

  await openChat(ada, 'Weekend Hikers');
  // The mark goes only when no mention is left, so a single photo or the pin that was not counted
  // as seen would keep it there.
  await mark.waitFor({ state: 'detached' });
});
