/*
 * Changes topics, folders and chats in the windows of Ada and Ben, who share one server, and
 * checks that each change shows up where it should. Both pages are signed in once and the tests
 * run in order on what the earlier ones have left: the last one deletes the chat through which the
 * second one shares its link. Most steps choose something in a menu, wait until that menu has left
 * the page, and then poll or wait for the result, often in the other person's window. Twice the
 * server is told beforehand to refuse a request, after which the same form is sent again.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChat, findInput, findMenuItem, findMessage, openFolder, waitForFrames, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');

/**
 * Matches text anywhere in the row, so a topic can also be found by the message that its row
 * shows.
 */
const findTopic = (page: Page, name: string) => page.locator('.TopicList .Chat', { hasText: name });
/**
 * Reads the names in the order of the page without waiting, so an expectation about them has to
 * poll.
 */
const readTopics = (page: Page) => page.locator('.TopicList h3').allInnerTexts();

async function chooseInTopicMenu(page: Page, name: string, item: string) {
  await findTopic(page, name).click({ button: 'right' });
  await findMenuItem(page, item).click();
  // Two menus in the page at once would make the next lookup ambiguous, so the old one has to be
  // gone and not just fading.
  await page.getByRole('menu').waitFor({ state: 'detached' });
}

const findTab = (page: Page, name: string) => page.getByRole('tab', { name });
const readTabs = (page: Page) => page.locator('.ChatFolders [role="tab"]').allInnerTexts();
/** The lists of other folders remain in the page after they were opened. */
const findListedChat = (page: Page, name: string) =>
  page.locator('.ChatFolders .Transition_slide-active .Chat', { hasText: name });
/**
 * Screens that slide in and out can be in the page together. Only the active one is searched.
 */
const findScreen = (page: Page) => page.locator('#Settings > .Transition_slide-active');

async function chooseInTabMenu(page: Page, folder: string, item: string) {
  await findTab(page, folder).click({ button: 'right' });
  await findMenuItem(page, item).click();
  await page.getByRole('menu').waitFor({ state: 'detached' });
}

test('a topic is created, pinned, closed and deleted, and other members see that', async () => {
  await Promise.all([ada, ben].map((page) => findChat(page, 'Garden Project').click()));
  await findTopic(ben, 'Summer Party').waitFor();

  await ada.locator('#TopicListHeader').getByRole('button', { name: 'More actions' }).click();
  await ada.getByRole('menuitem', { name: 'Create Topic' }).click();
  await ada.getByLabel('Topic name').fill('Compost');
  await ada.locator('.TopicIconPicker .StickerButton').nth(3).click();
  // Has to be set before the click, so that the refusal is in place when the request arrives. It
  // is used up by the first attempt, and the second one succeeds.
  client.messenger.control.failNext({ request: 'channels.CreateForumTopic', text: 'TOPIC_TITLE_EMPTY' });
  const save = ada.getByRole('button', { name: 'Save', exact: true });
  await save.click();
  await ada.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });
  // The server has refused the topic, but the form can be sent again.
  await save.click();
  await ada.getByLabel('Topic name').waitFor({ state: 'detached' });

  await findTopic(ben, 'Compost').click();
  await write(ben, 'The worms have moved in');
  await findMessage(ada, 'The worms have moved in').waitFor();
  // This finds the row of Compost, since it now shows Ben's message.
  await findTopic(ada, 'The worms have moved in').waitFor();

  await chooseInTopicMenu(ada, 'Watering Plan', 'Pin to Top');
  // Watering Plan leads because Ada has pinned it. Compost comes after Summer Party although it
  // has the newest message.
  const topTopics = ['Watering Plan', 'Summer Party', 'Compost'];
  await expect.poll(async () => (await readTopics(ben)).slice(0, 3)).toEqual(topTopics);

  await chooseInTopicMenu(ada, 'Compost', 'Close Topic');
  await ben.getByText('This topic was closed by an admin').waitFor();
  // `count` doesn't wait, so it is polled until the input is gone.
  await expect.poll(() => findInput(ben).count()).toBe(0);

  await chooseInTopicMenu(ada, 'Compost', 'Delete Topic');
  await ada.getByRole('button', { name: 'Delete', exact: true }).click();
  for (const page of [ada, ben]) {
    await findTopic(page, 'Compost').waitFor({ state: 'detached' });
    // Both people have the deleted topic open, so its messages have to disappear along with its
    // row.
    await expect.poll(() => page.locator('.MessageList').count()).toBe(0);
  }

  // On a phone, an open topic covers the list of topics.
  await ben.setViewportSize({ width: 360, height: 740 });
  await findTopic(ben, 'Watering Plan').click();
  await findInput(ben).waitFor();
  // The browser's history only contains the topic after it is shown.
  await waitForFrames(ben);
  // The first step back leads from the topic to the list of topics, the second one from there to
  // the chats.
  await ben.goBack();
  // With `trial`, nothing is clicked, but the row must be able to receive a click. Waiting for it
  // to be visible would prove less, since a covered element also counts as visible.
  await findTopic(ben, 'Watering Plan').click({ trial: true });
  await ben.goBack();
  await findTopic(ben, 'Watering Plan').waitFor({ state: 'detached' });
  await findChat(ben, 'Garden Project').click({ trial: true });

  // The next test uses the same window and expects the wide layout.
  await ben.setViewportSize({ width: 1280, height: 720 });
  await ada.getByRole('button', { name: 'Close', exact: true }).click();
  await findTopic(ada, 'Watering Plan').waitFor({ state: 'detached' });
});

