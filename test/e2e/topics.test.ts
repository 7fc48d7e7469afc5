/*
 * Checks that what Ada writes after a detour ends up in the topic she has open, be the detour an
 * unsent forward or one of seven ways to jump to a message. Ada acts in a real page, while the
 * result is read straight from the local server by requests that run as Ben. The lookups at the
 * top must come first, since filling the topic and checking what was written both need the forum
 * and the topic's id. The tests share one page and one server, so they run in order and each
 * begins by opening the topic again.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { Api, type TlRequest } from '../../localServer/schema';
import { chooseInMenu, findChat, findMessage, write } from './chats';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const ADA = '+12025550101';
const TOPIC = 'Watering Plan';
const BEN = '+12025550102';
const [ada] = await signInAll(client, ADA);

const findTopic = (page: Page, name: string) => page.locator('.TopicList .Chat', { hasText: name });
const findOpenTitle = (page: Page, title: string) => page.locator('.MiddleHeader', { hasText: title });

async function openTopic(page: Page, name: string) {
  // The count is taken at once, without waiting. If the topic is already listed, the click on the
  // chat is skipped; otherwise that click brings up the list of topics.
  if (!(await findTopic(page, name).count())) await findChat(page, 'Garden Project').click();
  await findTopic(page, name).click();
  // The header changes later than the click, so without this wait the next step could still act on
  // the chat that was open before.
  await findOpenTitle(page, name).waitFor();
}

const runAs = <Request extends TlRequest>(phone: string, request: Request) =>
  client.messenger.control.runAs({ phone, request });

/**
 * A channel is addressed by its id together with an access hash. Both come from Ben's own lookup,
 * which fits because the requests that use this peer run as Ben or go through the same server.
 */
function inputOf(username: string) {
  const [chat] = runAs(BEN, new Api.contacts.ResolveUsername({ username })).chats as Api.Channel[];
  return new Api.InputPeerChannel({ channelId: chat.id, accessHash: chat.accessHash });
}

function findOne(
  peer: Api.InputPeerChannel,
  q: string,
  filter: Api.TypeMessagesFilter = new Api.InputMessagesFilterEmpty(),
) {
  const { messages } = runAs(
    BEN,
    new Api.messages.Search({ peer, q, filter, limit: 1 }),
  ) as Api.messages.ChannelMessages;
  // The cast hides that there may be no match: the result is then undefined. The setup below
  // relies on a match, while the polling check allows for none.
  return messages[0] as Api.Message;
}

const forum = inputOf('garden_project');
const pinned = findOne(forum, 'two eggs');
/**
 * A plain message in a topic replies to the message that began the topic, so the id it replies to
 * serves as the topic's id. This needs a sample message that doesn't answer another one.
 */
const topicId = (pinned.replyTo as Api.MessageReplyHeader).replyToMsgId!;

/** Writes a text, which has to end in the open topic. */
async function expectToWriteInTopic(text: string) {
  await findOpenTitle(ada, TOPIC).waitFor();
  await write(ada, text);
  // The message may reach the server after the input was sent. Until then the search yields
  // undefined, the match fails, and the poll asks again.
  await expect.poll(() => findOne(forum, text)?.replyTo).toMatchObject({ replyToMsgId: topicId });
}

test('what is forwarded to a topic is not sent after another one was opened', async () => {
  await openTopic(ada, TOPIC);
  await chooseInMenu(ada, 'Thursday is done', 'Forward');
  // A forum takes two choices: first the chat, then the topic in it that gets the message.
  await ada.getByRole('dialog').getByText('Garden Project').click();
  await ada.getByRole('dialog').getByText('Summer Party').click();
  await findOpenTitle(ada, 'Summer Party').waitFor();
  const bar = ada.locator('.ComposerBar');
  // The forwarded message now waits above the input and isn't sent yet. The test needs this state
  // before it leaves the topic.
  await bar.getByText('Thursday is done').last().waitFor();

  await openTopic(ada, TOPIC);
  // The bar has to be gone before anything is written, or sending the text would send the
  // forwarded message along with it.
  await expect.poll(() => bar.count()).toBe(0);
  await expectToWriteInTopic('Saturday is mine');
});

/** Adds a file, a voice message and pinned messages to the topic. */
function fillTopic() {
  const fromPeer = inputOf('show_and_tell');
  const id = [new Api.InputMessagesFilterDocument(), new Api.InputMessagesFilterRoundVoice()].map(
    (filter) => findOne(fromPeer, '', filter).id,
  );
  // Forwarding takes one random id for each message. Two filters give two message ids, so there
  // are two of these as well.
  const randomId = [1n, 2n];
  runAs(BEN, new Api.messages.ForwardMessages({ fromPeer, toPeer: forum, id, topMsgId: topicId, randomId }));
  for (const text of ['Thursday is done', 'two eggs']) {
    runAs(ADA, new Api.messages.UpdatePinnedMessage({ peer: forum, id: findOne(forum, text).id }));
  }
}

// Runs while the tests are still being collected, so the topic is filled before the first of them
// starts, not just before the table below.
fillTopic();

// Each row has a name and a jump. The name also becomes part of the text that is written
// afterwards, so the rows write different texts and the search can't take the message of one row
// for that of another. The last row imitates a click on a notification by handing the page the
// message that a service worker would post.
test.each<[string, () => Promise<unknown>]>([
  [
    'the arrow beside a pinned message',
    async () => {
      await ada.getByRole('button', { name: 'Pinned Messages' }).click();
      // The number matches the two messages that were pinned while the topic was filled.
      await ada.getByText('2 pinned messages').waitFor();
      const message = findMessage(ada, 'two eggs').last();
      await message.hover();
      await message.getByRole('button', { name: 'Focus message' }).click();
    },
  ],
  [
    'a day in the calendar',
    async () => {
      await ada.locator('.sticky-date').last().click();
      await ada.getByRole('dialog').getByRole('button', { name: 'Jump to Date' }).click();
    },
  ],
  [
    'the date of a file in the profile',
    async () => {
      await ada.locator('.MiddleHeader').getByText(TOPIC).last().click();
      await ada.locator('#RightColumn').getByRole('tab', { name: 'Files' }).click();
      await ada.locator('#RightColumn .File').getByRole('link').click();
    },
  ],
  [
    'the title of what is playing',
    async () => {
      await ada.locator('.Audio').last().getByRole('button', { name: 'Play audio' }).click();
      await ada.locator('.AudioPlayer-content').click();
    },
  ],
  ['the notice of a pinned message', () => ada.locator('.MessageLink', { hasText: 'I traded' }).last().click()],
  [
    'a message that was found in all chats',
    async () => {
      await ada.keyboard.press('Control+Shift+F');
      await ada.keyboard.type('two eggs');
      await ada.locator('.LeftSearch-results .FoundMessage', { hasText: 'two eggs' }).click();
      await ada.keyboard.press('Escape');
    },
  ],
  [
    'a notification',
    () =>
      ada.evaluate(
        (payload) =>
          navigator.serviceWorker.dispatchEvent(
            new MessageEvent('message', { data: { type: 'focusMessage', payload } }),
          ),
        { chatId: `-100${forum.channelId}`, messageId: pinned.id, shouldReplaceHistory: true },
      ),
  ],
])('%s leads to its message in the topic', async (way, jump) => {
  await openTopic(ada, TOPIC);
  await jump();
  // Shows that the jump has arrived. Writing earlier could pass in the topic that was open before
  // the jump took effect.
  await ada.locator('.Message.focused').waitFor();
  await expectToWriteInTopic(`Here by ${way}`);
});
