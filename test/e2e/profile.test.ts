/*
 * Drives one signed-in page through the profiles of chats and the screens that open from them:
 * shared media, members, editing and statistics. The tests share this page and its messenger, so
 * what one test changes remains for the next, and each begins by opening the chat it needs. Their
 * order matters: a later test renames Sunday Lunch, which the test of the members still finds by
 * its old name. Refusals by the server are arranged before the click that sends the request.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChat, findMessage, makePhoto, openChat } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada] = await signInAll(client, '+12025550101');

const findProfile = (page: Page) => page.locator('.Profile');
const findTab = (page: Page, name: string) => findProfile(page).getByRole('tab', { name });
const findRow = (page: Page, name: string) => findProfile(page).locator('.ListItem', { hasText: name });

/**
 * The wait at the end looks for the exact name within the profile. Without it, the next step could
 * act on the profile of a chat that was opened earlier, as all tests use the same page.
 */
async function openProfile(page: Page, name: string) {
  await openChat(page, name);
  await page.locator('.MiddleHeader .title', { hasText: name }).click();
  await findProfile(page).getByText(name, { exact: true }).waitFor();
}

test('the shared media of a channel load to the end, and lead to their messages', async () => {
  await openProfile(ada, 'Winter Sketchbook');
  // The tab of the members appears late and moves the other tabs, so the click waits for it.
  await findRow(ada, 'Ben Harbor').first().waitFor();
  await findTab(ada, 'Media').click();
  const photos = findProfile(ada).locator('.Media');
  await photos.first().waitFor();
  const scroller = findProfile(ada);
  // The list loads more whenever its end is near: 200 photos in rows of three.
  await expect
    .poll(() =>
      scroller.evaluate((element) => {
        // Each poll scrolls to the end as it is now, which brings the next part of the list near
        // the view, so the check itself drives the loading.
        element.scrollTo(0, element.scrollHeight);
        // The height is counted in photos: 200 / 3 is about 66.7, so 66 photo heights are not
        // enough and 67 are.
        return element.scrollHeight / element.querySelector('.Media')!.clientHeight;
      }),
    )
    .toBeGreaterThan(200 / 3);
  // The page only contains the photos near the view.
  await expect.poll(() => photos.count()).toBeLessThan(150);

  // The list is still scrolled to its end, so this is one of the photos loaded last. The viewer
  // has to be gone again before the next tab is clicked.
  await photos.last().click();
  await ada.locator('#MediaViewer img').first().waitFor();
  await ada.keyboard.press('Escape');
  await ada.locator('#MediaViewer img').first().waitFor({ state: 'detached' });

  await findTab(ada, 'Links').click();
  const link = findProfile(ada).locator('.WebLink').nth(3);
  // The message is found by the address without its scheme. The address is read before the click,
  // because the click leads away to the message.
  const address = (await link.locator('.site-name').innerText()).replace('https://', '');
  await link.locator('.site-title').click();
  await findMessage(ada, address).first().waitFor();
});

test("members are added, invited by link if they can't be, and removed", async () => {
  await openProfile(ada, 'Sunday Lunch');
  await findTab(ada, 'Members').click();
  await ada.getByRole('button', { name: 'Add members' }).click();
  for (const name of ['Ivo Kral', 'Gus Pereira']) await ada.locator('.AddMembers .ListItem', { hasText: name }).click();
  // The button has the same name as the one that opened the list. This press confirms the two
  // people chosen.
  await ada.getByRole('button', { name: 'Add members' }).click();
  // Gus can't be added directly, so a dialog names him and offers a link instead. Skipping it
  // leaves him out of the group, which the last check of this test relies on.
  await ada.getByRole('dialog').getByText('Gus Pereira').first().waitFor();
  await ada.getByRole('dialog').getByRole('button', { name: 'Skip' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });

  await findRow(ada, 'Ivo Kral').click({ button: 'right' });
  await ada.getByRole('menuitem', { name: 'Remove from Group' }).click();
  await ada.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await findRow(ada, 'Ivo Kral').waitFor({ state: 'detached' });
  // A count does not wait, so it is taken after the row of Ivo has disappeared, when the list is
  // known to have followed the changes.
  expect(await findRow(ada, 'Gus Pereira').count()).toBe(0);
});

test('a contact is renamed after a refused attempt', async () => {
  await openProfile(ada, 'June Abbott');
  await ada.locator('.RightHeader').getByRole('button', { name: 'Edit' }).click();
  await ada.getByLabel('First name').fill('Juniper');
  // Only the next request of this kind fails, so the first press of the button is refused and the
  // second goes through.
  client.messenger.control.failNext({ request: 'contacts.AddContact', text: 'CONTACT_NAME_EMPTY' });
  const save = ada.locator('#Management').getByRole('button', { name: 'Save' });
  await save.click();
  await ada.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });

  // The form keeps what was typed, so the name is not filled in again. Only the first name was
  // replaced, which makes the whole name Juniper Abbott.
  await save.click();
  await findChat(ada, 'Juniper Abbott').waitFor();
  await ada.goBack();
  await findProfile(ada).getByText('Juniper Abbott').waitFor();
});