test('folders are created and moved, and a shared one is joined in part and left again', async () => {
  await ada.getByRole('button', { name: 'Open menu' }).click();
  await ada.getByRole('menuitem', { name: 'Settings' }).click();
  await findScreen(ada).getByText('Chat Folders').click();
  await ada.getByRole('button', { name: 'Create New Folder' }).click();
  await ada.getByLabel('Folder name').pressSequentially('My Work');
  // The text can occur more than once, and a click on several matches would throw.
  await findScreen(ada).getByText('Add Chats').first().click();
  await findScreen(ada).getByRole('checkbox', { name: 'Bots' }).click();
  await findScreen(ada).getByRole('checkbox', { name: 'Ben Harbor' }).click();
  client.messenger.control.failNext({ request: 'messages.UpdateDialogFilter', text: 'FILTERS_TOO_MUCH' });
  await findScreen(ada).getByRole('button', { name: 'Save', exact: true }).click();
  await ada.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });
  // The server has refused the folder, but its settings are still there.
  await ada.getByRole('button', { name: 'Create folder' }).click();

  const folder = findScreen(ada).locator('.DragSortItem', { hasText: 'My Work' });
  // The handle also works by keyboard. One press moves the new folder up by one place, from the
  // end of the list to the place before News.
  await folder.locator('.draggable-knob').focus();
  await ada.keyboard.press('ArrowUp');
  const tabs = [/^All/, /^Outside/, /^My Work/, /^News/];
  await expect.poll(() => readTabs(ada)).toEqual(tabs.map((name) => expect.stringMatching(name)));
  // Each screen has to be in view before Escape is pressed, so that the two presses close two
  // different screens.
  for (const title of ['Chat Folders', 'Settings']) {
    await findScreen(ada).locator('.ScreenHeader', { hasText: title }).waitFor();
    await ada.keyboard.press('Escape');
  }
  await openFolder(ada, findTab(ada, 'My Work'));
  // Weather was not ticked by name. It is in the folder because of the box for bots.
  await findListedChat(ada, 'Weather').click({ trial: true });

  await chooseInTabMenu(ben, 'By the Water', 'Share');
  await findScreen(ben).getByText('Create an Invite Link').click();
  await ben.getByRole('button', { name: 'Share', exact: true }).click();
  await ben.getByRole('dialog').getByText('Ada Winter').click();
  // The link has to be in the input before Enter is pressed, or the message would go out without
  // it.
  await expect.poll(() => findInput(ben).innerText()).toContain('addlist');
  await findInput(ben).press('Enter');

  // My Work is still the open folder, and it lists Ben because his box was ticked above.
  await findListedChat(ada, 'Ben Harbor').click();
  const openLink = () => findMessage(ada, 'addlist').last().getByRole('link').click();
  await openLink();
  // A locator is looked up anew at each use, so this one serves for all the dialogs that follow.
  // For the same reason, the old dialog must be gone before the next one is used.
  const dialog = ada.getByRole('dialog');
  // The chats of the link start out ticked, so this click leaves Night Swimmers out.
  await dialog.getByRole('checkbox', { name: 'Night Swimmers' }).click();
  await dialog.getByRole('button', { name: 'Add By the Water' }).click();
  await openFolder(ada, findTab(ada, 'By the Water'));
  await findListedChat(ada, 'Lighthouse Society').waitFor();
  // `count` doesn't wait, so zero only means something once another chat has shown that the list
  // is filled.
  expect(await findListedChat(ada, 'Night Swimmers').count()).toBe(0);

  await dialog.waitFor({ state: 'detached' });
  await openLink();
  await dialog.getByRole('button', { name: 'Join Chat' }).click();
  await findListedChat(ada, 'Night Swimmers').waitFor();

  await dialog.waitFor({ state: 'detached' });
  await chooseInTabMenu(ada, 'By the Water', 'Delete Folder');
  // Here a ticked chat is one to leave. The click takes Night Swimmers off, so Ada stays in it and
  // only leaves Lighthouse Society.
  await dialog.getByRole('checkbox', { name: 'Night Swimmers' }).click();
  await dialog.getByRole('button', { name: 'Delete Folder and Leave Chats' }).click();
  await findTab(ada, 'By the Water').waitFor({ state: 'detached' });
  await findListedChat(ada, 'Night Swimmers').waitFor();
  await findListedChat(ada, 'Lighthouse Society').waitFor({ state: 'detached' });
});

