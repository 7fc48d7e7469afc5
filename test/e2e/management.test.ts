/*
 * Runs the management screens of groups from the side of an admin, while other signed-in people
 * see the effects in their own windows. Small helpers find the active screen by its heading and a
 * row in it by its text, and the tests chain them from screen to screen. The messenger's control
 * makes chosen requests fail once, so that a refused change and its repetition are both covered.
 * The windows are shared by the tests of the file and keep their state between them.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { editChat, findChat, findInput, findMessage, openChat, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben, dev] = await signInAll(client, '+12025550101', '+12025550102', '+12025550104');
const { control } = client.messenger;

/** Finds a screen when it has stopped sliding. */
const findScreen = (page: Page, title: string) =>
  page.locator('#Management > .Transition_slide-active', {
    has: page.getByRole('heading', { name: title, exact: true }),
  });
/**
 * The text may be just a part of the row, so a name also finds a row that shows further details.
 */
const findRow = (page: Page, screen: string, name: string) =>
  findScreen(page, screen).locator('.ListItem', { hasText: name });

async function manage(page: Page, chat: string, screen: string) {
  await editChat(page, chat);
  await findRow(page, 'Edit', screen).click();
}

/**
 * Space flips a permission, so a second call on the same screen brings back the former state.
 */
async function toggleMessages(screen: ReturnType<typeof findScreen>) {
  // The list takes no keys while it is being saved.
  const list = screen.locator('.PermissionList:not([inert])');
  for (const name of ['sendMedia', 'sendPlain']) await list.locator(`input[name="${name}"]`).press('Space');
  await screen.getByRole('button', { name: 'Save' }).click();
}

/**
 * Waits until the dialog is gone, because it would otherwise still cover the button that is
 * clicked next.
 */
async function dismissError(page: Page) {
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
}

test('changed permissions take effect at once, also while the group becomes a supergroup', async () => {
  await openChat(ben, 'Sunday Lunch');
  await manage(ada, 'Sunday Lunch', 'Permissions');
  const permissions = findScreen(ada, 'Permissions');

  // When the server refuses a change, the chosen permissions remain.
  control.failNext({ request: 'messages.EditChatDefaultBannedRights', text: 'CHAT_ADMIN_REQUIRED' });
  await toggleMessages(permissions);
  await dismissError(ada);
  // Saves again without toggling. Another toggle would undo the choice that survived the refusal.
  await permissions.getByRole('button', { name: 'Save' }).click();
  await ben.getByText('Nobody can write in this group at the moment').waitFor();
  // The second toggle allows messages again, which gives Ben his input back.
  await toggleMessages(permissions);
  await findInput(ben).click();
  // This draft stays unsent on purpose. It must still be there after the group has become a
  // supergroup and Ben may write again.
  await ben.keyboard.type('Shall I bring');

  await findRow(ada, 'Permissions', 'Add Exception').click();
  await findRow(ada, 'Add Exception', 'Ben Harbor').click();
  // The screen for a single member has the heading "Permissions" too, so the question in it tells
  // the two apart.
  await toggleMessages(permissions.filter({ hasText: 'What can this member do?' }));
  await findRow(ada, 'Permissions', 'Ben Harbor').waitFor();
  // The group becomes a supergroup, to which everybody moves along.
  await ben.getByText("The admins of this group don't let you write here").waitFor();

  await findScreen(ada, 'Permissions').getByRole('button', { name: 'Back' }).click();
  await findRow(ada, 'Edit', 'Administrators').click();
  await findScreen(ada, 'Administrators').getByRole('button', { name: 'Add admin' }).click();
  await findRow(ada, 'Add admin', 'Ben Harbor').click();
  await findScreen(ada, 'New Admin').getByLabel('Custom title').fill('Cook');
  await findScreen(ada, 'New Admin').getByRole('button', { name: 'Save' }).click();
  await findRow(ada, 'Administrators', 'Ben Harbor').waitFor();
  // The input is missing while Ben may not write. It returns with his admin rights, and the draft
  // from before the move must be in it.
  await expect.poll(() => findInput(ben).innerText()).toBe('Shall I bring');
  await write(ben, 'Soup again!');
  await findMessage(ada, 'Soup again!').getByText('Cook').waitFor();

  await findRow(ada, 'Administrators', 'Ben Harbor').click();
  await findRow(ada, 'Admin Rights', 'Dismiss Admin').click();
  await ada.getByRole('dialog').getByRole('button', { name: 'Dismiss Admin' }).click();
  // Waiting for Ada first proves that the list is showing. Without this, the check that Ben is
  // absent would also pass on a screen that has not arrived yet.
  await findRow(ada, 'Administrators', 'Ada Winter').waitFor();
  await findRow(ada, 'Administrators', 'Ben Harbor').waitFor({ state: 'detached' });
});

