import { expect, test } from 'vitest';
import { findChat, findInput, findMenuItem, findMessage, waitForFrames } from './chats';
import { signInAll } from './client';
import { findScreen } from './settings';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [page] = await signInAll(client, '+12025550101');
const { keyboard } = page;

const tellAda = (text: string) => client.messenger.control.sendAs({ phone: '12025550102', to: '12025550101', text });
/** Returns the focused element's name as a screen reader would say it. */
const readFocused = () =>
  page.evaluate(() => {
    const { activeElement } = document;
    return activeElement === document.body ? '' : (activeElement?.ariaLabel ?? activeElement?.textContent ?? '');
  });

async function press(...keys: string[]) {
  for (const key of keys) await keyboard.press(key);
}

/** Presses a key until an element with this name has the focus. */
async function pressUntil(key: string, name: RegExp) {
  for (let i = 0; i < 100; i++) {
    if (name.test(await readFocused())) return;
    await press(key);
  }
  throw new Error(`${key} does not lead to ${name}, but to ${await readFocused()}`);
}

async function chooseInMenu(name: string) {
  await press('Enter');
  await findMenuItem(page, name).waitFor();
  await pressUntil('ArrowDown', new RegExp(`^${name}$`));
  await press('Enter');
}

test('everyday tasks can be done by keyboard', async () => {
  // Finds a chat.
  await findChat(page, 'Ben Harbor').waitFor();
  for (const key of ['Tab', 'Shift+Tab']) {
    await pressUntil(key, /^Search$/);
    await keyboard.type('ben harb');
    await page.locator('.search-result').getByText('Ben Harbor').waitFor();
    await press('ArrowDown', 'Enter');
    // The second time, the chat is open already.
    await expect.poll(readFocused).toBe('Message');
  }

  // Reads older messages while the caret stays in the message input.
  for (let i = 1; i <= 12; i++) await tellAda(`Step ${i}\n${'and on\n'.repeat(8)}`);
  await tellAda('See https://example.org/garden');
  await findMessage(page, 'See https').waitFor();
  const isInView = (text: string) =>
    findMessage(page, text).evaluate((message) => {
      const view = message.closest('.MessageList')!.getBoundingClientRect();
      const { bottom } = message.getBoundingClientRect();
      return bottom > view.top && bottom <= view.bottom;
    });
  // More messages have arrived than fit into the view, and the list shows the first of them.
  while (!(await isInView('See https'))) await press('PageDown');
  while (!(await isInView('Step 3\n'))) await press('PageUp');
  while (!(await isInView('See https'))) await press('PageDown');

  // Tab stops only once at the list of messages. From there, it leads to the links of a message.
  await press('Shift+Tab');
  expect(await readFocused()).toMatch(/^Ben Harbor: See https:\/\/example.org\/garden, \d+:\d\d/);
  await press('Tab');
  expect(await readFocused()).toBe('https://example.org/garden');
  const opened = page.waitForEvent('popup');
  await press('Enter');
  await (await opened).close();
  await pressUntil('Tab', /^Message$/);

  // Copies a message. The focus goes along when the user turns the pages.
  await press('Shift+Tab', 'PageUp', 'PageUp');
  const [step] = (await readFocused()).match(/Step \d+/)!;
  expect(await isInView(`${step}\n`)).toBe(true);
  await press('End');
  await pressUntil('ArrowUp', /Step 11/);
  await chooseInMenu('Copy Text');
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toContain('Step 11');

  // Answers a message.
  await pressUntil('ArrowUp', /Step 9/);
  await chooseInMenu('Reply');
  await page.locator('.ComposerBar').getByText('Step 9').waitFor();
  await keyboard.type('The ninth');
  await press('Enter');
  await findMessage(page, 'The ninth').locator('.EmbeddedMessage', { hasText: 'Step 9' }).waitFor();

  // Deletes three messages. After the answer, the keyboard begins at the newest one again.
  await press('Shift+Tab');
  expect(await readFocused()).toMatch(/The ninth/);
  await press('Shift+Tab');
  await chooseInMenu('Select Messages');
  await expect.poll(readFocused).toMatch(/The ninth/);
  for (const name of [/Step 8/, /Step 7/, /Step 6/]) {
    await pressUntil('ArrowUp', name);
    await press('Space');
  }
  await page.getByText('3 messages selected').waitFor();
  await press('Delete');
  await page.getByRole('dialog').waitFor();
  await pressUntil('Tab', /^Delete just for me$/i);
  await press('Enter');
  for (const text of ['Step 8', 'Step 7', 'Step 6']) await findMessage(page, text).waitFor({ state: 'detached' });

  // Forwards a message.
  await findInput(page).focus();
  await press('Shift+Tab', 'End');
  await pressUntil('ArrowUp', /Step 5/);
  await chooseInMenu('Forward');
  await page.getByRole('dialog').waitFor();
  await waitForFrames(page);
  await keyboard.type('clara');
  await press('Enter');
  await page.locator('.forward-trigger').waitFor();
  await press('Enter');
  await page.locator('#MiddleColumn .title', { hasText: 'Clara Moss' }).first().waitFor();
  // The chat from which the message was forwarded may still be sliding out.
  await findMessage(page, 'Step 5').last().waitFor();
});

test('going back returns the focus to where it was', async () => {
  // A panel that opens beside the chat gets the focus.
  await pressUntil('Shift+Tab', /^User Info$/);
  await press('Enter');
  await page.locator('.right-content:focus').waitFor();
  await press('Tab');
  expect(await readFocused()).toBe('Close');
  await press('Escape');
  await page.locator('.door-button:focus').waitFor();

  await pressUntil('Shift+Tab', /^Open menu$/);
  await chooseInMenu('Settings');
  await findScreen(page).getByText('General Settings').waitFor();
  await pressUntil('Tab', /^General Settings$/);
  await press('Enter');
  await findScreen(page).getByRole('heading', { name: 'General', exact: true }).waitFor();
  await pressUntil('Tab', /^Message text size$/);
  await press('Escape');
  await expect.poll(readFocused).toBe('General Settings');
  await press('Escape');
  await expect.poll(readFocused).toBe('Open menu');

  // Begins a new group.
  await pressUntil('Tab', /^New Message$/);
  await chooseInMenu('New Group');
  await page.locator('#NewChat').getByText('Clara Moss').waitFor();
});

test('in a narrow window, Tab passes what the search of a chat covers, and Escape ends the search', async () => {
  await page.setViewportSize({ width: 375, height: 700 });
  await findInput(page).focus();
  await pressUntil('Shift+Tab', /^More actions$/);
  await chooseInMenu('Search');
  await page.locator('#MobileSearch.active input:focus').waitFor();
  await keyboard.type('Step 5');
  await page.getByText('1 of 1').waitFor();
  await pressUntil('Shift+Tab', /Step 5/);
  await pressUntil('Tab', /^Go back$/);
  await press('Escape');
  await findInput(page).waitFor();
});