test('a chat is muted, archived and deleted for both sides by its menu', async () => {
  const dialog = ada.getByRole('dialog');
  async function chooseInChatMenu(name: string, item: string) {
    await findListedChat(ada, name).click({ button: 'right' });
    await findMenuItem(ada, item).click();
    await ada.getByRole('menu').waitFor({ state: 'detached' });
  }

  // The test before has deleted the folder that was open, so the starting point is set explicitly.
  await openFolder(ada, findTab(ada, 'All'));
  await chooseInChatMenu('Clara Moss', 'Mute...');
  await dialog.getByText('For 1 hour').click();
  await dialog.getByRole('button', { name: 'Done' }).click();
  await dialog.waitFor({ state: 'detached' });
  await findListedChat(ada, 'Clara Moss').getByRole('img', { name: 'Muted' }).waitFor();

  await chooseInChatMenu('Clara Moss', 'Add to Folder');
  await dialog.getByText('News').click();
  await dialog.getByRole('button', { name: 'Add to Folder' }).click();
  await dialog.waitFor({ state: 'detached' });
  await openFolder(ada, findTab(ada, 'News'));
  await findListedChat(ada, 'Clara Moss').waitFor();
  // Archiving is checked by the chat leaving this list, so this list has to be the active one.
  await openFolder(ada, findTab(ada, 'All'));
  await chooseInChatMenu('Clara Moss', 'Archive');
  await findListedChat(ada, 'Clara Moss').waitFor({ state: 'detached' });

  await chooseInChatMenu('Ben Harbor', 'Delete');
  await dialog.getByRole('button', { name: 'Delete for Me and Ben' }).click();
  await findListedChat(ada, 'Ben Harbor').waitFor({ state: 'detached' });
  // Ada has had this chat open since the test before, so the deletion must close it as well.
  await expect.poll(() => ada.locator('.MessageList').count()).toBe(0);
  await ben.getByText('No messages here yet').waitFor();
});
