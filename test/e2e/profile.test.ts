import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChat, findMessage, openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada] = await signInAll(client, '+12025550101');

const findProfile = (page: Page) => page.locator('.Profile');
const findTab = (page: Page, name: string) => findProfile(page).getByRole('tab', { name });
const findRow = (page: Page, name: string) => findProfile(page).locator('.ListItem', { hasText: name });

async function openProfile(page: Page, name: string) {
  await openChat(page, name);
  await page.locator('.MiddleHeader .title', { hasText: name }).click();
  await findProfile(page).getByText(name, { exact: true }).waitFor();
}

test('all that was shared in a channel is there to its end, and leads back to its message', async () => {
  await openProfile(ada, 'Winter Sketchbook');
  // The tab of the members comes a little later, and moves the others.
  await findRow(ada, 'Ben Harbor').first().waitFor();
  await findTab(ada, 'Media').click();
  const photos = findProfile(ada).locator('.Media');
  await photos.first().waitFor();
  const scroller = findProfile(ada);
  // More comes when the end is near, until there is no more: 200, in rows of three.
  await expect
    .poll(() =>
      scroller.evaluate((element) => {
        element.scrollTo(0, element.scrollHeight);
        return element.scrollHeight / element.querySelector('.Media')!.clientHeight;
      }),
    )
    .toBeGreaterThan(200 / 3);
  // Only what is near the window is on the page.
  await expect.poll(() => photos.count()).toBeLessThan(150);

  await photos.last().click();
  await ada.locator('#MediaViewer img').first().waitFor();
  await ada.keyboard.press('Escape');
  await ada.locator('#MediaViewer img').first().waitFor({ state: 'detached' });

  await findTab(ada, 'Links').click();
  const link = findProfile(ada).locator('.WebLink').nth(3);
  const address = (await link.locator('.site-name').innerText()).replace('https://', '');
  await link.locator('.site-title').click();
  await findMessage(ada, address).first().waitFor();
});

test('members are added, offered a link where they refuse, and removed', async () => {
  await openProfile(ada, 'Sunday Lunch');
  await findTab(ada, 'Members').click();
  await ada.getByRole('button', { name: 'Add members' }).click();
  for (const name of ['Ivo Kral', 'Gus Pereira']) await ada.locator('.AddMembers .ListItem', { hasText: name }).click();
  await ada.getByRole('button', { name: 'Add members' }).click();
  await ada.getByRole('dialog').getByText('Gus Pereira').first().waitFor();
  await ada.getByRole('dialog').getByRole('button', { name: 'Skip' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });

  await findRow(ada, 'Ivo Kral').click({ button: 'right' });
  await ada.getByRole('menuitem', { name: 'Remove from Group' }).click();
  await ada.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await findRow(ada, 'Ivo Kral').waitFor({ state: 'detached' });
  expect(await findRow(ada, 'Gus Pereira').count()).toBe(0);
});

test('a contact gets a new name, also when it was refused at first', async () => {
  await openProfile(ada, 'June Abbott');
  await ada.locator('.RightHeader').getByRole('button', { name: 'Edit' }).click();
  await ada.getByLabel('First name').fill('Juniper');
  client.messenger.control.failNext({ request: 'contacts.AddContact', text: 'CONTACT_NAME_EMPTY' });
  const save = ada.locator('#Management').getByRole('button', { name: 'Save' });
  await save.click();
  await ada.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });

  await save.click();
  await findChat(ada, 'Juniper Abbott').waitFor();
  await ada.goBack();
  await findProfile(ada).getByText('Juniper Abbott').waitFor();
});
