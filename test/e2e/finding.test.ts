/*
 * Looks for things in three ways: by searching messages, by choosing people for a new group, and
 * by following links. Ada does the searching and clicking, while Ben, or the messenger's control
 * in his name, supplies messages and confirms what others see. The tests share both pages, so each
 * one leaves Ada where the next can begin, with searches and dialogs closed.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChat, findMessage, makePhoto, openChat, openShowAndTell, waitForFrames, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');

const findOpenTitle = (page: Page, title: string) => page.locator('.MiddleHeader .title', { hasText: title }).last();

/**
 * Tells whether a message of Ada's open chat lies completely inside the visible part of the list.
 * In a list from 100 to 700, a message from 650 to 720 doesn't count, because 720 is below the
 * edge.
 */
function isInView(text: string) {
  return findMessage(ada, text).evaluate((message) => {
    const view = message.closest('.MessageList')!.getBoundingClientRect();
    const { top, bottom } = message.getBoundingClientRect();
    return top >= view.top && bottom <= view.bottom;
  });
}

test('a search finds a message, and then others in the same chat', async () => {
  const tellAda = (text: string) =>
    client.messenger.control.sendAs({ phone: '+12025550102', to: '+12025550101', text });
  const { keyboard } = ada;
  const results = ada.locator('.LeftSearch-results');

  await tellAda('Our quince tree blooms at seven');
  // Sixty more lines push the two messages about the quince apart, so that having one in view
  // shows that the list has really scrolled to it.
  await tellAda(`Back then\n${'and on\n'.repeat(60)}`);
  await tellAda('The old quince was better');
  await ada.locator('.Chat').getByText('The old quince').waitFor();

  // Finds a person by their last name, and then only messages of that chat, all by keyboard.
  await keyboard.press('Control+Shift+F');
  // Matches the last name in Ben Harbor and the beginning of Harbour News, so both must be listed.
  await keyboard.type('harb');
  await results.locator('.search-result', { hasText: 'Ben Harbor' }).waitFor();
  await results.locator('.search-result', { hasText: 'Harbour News' }).waitFor();
  await keyboard.press('Tab');
  // Doesn't rely on a fixed number of stops before the chosen person. If the focus never gets
  // there, the timeout of the test ends the loop.
  while (!(await ada.evaluate(() => document.activeElement?.matches('.PickerSelectedItem[aria-label="Ben"]')))) {
    await keyboard.press('Tab');
  }
  await keyboard.press('Enter');
  await keyboard.type('quince');
  // Before the results arrive, the list shows all messages of the chat.
  await expect.poll(() => results.locator('.FoundMessage').count()).toBe(2);
  // The first step reaches the newer result, the second the older one, which is far up in the
  // chat.
  await keyboard.press('ArrowDown');
  await keyboard.press('ArrowDown');
  await keyboard.press('Enter');
  await findMessage(ada, 'Our quince tree').locator('.message-content').waitFor();
  await expect.poll(() => isInView('Our quince tree')).toBe(true);

  // Searches the same words inside the chat. They are typed before the search has opened.
  await ada.getByRole('button', { name: 'Search this chat' }).click();
  await keyboard.type('quince');
  await ada.getByText('2 messages found').waitFor();
  // One step is enough here, since the newer of the two messages is wanted and the view is still
  // at the older one.
  await keyboard.press('ArrowDown');
  await keyboard.press('Enter');
  await expect.poll(() => isInView('The old quince')).toBe(true);

  // A new search can be typed while the old one is still closing.
  await ada.getByRole('button', { name: 'Return to chat list' }).click();
  // Gives the closing time to begin, so that the shortcut falls into the middle of it.
  await waitForFrames(ada);
  await keyboard.press('Control+Shift+F');
  await keyboard.type('zzzz');
  await results.getByText('No Results').waitFor();
  await keyboard.press('Escape');
  await keyboard.press('Control+Shift+F');
  await keyboard.type('tree blooms');
  await results.locator('.FoundMessage', { hasText: 'Our quince tree' }).waitFor();
  // Compares the whole value, so leftovers of the earlier search, as in "zzzztree blooms", would
  // fail.
  await expect.poll(() => ada.locator('#parlevox-search-input').inputValue()).toBe('tree blooms');
  await keyboard.press('Escape');
  await results.waitFor({ state: 'detached' });
});

async function begin(page: Page, item: string) {
  await page.locator('#LeftColumn-main').hover();
  await page.getByRole('button', { name: 'New Message' }).click();
  await page.getByRole('menuitem', { name: item }).click();
}

