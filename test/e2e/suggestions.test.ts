/*
 * Tries the suggestions above the message input: mentions, emoji, the results of inline bots, and
 * bot commands. All tests use one page and run in order. The first opens the chat that the next
 * ones write in, and each has to leave the input empty, because the following one types without
 * clearing it. Only the last test moves on to another chat, that of the bot.
 */
import type { Page } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { findInput, findMessage, openChat } from './chats';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
let page: Page;

beforeAll(async () => {
  page = await client.openWindow(await client.openBrowser());
  await signIn(page);
});

/**
 * Reads the page only when it is called, because beforeAll assigns it after this line has run.
 */
const offers = (name: string) => page.getByRole('listbox', { name });

test('people are mentioned and emoji found by their names, all by keyboard', async () => {
  await openChat(page, 'Weekend Hikers');
  await findInput(page).click();
  await page.keyboard.type('Ask @cla');
  await offers('Mentions').getByText('Clara Moss').waitFor();
  // The caret stays in the input, so the input has to name the person whom the next key inserts.
  const selectedId = await page.getByRole('option', { name: 'Clara Moss', selected: true }).getAttribute('id');
  await expect.poll(() => findInput(page).getAttribute('aria-activedescendant')).toBe(selectedId);
  // The log is what announces the number of suggestions to people who can't see the list.
  await page.getByRole('log').getByText('1 suggestion. Enter inserts the selected one.').waitFor();
  // Tab inserts the mention together with a space, which is why the text typed next starts without
  // one.
  await page.keyboard.press('Tab');
  // The closing colon completes the name, so the emoji is inserted without choosing from a list.
  await page.keyboard.type('to come :fire:');
  await findInput(page).getByAltText('🔥').waitFor();
  await page.keyboard.type(' :cat');
  await offers('Emoji').getByTitle(':cat:').waitFor();
  await expect.poll(() => findInput(page).getAttribute('aria-activedescendant')).toBe(null);
  // No suggestion is selected yet, so Enter sends the text.
  await page.keyboard.press('Enter');
  // The mention is sent as the username, although the list showed the full name.
  await findMessage(page, 'Ask @clara_moss to come').waitFor();
  await expect.poll(() => findInput(page).textContent()).toBe('');
});

test('a result of an inline bot is sent', async () => {
  await findInput(page).click();
  // The text is inserted at once. Typed letter by letter, half of the word would already find the book.
  await page.keyboard.insertText('@shelfbot river');
  await offers('Results').getByText('Rivers That Run North').waitFor();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await findMessage(page, 'Rivers That Run North').getByText('@shelfbot').waitFor();
  await expect.poll(() => findInput(page).textContent()).toBe('');
});

test("a GIF is sent by keyboard from a bot's results, but not by Enter in the text", async () => {
  const sentGifs = page.locator('.Message.own .Video');
  // The chat is shared by the tests, so only the difference to this number counts.
  const countBefore = await sentGifs.count();
  await findInput(page).click();
  await page.keyboard.insertText('@gif ');
  const gifs = page.getByRole('group', { name: 'Results' }).locator('.GifButton');
  await gifs.first().waitFor();
  // The caret is still in the text, so this Enter must send nothing. Tab then moves into the
  // results, the arrow goes on to another GIF, and only the second Enter sends.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Tab');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await expect.poll(() => findInput(page).textContent()).toBe('');
  await expect.poll(() => sentGifs.count()).toBe(countBefore + 1);
});

test('a bot gets a command, and then a key of its keyboard', async () => {
  await findInput(page).click();
  await page.keyboard.type('@deskbot');
  await page.keyboard.press('Enter');
  // The name is sent as a message only to get a link that opens the bot's chat.
  await findMessage(page, '@deskbot').locator('a', { hasText: '@deskbot' }).click();
  await page.getByRole('button', { name: 'Start', exact: true }).click();
  await findMessage(page, 'Welcome!').waitFor();

  await findInput(page).click();
  await page.keyboard.type('/on');
  await offers('Commands').getByText('/once').waitFor();
  // Enter sends the selected command, /once, and not the incomplete text. The bot's question
  // proves it.
  await page.keyboard.press('Enter');
  await findMessage(page, 'Which room').waitFor();

  await page.getByRole('button', { name: 'Open bot command keyboard' }).last().click();
  const key = page.getByRole('menu').getByRole('button', { name: 'Boathouse' });
  await key.click();
  await findMessage(page, 'Boathouse is yours.').waitFor();
  // The keyboard has to disappear after one of its keys was used.
  await key.waitFor({ state: 'hidden' });
});
