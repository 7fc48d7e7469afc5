/*
 * Checks that the client stays in the right thread, be it a topic of a forum or the comments of a
 * post, when messages are forwarded, jumped to, drafted or opened by address. Requests sent
 * directly as Ada or Ben prepare the data and afterwards look up what has arrived, so a message
 * counts only with the thread that is stored with it. The code between the tests runs while the
 * module loads, before any test starts, and supplies the ids they share. Most tests of the forum
 * continue on one page of Ada.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { Api, type TlRequest } from '../../localServer/schema';
import { chooseInMenu, findChat, findInput, findMessage, openChat, write } from './chats';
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
  // If the list of topics is already open, the topic can be clicked directly. Otherwise the forum
  // has to be opened first.
  if (!(await findTopic(page, name).count())) await findChat(page, 'Garden Project').click();
  await findTopic(page, name).click();
  await findOpenTitle(page, name).waitFor();
}

/**
 * Gives the answer directly and not as a promise, so the helpers below can use it at once.
 */
const runAs = <Request extends TlRequest>(phone: string, request: Request) =>
  client.messenger.control.runAs({ phone, request });

/**
 * The name is resolved as Ben, but the result also serves in requests made as Ada.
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
  // An empty text together with a filter finds a message by its kind alone. If nothing matches,
  // the result is undefined despite its type, so callers that wait for a message use ?. on it.
  const { messages } = runAs(
    BEN,
    new Api.messages.Search({ peer, q, filter, limit: 1 }),
  ) as Api.messages.ChannelMessages;
  return messages[0] as Api.Message;
}

const forum = inputOf('garden_project');
const pinned = findOne(forum, 'two eggs');
/**
 * A message in a topic refers to the one that started the topic, and the id of that message is
 * also the id of the topic.
 */
const topicId = (pinned.replyTo as Api.MessageReplyHeader).replyToMsgId!;

/** Writes a text, which has to end in the open topic. */
async function expectToWriteInTopic(text: string) {
  await findOpenTitle(ada, TOPIC).waitFor();
  // The text has to be unique in the forum, because it is what the search below finds the message
  // by.
  await write(ada, text);
  await expect.poll(() => findOne(forum, text)?.replyTo).toMatchObject({ replyToMsgId: topicId });
}

test('what is forwarded to a topic is not sent after another one was opened', async () => {
  await openTopic(ada, TOPIC);
  await chooseInMenu(ada, 'Thursday is done', 'Forward');
  await ada.getByRole('dialog').getByText('Garden Project').click();
  // The forum asks for a topic as well, so the dialog needs a second choice.
  await ada.getByRole('dialog').getByText('Summer Party').click();
  await findOpenTitle(ada, 'Summer Party').waitFor();
  const bar = ada.locator('.ComposerBar');
  await bar.getByText('Thursday is done').last().waitFor();

  // The forwarded message is still waiting above the input at this point. Changing the topic has
  // to discard it, or the text written next would send it along.
  await openTopic(ada, TOPIC);
  await expect.poll(() => bar.count()).toBe(0);
  await expectToWriteInTopic('Saturday is mine');
});

/** Adds a file, a voice message and pinned messages to the topic. */
function fillTopic() {
  // Both files are taken from messages that exist in another chat, so nothing has to be uploaded.
  const fromPeer = inputOf('show_and_tell');
  const id = [new Api.InputMessagesFilterDocument(), new Api.InputMessagesFilterRoundVoice()].map(
    (filter) => findOne(fromPeer, '', filter).id,
  );
  // One id for each of the two forwarded messages.
  const randomId = [1n, 2n];
  runAs(BEN, new Api.messages.ForwardMessages({ fromPeer, toPeer: forum, id, topMsgId: topicId, randomId }));
  for (const text of ['Thursday is done', 'two eggs']) {
    runAs(ADA, new Api.messages.UpdatePinnedMessage({ peer: forum, id: findOne(forum, text).id }));
  }
}

// Also runs before the test above, since the tests start only after the whole module has been
// read.
fillTopic();

