import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChat, findInput, findMessage, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada, ben] = await signInAll(client, '+12025550101', '+12025550102');

const findTopic = (page: Page, name: string) => page.locator('.TopicList .Chat', { hasText: name });
const readTopics = (page: Page) => page.locator('.TopicList h3').allInnerTexts();

async function chooseInTopicMenu(page: Page, name: string, item: string) {
  await findTopic(page, name).click({ button: 'right' });
  await page.getByRole('menuitem', { name: item }).click();
  await page.getByRole('menu').waitFor({ state: 'detached' });
}

test('a topic is made, talked in, pinned, closed and deleted, and everybody in the forum follows', async () => {
  await Promise.all([ada, ben].map((page) => findChat(page, 'Garden Project').click()));
  await findTopic(ben, 'Summer Party').waitFor();

  await ada.locator('#TopicListHeader').getByRole('button', { name: 'More actions' }).click();
  await ada.getByRole('menuitem', { name: 'Create Topic' }).click();
  await ada.getByLabel('Topic name').fill('Compost');
  await ada.locator('.TopicIconPicker .StickerButton').nth(3).click();
  client.messenger.control.failNext({ request: 'channels.CreateForumTopic', text: 'TOPIC_TITLE_EMPTY' });
  const save = ada.getByRole('button', { name: 'Save', exact: true });
  await save.click();
  await ada.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await ada.getByRole('dialog').waitFor({ state: 'detached' });
  // What was refused can be sent once more.
  await save.click();
  await ada.getByLabel('Topic name').waitFor({ state: 'detached' });

  await findTopic(ben, 'Compost').click();
  await write(ben, 'The worms have moved in');
  await findMessage(ada, 'The worms have moved in').waitFor();
  await findTopic(ada, 'The worms have moved in').waitFor();

  await chooseInTopicMenu(ada, 'Watering Plan', 'Pin to Top');
  const topTopics = ['Watering Plan', 'Summer Party', 'Compost'];
  await expect.poll(async () => (await readTopics(ben)).slice(0, 3)).toEqual(topTopics);

  await chooseInTopicMenu(ada, 'Compost', 'Close Topic');
  await ben.getByText('This topic was closed by an admin').waitFor();
  await expect.poll(() => findInput(ben).count()).toBe(0);

  await chooseInTopicMenu(ada, 'Compost', 'Delete Topic');
  await ada.getByRole('button', { name: 'Delete', exact: true }).click();
  for (const page of [ada, ben]) {
    await findTopic(page, 'Compost').waitFor({ state: 'detached' });
    await expect.poll(() => page.locator('.MessageList').count()).toBe(0);
  }

  // On a phone one thing covers the other.
  await ben.setViewportSize({ width: 360, height: 740 });
  await findTopic(ben, 'Watering Plan').click();
  await findInput(ben).waitFor();
  await ben.goBack();
  await findTopic(ben, 'Watering Plan').click({ trial: true });
  await ben.goBack();
  await findTopic(ben, 'Watering Plan').waitFor({ state: 'detached' });
  await findChat(ben, 'Garden Project').click({ trial: true });

  await ben.setViewportSize({ width: 1280, height: 720 });
  await ada.getByRole('button', { name: 'Close', exact: true }).click();
  await findTopic(ada, 'Watering Plan').waitFor({ state: 'detached' });
});