test('people join by a link, which lists them, or ask to join and are accepted', async () => {
  await manage(ada, 'Town Meeting', 'Invite Links');
  await findRow(ada, 'Invite Links', 'Create a New Link').click();
  const editor = findScreen(ada, 'New Link');
  await editor.getByPlaceholder('Link name').fill('For Dev');
  // Limits the link to one use, which the row later shows as "1 can join".
  await editor.getByText('1', { exact: true }).click();
  control.failNext({ request: 'messages.ExportChatInvite', text: 'CHAT_ADMIN_REQUIRED' });
  await editor.getByRole('button', { name: 'Create link' }).click();
  await dismissError(ada);
  // The form is not filled in again, so the name and the limit must have outlived the refusal.
  await editor.getByRole('button', { name: 'Create link' }).click();

  // A locator is looked up anew at each use, so this one stays valid while screens open and close
  // and the text of the row changes.
  const row = findRow(ada, 'Invite Links', 'For Dev');
  await row.getByText('1 can join').waitFor();
  await row.click();
  const link = await findScreen(ada, 'Invite Link').getByRole('textbox').inputValue();
  // Dev gets the link by sending it in a chat, where it becomes something to click.
  await openChat(dev, 'Ada Winter');
  await write(dev, link);
  await findMessage(dev, link).locator('a').first().click();
  await dev.getByRole('dialog').getByRole('button', { name: 'Join Group' }).click();
  await findChat(dev, 'Town Meeting').waitFor();

  // Leaves the link's screen and opens it again, now that somebody has joined through it.
  await ada.keyboard.press('Escape');
  await row.click();
  await findRow(ada, 'Invite Link', 'Dev Okafor').waitFor();
  await ada.keyboard.press('Escape');
  await row.click({ button: 'right' });
  await ada.getByRole('menuitem', { name: 'Revoke' }).click();
  await ada.getByRole('dialog').getByRole('button', { name: 'Revoke' }).click();
  await row.getByText('revoked').waitFor();

  await ada.getByRole('button', { name: 'Requests to join: 5' }).click();
  const requests = findScreen(ada, 'Requests to join');
  control.failNext({ request: 'messages.HideChatJoinRequest', text: 'CHAT_ADMIN_REQUIRED' });
  await requests.getByRole('button', { name: 'Add to Group' }).first().click();
  await dismissError(ada);
  // The error has already been shown and dismissed, so the count can be read at once: a refused
  // request must not take anybody off the list.
  expect(await requests.locator('.JoinRequest').count()).toBe(5);

  await requests.getByRole('button', { name: 'Add to Group' }).first().click();
  // One of the five was accepted, so the button has to count 4.
  await ada.getByRole('button', { name: 'Requests to join: 4' }).waitFor();
  await requests.getByRole('button', { name: 'Dismiss all' }).click();
  await ada.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click();
  await requests.getByRole('heading', { name: 'No requests to join' }).waitFor();
  // The pattern leaves out the number, so a button with any remaining count would fail this.
  await ada.getByRole('button', { name: /Requests to join/ }).waitFor({ state: 'detached' });
});
