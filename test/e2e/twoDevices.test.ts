/*
 * Checks that two sessions of one account don't undo each other's changes when both have the same
 * form open. Each test brings both pages to the same screen, saves on the phone first, and then
 * saves or looks on the other page, whose form was opened before that. The results are read from
 * what the pages show, not from the server. Both sessions are new for each test, but the server is
 * shared, so what one test saves remains there for the next.
 */
import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { editChat, findChat, findMenuItem } from './chats';
import { signInAll } from './client';
import { findScreen, openSettings } from './settings';
import { startSharedClient } from './sharedClient';

// Ada fills in a form. Before she saves it, she changes something else about the same on her phone.

const client = await startSharedClient();
let ada: Page;
let phone: Page;

beforeEach(async () => {
  // The same number twice gives two separate sessions of one account.
  [ada, phone] = await signInAll(client, '+12025550101', '+12025550101');
});
afterEach(() => onBoth((page) => page.context().close()));

const onBoth = (run: (page: Page) => Promise<void>) => Promise.all([ada, phone].map(run));

/**
 * While one screen slides over another, both are in the page. Taking the active one keeps the
 * locators from matching the screen that is leaving.
 */
const findManagement = (page: Page) => page.locator('#Management > .Transition_slide-active');
const findSave = (page: Page) => page.getByRole('button', { name: 'Save', exact: true });

test('both exceptions from a privacy setting are kept', async () => {
  await onBoth(async (page) => {
    await openSettings(page, 'Privacy and Security', 'Who can see when you were last online?', 'Never Allow');
    await findScreen(page)
      .getByRole('checkbox', { name: page === ada ? 'June Abbott' : 'Clara Moss' })
      .click();
  });
  // The phone goes back first, while the other page still has its list open with a choice of its
  // own.
  await findScreen(phone).getByRole('button', { name: 'Never Allow' }).click();
  // The phone's exception has to arrive in the open list before that list is left. Going back
  // earlier would test a different order.
  await findScreen(ada).getByRole('checkbox', { name: 'Clara Moss', checked: true }).waitFor();
  await findScreen(ada).getByRole('button', { name: 'Never Allow' }).click();
  // Two exceptions are left, one from each page. If the later one had replaced the earlier one,
  // the number would be -1.
  await findScreen(phone).getByText('Everyone (-2)').waitFor();
});

const findRight = (page: Page, name: string) => findManagement(page).locator(`input[name="${name}"]`);

test('an administrator loses both rights', async () => {
  await onBoth(async (page) => {
    await editChat(page, 'Town Meeting');
    await findManagement(page).locator('.ListItem', { hasText: 'Administrators' }).click();
    await findManagement(page).locator('.ListItem', { hasText: 'Ben Harbor' }).click();
  });
  // Neither right is saved yet: each page has switched off a different one in its own copy of the
  // form.
  await findRight(ada, 'pinMessages').press('Space');
  await findRight(phone, 'banUsers').press('Space');
  await findSave(phone).click();
  // The open form takes over the right that the phone removed. Saving before that could send the
  // old value and give the right back.
  await expect.poll(() => findRight(ada, 'banUsers').isChecked()).toBe(false);
  await findSave(ada).click();
  await expect.poll(() => findRight(phone, 'pinMessages').isChecked()).toBe(false);
  // This was saved first, so it is the one that the second save could have restored.
  expect(await findRight(phone, 'banUsers').isChecked()).toBe(false);
});

test('a topic keeps its new name', async () => {
  await onBoth(async (page) => {
    await findChat(page, 'Garden Project').click();
    await page.locator('.TopicList .Chat', { hasText: 'Watering Plan' }).click();
    await page.locator('.MiddleHeader').getByRole('button', { name: 'More actions' }).click();
    await findMenuItem(page, 'Edit Topic').click();
  });
  await phone.getByLabel('Topic name').fill('Water');
  await findSave(phone).click();
  await expect.poll(() => ada.getByLabel('Topic name').inputValue()).toBe('Water');
  // There is nothing to save here: the form took over the new name and doesn't treat the
  // difference as an edit by its own user.
  expect(await findSave(ada).count()).toBe(0);
});

test('a new name leaves the new bio alone', async () => {
  await onBoth(async (page) => {
    await openSettings(page);
    await page.getByRole('button', { name: 'Edit profile' }).click();
  });
  await findScreen(ada).getByLabel('Last name').fill('Summer');
  await findScreen(phone).getByLabel('Bio').fill('Away until May');
  await findSave(phone).click();
  // The button goes away once the save is through. That keeps the two saves in order, with the one
  // of the last name coming second.
  await findSave(phone).waitFor({ state: 'detached' });
  await findSave(ada).click();
  await findSave(ada).waitFor({ state: 'detached' });

  // A third session has no earlier copy of the form, so it shows what the server really kept.
  const [tablet] = await signInAll(client, '+12025550101');
  await openSettings(tablet);
  await tablet.getByRole('button', { name: 'Edit profile' }).click();
  await expect.poll(() => findScreen(tablet).getByLabel('Bio').inputValue()).toBe('Away until May');
  expect(await findScreen(tablet).getByLabel('Last name').inputValue()).toBe('Summer');
  // The cleanup after each test knows only the first two pages, so this one is closed here.
  await tablet.context().close();
});

test('a former close friend is one no longer', async () => {
  // Counts from zero, so this is the third audience in the dialog.
  const findFriends = (page: Page) => page.getByRole('dialog').locator('.audience-edit').nth(2);
  // Without a value for checked, the checkbox is found in either state, which is what toggling
  // needs.
  const findFriend = (page: Page, name: string, checked?: boolean) =>
    page.getByRole('dialog').getByRole('checkbox', { name, checked });
  const toggle = async (page: Page, name: string) => {
    await findFriend(page, name).click();
    await findSave(page).click();
  };
  await onBoth(async (page) => {
    await page.getByRole('button', { name: 'Open Stories' }).first().click();
    await page.locator('.RibbonPeer').first().click();
    await page.getByRole('button', { name: 'Who Can See It?' }).click();
  });
  await findFriends(phone).click();
  await toggle(phone, 'Ben Harbor');
  // Waits until the row names the friend, which shows that the first save is done, and opens the
  // list again for the second change.
  await findFriends(phone).filter({ hasText: 'Ben' }).click();

  await findFriends(ada).click();
  // This page must have the friend ticked before the phone removes him. Otherwise its list would
  // hold no outdated choice to save.
  await findFriend(ada, 'Ben Harbor', true).waitFor();
  await toggle(phone, 'Ben Harbor');
  await findFriends(phone).filter({ hasNotText: 'Ben' }).waitFor();
  // Saves a list that was opened while the removed friend was still in it. Only the new friend may
  // be added by that.
  await toggle(ada, 'June Abbott');
  await findFriends(ada).filter({ hasText: 'June' }).click();
  await findFriend(ada, 'Ben Harbor', false).waitFor();
});
