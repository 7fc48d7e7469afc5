/*
 * Lets Ada and Ben write to each other in two browser contexts and checks on one page what was
 * done on the other. The tests share both pages and one conversation, so they depend on their
 * order: Ada's chat with Ben is opened here, Ben's chat with Ada in the first test, and later
 * tests find them open. Each test uses texts of its own, by which its messages are found among the
 * earlier ones.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { chooseFiles, chooseInMenu, findChat, findInput, findMessage, makePhoto, openChat, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');
await openChat(ada, 'Ben Harbor');

const readStatus = (page: Page, text: string) =>
  findMessage(page, text).locator('.MessageOutgoingStatus [role=img]').last().getAttribute('aria-label');

test('typing is shown, and a formatted message arrives and is marked as read', async () => {
  await findInput(ada).click();
  await ada.keyboard.type('Tea at **five** then 😀');
  const row = findChat(ben, 'Ada Winter');
  // Has to be seen before Enter is pressed, since sending ends the typing.
  await row.getByText('typing').waitFor();
  await ada.keyboard.press('Enter');
  await row.getByText('Tea at five then').waitFor();
  // The badge and the status 'Sent' can only be checked while Ben hasn't opened the chat. Opening
  // it below marks the message as read and removes the badge.
  await expect.poll(() => row.locator('.ChatBadge').innerText()).toBe('1');
  await expect.poll(() => readStatus(ada, 'Tea at five')).toBe('Sent');

  await openChat(ben, 'Ada Winter');
  const message = findMessage(ben, 'Tea at five');
  await expect.poll(() => message.locator('b, strong').innerText()).toBe('five');
  await expect.poll(() => message.locator('img.emoji').getAttribute('alt')).toBe('😀');
  await expect.poll(() => readStatus(ada, 'Tea at five')).toBe('Read');
  await expect.poll(() => row.locator('.ChatBadge').count()).toBe(0);
});

test('a message has the direction of its language, with the time after its end', async () => {
  await write(ada, 'مرحبا كيف حالك');
  const time = findMessage(ada, 'مرحبا').locator('.MessageMeta');
  // In a text from right to left, the time stands to the left of the last word, so the gap between
  // them is its right margin.
  await expect.poll(() => time.evaluate((element) => getComputedStyle(element).marginRight)).toBe('8px');
});

test('a reply shows the message that it answers, and the up arrow edits it', async () => {
  await write(ada, 'Where shall we meet?');
  await chooseInMenu(ben, 'Where shall we meet?', 'Reply');
  await ben.keyboard.type('At the haven');
  await ben.keyboard.press('Enter');
  // 'At the ha' begins both 'At the haven' and 'At the harbour', so this finds the answer before
  // and after the edit.
  const answer = findMessage(ada, 'At the ha');
  await answer.locator('.EmbeddedMessage', { hasText: 'Where shall we meet?' }).waitFor();

  await ben.keyboard.press('ArrowUp');
  // The old text has to be in the input before keys are pressed. Three Backspaces then shorten
  // 'haven' to 'ha', and 'rbour' makes it 'harbour'.
  await expect.poll(() => findInput(ben).innerText()).toBe('At the haven');
  for (let i = 0; i < 3; i++) await ben.keyboard.press('Backspace');
  await ben.keyboard.type('rbour');
  await ben.keyboard.press('Enter');
  await answer.getByText('At the harbour').waitFor();
  await answer.getByText('edited').waitFor();
  await expect.poll(() => findInput(ben).innerText()).toBe('');
});

test('an unfinished message stays in its chat, also after other chats and a reload', async () => {
  await findInput(ada).click();
  await ada.keyboard.type('Perhaps we');
  await openChat(ada, 'Clara Moss');
  await findChat(ada, 'Ben Harbor').getByText('Draft: Perhaps we').waitFor();
  // The draft belongs to Ben's chat, so Clara's input must be empty.
  await expect.poll(() => findInput(ada).innerText()).toBe('');

  await ada.reload();
  await openChat(ada, 'Ben Harbor');
  // Typing must wait until the draft is back. The words below begin with a space and continue it
  // to 'Perhaps we could swim'.
  await expect.poll(() => findInput(ada).innerText()).toBe('Perhaps we');
  await findInput(ada).click();
  await ada.keyboard.type(' could swim');
  await ada.keyboard.press('Enter');
  await findMessage(ben, 'Perhaps we could swim').waitFor();
  await findChat(ada, 'Ben Harbor').getByText('Perhaps we could swim').waitFor();
});

test('a photo arrives with its caption', async () => {
  await chooseFiles(ben, 'Photo or Video', [makePhoto(320, 240)]);
  // No click is needed, because `chooseFiles` returns when the caret is in the caption.
  await ben.keyboard.type('Seen from the pier');
  await ben.keyboard.press('Enter');

  const picture = findMessage(ada, 'Seen from the pier').locator('img.full-media');
  // The natural width is 0 until the image has loaded, and 320 is the width of the photo that was
  // sent.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(320);
});