test("a new group survives a refusal, and offers a link for people who can't be added", async () => {
  await begin(ada, 'New Group');
  const people = ada.locator('#NewChat .picker-list-item');
  for (const name of ['Ben Harbor', 'Gus Pereira']) await people.filter({ hasText: name }).click();
  // The rows stay where they are, so that a quick second tap meets the right person.
  expect(await people.nth(1).textContent()).not.toContain('Gus Pereira');
  await ada.getByRole('button', { name: 'Continue To Group Info' }).click();
  const title = ada.getByLabel('Group name');
  await expect.poll(() => title.inputValue()).toBe('Ada, Ben and Gus');
  // The two leading spaces are there on purpose: after going back and forth, the name is expected
  // without them.
  await title.fill('  Supper club');

  // The name of the group remains when somebody goes back to add another member.
  await ada.keyboard.press('Escape');
  await people.filter({ hasText: 'Hana Sato' }).click();
  await ada.getByRole('button', { name: 'Continue To Group Info' }).click();
  await expect.poll(() => title.inputValue()).toBe('Supper club');
  // Waits for the chooser before the click that opens it, or the event could pass unnoticed.
  const chooser = ada.waitForEvent('filechooser');
  await ada.getByRole('button', { name: 'Add photo' }).click();
  await (await chooser).setFiles([makePhoto(320, 320)]);
  await ada.locator('.CropModal').getByRole('button', { name: 'Crop image' }).click();

  // Refuses a single request, so the first attempt fails and the same button succeeds the second
  // time.
  client.messenger.control.failNext({ request: 'messages.CreateChat', text: 'USER_RESTRICTED' });
  await ada.getByRole('button', { name: 'Create Group' }).click();
  await ada.getByText('Your account is limited').waitFor();
  await ada.getByRole('button', { name: 'OK' }).click();
  // Ben, Gus and Hana are still chosen after the refusal. Ada herself isn't counted.
  await ada.getByText('3 members').waitFor();
  await ada.getByRole('button', { name: 'Create Group' }).click();

  await findOpenTitle(ada, 'Supper club').waitFor();
  await ada.getByRole('dialog', { name: 'Invite by Link' }).getByRole('button', { name: 'Send Invite Link' }).click();
  // Gus can't be added, so the link must reach him as a message in his own chat with Ada.
  await findChat(ada, 'Gus Pereira').getByText('https://vx.example/+').waitFor();

  await openChat(ben, 'Supper club');
  await write(ben, 'What shall we cook?');
  await findMessage(ada, 'What shall we cook?').waitFor();
  // The picture was chosen before the refused attempt, so seeing it at Ben's side shows that it
  // was kept for the next one.
  await findChat(ben, 'Supper club').locator('.Avatar img').waitFor();
});

/**
 * Only describes the dialog. A locator searches when it is used, which lets the table below name
 * dialogs that don't exist yet.
 */
const dialog = (text: string) => ada.getByRole('dialog').filter({ hasText: text });

// Each row pairs a selector for a link with what must appear after the click. In the selectors, $=
// compares the end of the address and *= any part of it.
test.each([
  ['a[href="https://vx.example/harbour_news"]', findOpenTitle(ada, 'Harbour News')],
  ['a[href*="?comment="]', ada.locator('.MiddleHeader', { hasText: /Comment/ })],
  ['a[href*="/c/"]', findOpenTitle(ada, 'Quiet Corner')],
  ['a[href$="/clara_moss"]', findOpenTitle(ada, 'Clara Moss')],
  ['a[href$="/+12025550104"]', findOpenTitle(ada, 'Dev Okafor')],
  ['a[href$="/nobody_at_all"]', ada.getByText('User does not exist')],
  ['a[href$="/+NightSwimOver"]', dialog('The invite link has expired')],
  ['a[href$="/+NightSwimOpen"]', dialog('Night Swimmers').getByRole('button', { name: 'Join Group' })],
  ['a[href*="/addlist/"]', dialog('By the Water')],
  ['a[href*="/share"]', dialog('Saved Messages')],
  ['a[href*="/addstickers/"]', dialog('A Hundred Faces')],
  // The list of the forum's topics covers the chat list.
  ['a[href*="/garden_project/"]', ada.locator('.MiddleHeader', { hasText: 'Seeds and Plants' })],
])('the link %s opens what it names', async (link, target) => {
  // The previous link may have led to another chat, so each row returns to the one with the links.
  await openShowAndTell(ada);
  await ada.locator('.Message').locator(link).first().click();
  await target.waitFor();
  // Runs after the target has appeared, because count() doesn't wait. A dialog left open would
  // cover the links of the next row, and without a dialog, Escape could close something else.
  if (await ada.getByRole('dialog').count()) await ada.keyboard.press('Escape');
});