test('a group gets a new name and photo, hides its history, and becomes the discussion of a channel', async () => {
  // The screens below the top one are still in the page.
  const screen = ada.locator('#Management > .Transition_slide-active');
  const findScreenRow = (name: string) => screen.locator('.ListItem', { hasText: name });
  // Waits until the dialog is gone, so that a later answer can't meet the old dialog, and the next
  // click doesn't come while it is closing.
  const answer = async (name: string) => {
    await ada.getByRole('dialog').getByRole('button', { name }).click();
    await ada.getByRole('dialog').waitFor({ state: 'detached' });
  };

  await openProfile(ada, 'Sunday Lunch');
  await ada.locator('.RightHeader').getByRole('button', { name: 'Edit' }).click();
  await screen.getByLabel('Group name').fill('Sunday Dinner');
  await screen.locator('.AvatarEditable input').setInputFiles(makePhoto(400, 300));
  await answer('Crop image');
  // One press saves both the photo and the name, but only the request for the name is refused. The
  // second press below has to bring the new name into the header.
  client.messenger.control.failNext({ request: 'messages.EditChatTitle', text: 'CHAT_ADMIN_REQUIRED' });
  const save = ada.locator('#Management').getByRole('button', { name: 'Save' });
  await save.click();
  await answer('OK');
  // The photo may still be uploading.
  await save.locator('.Spinner').waitFor({ state: 'detached' });
  await save.click();
  await ada.locator('.MiddleHeader .title', { hasText: 'Sunday Dinner' }).waitFor();

  // This setting turns the group into a supergroup, while its settings stay open.
  const history = screen.getByRole('checkbox', { name: 'New members see earlier messages' });
  await screen.getByText('New members see earlier messages').click();
  await ada.locator('#MiddleColumn').getByText('Migrated from').first().waitFor();
  // The locator looks for the checkbox again on each poll, so it makes no difference if the change
  // to a supergroup renders the settings anew.
  await expect.poll(() => history.isChecked()).toBe(false);

  await openProfile(ada, 'Winter Sketchbook');
  await ada.locator('.RightHeader').getByRole('button', { name: 'Edit' }).click();
  await findScreenRow('Discussion').click();
  // The group is listed under the name it got above, so this part can't run without the first one.
  await findScreenRow('Sunday Dinner').click();
  await answer('Link Group');
  // This row is there only once the groups are linked, so the click also waits for that. After
  // unlinking, the wait for another group shows that a choice is offered again.
  await findScreenRow('Unlink Group').click();
  await answer('Unlink Group');
  await findScreenRow('Town Meeting').waitFor();
});

test('the statistics of a channel lead to a post and its public shares, and back to the same place', async () => {
  await openChat(ada, 'Harbour News');
  await ada.getByRole('button', { name: 'More actions' }).click();
  await ada.getByRole('menuitem', { name: 'Statistics' }).click();
  const column = ada.locator('#RightColumn');
  await column.getByText('Channel Statistics').waitFor();
  // The server makes most of the charts only when they are loaded.
  const charts = column.getByRole('figure');
  await expect.poll(() => charts.count()).toBe(11);

  const posts = column.locator('.PostRow');
  await expect.poll(() => posts.count()).toBe(11);

  const post = posts.filter({ hasText: 'hundredth birthday' });
  await post.scrollIntoViewIfNeeded();
  // The distance of the row from the top of the window changes with every scroll, so an equal
  // value after the way back means that the list has kept its scroll position.
  const getPlace = () => post.evaluate((row) => row.getBoundingClientRect().top);
  const place = await getPlace();
  await post.click();
  await column.getByText('Message Statistics').waitFor();
  await column.getByRole('figure', { name: 'Interactions' }).last().waitFor();
  // The list has more than one page.
  const shares = column.locator('.public-share');
  // Scrolling to the last share loaded so far makes the list fetch its next page, and the count
  // then grows to 56.
  await shares.last().scrollIntoViewIfNeeded();
  await expect.poll(() => shares.count()).toBe(56);

  await column.getByRole('button', { name: 'Back' }).click();
  await column.getByText('Message Statistics').waitFor({ state: 'detached' });
  await expect.poll(getPlace).toBe(place);

  await post.click();
  // The text may match a part of a longer one, as in Doorstep 20, so the first match is taken. A
  // click on a locator with several matches would fail.
  await shares.filter({ hasText: 'Doorstep 2' }).first().click();
  await ada.locator('.MiddleHeader .title', { hasText: 'Doorstep 2' }).waitFor();
  await ada.getByRole('article', { name: 'Petra: The fish hall celebrates' }).waitFor();
});
