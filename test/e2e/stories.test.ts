/*
 * Watches stories from the row above the chat list, from an avatar, a message and a link, then
 * hides them, answers one and restricts who sees them. The pages of Ada and Ben are signed in once
 * for the file: the first test marks stories as seen on Ada's page, and the last one reloads it
 * before using both. The test between them signs in a page of its own. Many steps wait until the
 * viewer or an entry is gone, since the next locator could otherwise still match the old one.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openChat, waitForFrames } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');

test('watched stories stay marked as seen after a reload', async () => {
  const openRibbon = () => ada.getByRole('button', { name: 'Open Stories' }).first().click();
  const unread = ada.locator('.RibbonPeer .name.unread');
  await openRibbon();
  // The viewer only plays stories that have loaded before it opens.
  await expect.poll(() => unread.count()).toBe(10);
  await ada.locator('.RibbonPeer').first().click();
  await ada.locator('#StoryViewer').waitFor();

  /** Returns the next story when it has loaded and counts as seen. */
  const waitForOther = async (previous: string) => {
    // An empty string counts as "not yet" and keeps the wait going, while "none" says that the
    // viewer has closed.
    const handle = await ada.waitForFunction((old) => {
      if (!document.querySelector('#StoryViewer')) return 'none';
      const story = document.querySelector('#StoryViewer .Story:not(.leaving)');
      const fill = story?.querySelector('.fill');
      // A story counts as shown once its progress bar is running and its details are there.
      if (!fill?.getAnimations().length || !story?.querySelector('.details')) return '';
      // The parent of the fill is one segment of the progress bar, so its place among its siblings
      // is the number of the story. The third story of Clara gives "Clara 2", which differs from
      // her second one and from the third of someone else.
      const index = Array.from(fill.parentElement!.parentElement!.children).indexOf(fill.parentElement!);
      const label = `${story.querySelector('.name')!.textContent} ${index}`;
      return label === old ? '' : label;
    }, previous);
    await waitForFrames(ada);
    return handle.jsonValue();
  };
  // No label equals the empty string, so the first story is accepted at once. The key pressed on
  // the last story closes the viewer, which ends the loop.
  for (let shown = await waitForOther(''); shown !== 'none'; shown = await waitForOther(shown)) {
    await ada.keyboard.press('ArrowRight');
  }

  await expect.poll(() => unread.count()).toBe(0);
  await ada.reload();
  await openRibbon();
  // count() doesn't wait, and a row that is still empty would also have no unread names.
  await ada.locator('.RibbonPeer').first().waitFor();
  expect(await unread.count()).toBe(0);
});

test('stories open from an avatar, a message and a link, and can be hidden', async () => {
  const [page] = await signInAll(client, '+12025550101');
  // While one story slides out, two are on the page. Leaving out the old one keeps the name
  // unambiguous.
  const shownName = page.locator('#StoryViewer .Story:not(.leaving) .name').first();
  const watch = async (name: string) => {
    await expect.poll(() => shownName.textContent()).toContain(name);
    await page.keyboard.press('Escape');
    // The viewer has to be gone before the next click, which it could otherwise cover.
    await shownName.waitFor({ state: 'detached' });
  };
  await page.locator('.Chat', { hasText: 'Clara Moss' }).locator('.Avatar:has(.story-circle)').click();
  await watch('Clara');
  // The click on the avatar must open the stories and not the chat as well.
  expect(await page.locator('.MiddleHeader').count()).toBe(0);

  await openChat(page, 'Echo Bell');
  await page.locator('.MessageStory:not(.preview)').click();
  await watch('Hana');
  // This message and the link below are in the chat opened above, which has to be there again
  // whenever the viewer closes.
  await page.locator('.EmbeddedMessage', { hasText: 'Ada' }).click();
  await watch('Ada');
  await page.locator('.text-entity-link', { hasText: 'otto_at_sea/s/' }).click();
  await watch('Otto');

  // The same person can appear in the row of the main list or in that of the archive, so the
  // screen is part of the search.
  const hana = (screen: string) => page.locator(`${screen} .RibbonPeer`, { hasText: 'Hana' });
  await page.locator('#StoryToggler').click();
  await hana('#LeftColumn-main').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Hide Stories' }).click();
  await hana('#LeftColumn-main').waitFor({ state: 'detached' });
  await page.locator('.ArchiveRow').click();
  await page.locator('.ArchivedChats .StoryToggler').click();
  await hana('.ArchivedChats').click({ button: 'right' });
  // Undoes the hiding, so that Hana returns to the main row.
  await page.getByRole('menuitem', { name: 'Show Stories' }).click();
  await page.locator('.ArchivedChats').getByRole('button', { name: 'Go back' }).click();
  await hana('#LeftColumn-main').waitFor();
});

test('a reply to a story reaches its author and keeps the draft, and excluded people see no story', async () => {
  const openRibbon = (page: Page) => page.getByRole('button', { name: 'Open Stories' }).first().click();
  await ada.reload();
  await openChat(ada, 'Ben Harbor');
  // The chat and the story each have an input of their own. The draft is in this one, and the
  // reply goes into the other.
  const message = ada.locator('#editable-message-text');
  await message.pressSequentially('half a thought');
  // The row of stories is opened only now, since scrolling the list to the chat would have closed it.
  await openRibbon(ada);
  await ada.locator('.RibbonPeer', { hasText: 'Ben' }).click();
  await ada.locator('#editable-story-input-text').click();
  await ada.keyboard.type('How lovely');
  await ada.keyboard.press('Enter');
  await ada.locator('.story-dialog > .story-close').click();
  await ada.locator('.Message', { hasText: 'How lovely' }).waitFor();
  await expect.poll(() => message.textContent()).toBe('half a thought');
  await ben.locator('.Chat', { hasText: 'How lovely' }).waitFor();

  await openRibbon(ben);
  const adasStories = ben.locator('.RibbonPeer', { hasText: 'Ada' });
  // Ben has to see the story first, or the wait for its disappearance at the end would succeed at
  // once.
  await adasStories.waitFor();
  await ada.locator('.RibbonPeer').first().click();
  await ada.getByRole('button', { name: 'Who Can See It?' }).click();
  // No contact is picked before saving, so Ben is not among those who may see the story.
  await ada.getByText('Selected Contacts').click();
  await ada.getByRole('button', { name: 'Save Settings' }).click();
  await adasStories.waitFor({ state: 'detached' });
});