// Each row names a way to reach a message and performs it. The name becomes part of the text that
// is written afterwards, which keeps the texts apart. The last row gives the page the message
// event of a notification directly, with the chat's id in the form -100 followed by that of the
// channel.
test.each<[string, () => Promise<unknown>]>([
  [
    'the arrow beside a pinned message',
    async () => {
      await ada.getByRole('button', { name: 'Pinned Messages' }).click();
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
      // No day is picked, so the jump goes to the one that the calendar has preselected.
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
      // Closes the search, so that the next row starts from the usual list again.
      await ada.getByRole('button', { name: 'Return to chat list' }).click();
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
  // A jump usually leaves the topic open for the next row. It is opened again only if that isn't
  // so.
  if (!(await findOpenTitle(ada, TOPIC).count())) await openTopic(ada, TOPIC);
  // The message is only highlighted for a moment.
  await Promise.all([ada.locator('.Message.focused').last().waitFor(), jump()]);
  await expectToWriteInTopic(`Here by ${way}`);
});

/** Sends something as Ada from another device. */
const send = (peer: Api.InputPeerChannel, threadId: number, message: string, randomId: bigint) => {
  const replyTo = new Api.InputReplyToMessage({ replyToMsgId: threadId, topMsgId: threadId });
  // Clearing the draft on the server is what the test below depends on: the other device has sent
  // it, so it must not come back here.
  runAs(ADA, new Api.messages.SendMessage({ peer, message, replyTo, randomId, clearDraft: true }));
};

const news = inputOf('harbour_news');
const post = findOne(news, 'binoculars');
/**
 * Leads from the post in the channel to its counterpart in the group for comments. The id of that
 * message identifies the thread.
 */
const discussion = runAs(ADA, new Api.messages.GetDiscussionMessage({ peer: news, msgId: post.id }));
const [firstComment] = discussion.messages as Api.Message[];
/**
 * The answer may list several chats, so the group is picked by the id that the message itself
 * belongs to.
 */
const talkId = (firstComment.peerId as Api.PeerChannel).channelId;
const talk = new Api.InputPeerChannel({
  channelId: talkId,
  accessHash: (discussion.chats.find(({ id }) => id === talkId) as Api.Channel).accessHash!,
});

async function openComments(page: Page) {
  await findChat(page, 'Harbour News').click();
  await findMessage(page, 'binoculars').locator('.CommentButton').click();
  await page.locator('.MiddleHeader', { hasText: /Comment/ }).waitFor();
}

type Open = (page: Page) => Promise<void>;

// The columns are the name, how to open the thread, how to leave it, its chat and its id. Topics
// and comments thus go through the same steps.
test.each<[string, Open, Open, Api.InputPeerChannel, number]>([
  ['a topic', (page) => openTopic(page, TOPIC), (page) => openTopic(page, 'Summer Party'), forum, topicId],
  ['comments', openComments, (page) => openChat(page, 'Ben Harbor'), talk, firstComment.id],
])('a draft in %s that is sent from another device does not stay here', async (_, open, leave, peer, threadId) => {
  const [page] = await signInAll(client, ADA);
  await open(page);
  const text = `Sent once in ${threadId}`;
  await findInput(page).click();
  await page.keyboard.type(text);
  // Counted before leaving, because that is when the draft is saved. Exactly one more request is
  // expected.
  const savedCount = client.messenger.control.countRuns({ request: 'messages.SaveDraft' });
  await leave(page);
  await expect.poll(() => client.messenger.control.countRuns({ request: 'messages.SaveDraft' })).toBe(savedCount + 1);
  await open(page);
  await expect.poll(() => findInput(page).innerText()).toBe(text);
  // Unloads the client, so it can't follow live how the other device sends the draft. After its
  // return it has to find out that the draft is gone.
  await page.goto('about:blank');

  send(peer, threadId, text, BigInt(threadId));
  await page.goto(client.url);
  await open(page);
  await findMessage(page, text).waitFor();
  await expect.poll(() => findInput(page).innerText()).toBe('');
});

test('a saved comment leads back to the comments, not to the group that the user has never joined', async () => {
  const { id } = findOne(talk, 'For the owls');
  const toPeer = new Api.InputPeerSelf();
  // Ada is not a member of the group for comments, yet the copy in her saved messages still refers
  // to it.
  runAs(ADA, new Api.messages.ForwardMessages({ fromPeer: talk, toPeer, id: [id], randomId: [7n] }));
  const [page] = await signInAll(client, ADA);
  await openChat(page, 'Saved Messages');
  await findMessage(page, 'For the owls').hover();
  await findMessage(page, 'For the owls').getByRole('button', { name: 'Focus message' }).click();
  await findOpenTitle(page, 'Comment').waitFor();
  await write(page, 'They have enough');
  // The stored answer has to belong to the thread of the post. Without the reference it would be
  // an ordinary message to the group.
  await expect.poll(() => findOne(talk, 'They have enough')?.replyTo).toMatchObject({ replyToMsgId: firstComment.id });
});

test('comments that are opened by their address can be answered', async () => {
  // For a group 55 and a first comment 3, the address is #-10055_3. The window belongs to Ada's
  // context, so she is already signed in.
  const page = await client.openWindow(ada.context(), `#-100${talkId}_${firstComment.id}`);
  await findMessage(page, 'For whoever sits').waitFor();
  await write(page, 'I take the middle');
  await expect.poll(() => findOne(talk, 'I take the middle')?.replyTo).toMatchObject({ replyToMsgId: firstComment.id });
  // Only this window is closed, since its context also holds the page that other tests use.
  await page.close();
});

test('a link into a deleted topic says so, and the chat with the link stays open', async () => {
  // The ids have to be read before the topic is deleted, because the message can't be found
  // afterwards.
  const { id, replyTo } = findOne(forum, 'paper stars');
  const { replyToMsgId: goneId = 0 } = replyTo as Api.MessageReplyHeader;
  const channel = new Api.InputChannel({ channelId: forum.channelId, accessHash: forum.accessHash });
  runAs(ADA, new Api.channels.DeleteTopicHistory({ channel, topMsgId: goneId }));
  // The path names the forum, the topic and then the message, of which only the forum still
  // exists.
  const link = `https://vx.example/garden_project/${goneId}/${id}`;
  runAs(ADA, new Api.messages.SendMessage({ peer: new Api.InputPeerSelf(), message: link, randomId: 8n }));
  const [page] = await signInAll(client, ADA);
  await openChat(page, 'Saved Messages');
  await findMessage(page, link).getByRole('link').click();
  await page.getByText("This message doesn't exist").waitFor();
  await findOpenTitle(page, 'Saved Messages').waitFor();
});
