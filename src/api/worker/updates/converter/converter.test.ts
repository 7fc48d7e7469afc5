/*
 * Feeds protocol updates to `convertUpdate` and compares what arrives in a mocked queue, in the
 * order in which the page would hear it. The local records, the confirmations of sent messages and
 * the unmute timers are the real ones, so they are cleared after each test. The clock is fake and
 * starts at `NOW`; the account's own user is 7. Most tests are about a single channel, which the
 * page knows as `CHAT_ID`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeProtocolChannel, makeProtocolPhoto } from '../../../../../test/protocolObjects';
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { addEntitiesToLocalDb, localDb, refillLocalDb } from '../../localDb';
import { storeOwnUserId } from '../../ownUser';
import type { Entities, IncomingUpdate } from '../types';
import { confirmSentMessage, convertUpdate, forgetAccount, scheduleChatUnmute } from '.';

/**
 * `vi.mock` is moved above the imports, so the function it uses has to be created there as well.
 */
const queueUpdate = vi.hoisted(() => vi.fn<(update: AppUpdate) => void>());
vi.mock('../queue', () => ({ queueUpdate }));

/**
 * In seconds, as in the protocol. The fake clock counts milliseconds, hence the factor 1000 below.
 */
const NOW = 1_700_000_000;
const CHANNEL_ID = 1234567890n;
/**
 * The page's form of the channel's id is the number with `-100` in front.
 */
const CHAT_ID = '-1001234567890';
const peerId = new Api.PeerChannel({ channelId: CHANNEL_ID });

beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
  storeOwnUserId('7');
});
// Sent messages, known records and timers live in modules and would otherwise carry over into the
// next test.
afterEach(() => {
  forgetAccount();
  refillLocalDb();
  queueUpdate.mockReset();
  vi.useRealTimers();
});

/** Returns the updates for the page, without those that no test needs. */
function convert(update: IncomingUpdate, entities?: Entities) {
  // Earlier calls are dropped, so the result holds this conversion alone. Whatever a timer adds
  // later can be read with `readTold`.
  queueUpdate.mockReset();
  convertUpdate(Object.assign(update, { _entities: entities }));
  return readTold();
}
const readTold = () => queueUpdate.mock.calls.map(([update]) => update);

/**
 * The given fields come last and so replace the defaults.
 */
const postOf = (id: number, fields: Partial<Api.Message> = {}) =>
  new Api.UpdateNewChannelMessage({
    message: new Api.Message({ id, peerId, date: NOW, message: 'Hello', ...fields }),
    pts: 1,
    ptsCount: 1,
  });
/**
 * The default id 500 is the one that the first test confirms as sent.
 */
const serviceOf = (action: Api.TypeMessageAction, id = 500) =>
  new Api.UpdateNewChannelMessage({
    message: new Api.MessageService({ id, peerId, date: NOW, action }),
    pts: 1,
    ptsCount: 1,
  });

// A confirmed message is already in the page's list, so its echo is only an update. That takes the
// same id and the same chat, or a confirmation without a chat. Messages through a bot and service
// messages are new to the page even if both match.
test.each([
  ['sent in this chat', CHAT_ID, postOf(500), 'updateMessage'],
  ['sent in another chat under the same number', '-1005555555555', postOf(500), 'newMessage'],
  ['sent in a chat that nobody named', undefined, postOf(500), 'updateMessage'],
  ['sent through a bot', CHAT_ID, postOf(500, { viaBotId: 9n }), 'newMessage'],
  ['that reports a change', CHAT_ID, serviceOf(new Api.MessageActionPinMessage()), 'newMessage'],
])('the page gets the right update about a message %s', (_, sentIn, update, name) => {
  confirmSentMessage(500, sentIn);
  // This confirmation of the server doesn't name the chat. It must not mark messages with this id in all chats as sent.
  convert(new Api.UpdateMessageID({ id: 500, randomId: 1n }));
  expect(convert(update)).toMatchObject([{ '@type': name, id: 500, chatId: CHAT_ID }]);
});

test('a scheduled message that became a text is no large emoji any more', () => {
  const message = new Api.Message({ id: 1, peerId, date: NOW + 3600, message: 'Later' });
  const [update] = convert(new Api.UpdateNewScheduledMessage({ message }));
  expect(update).toMatchObject({ '@type': 'newScheduledMessage', message: { content: { text: { text: 'Later' } } } });
  // The key has to be present with the value `undefined`, so that an earlier count is overwritten
  // when the fields are merged.
  expect(update).toHaveProperty('message.emojiOnlyCount', undefined);
});

test('users and chats of a container are sent once, before its first update', () => {
  const entities = [new Api.User({ id: 5n, firstName: 'Ann' }), makeProtocolChannel({ id: CHANNEL_ID })];
  expect(convert(postOf(1), entities).map((update) => update['@type'])).toEqual([
    'updateUser',
    'updateChat',
    'newMessage',
  ]);
  // This is the same array as before, so only the message itself is told.
  expect(convert(postOf(2), entities)).toHaveLength(1);
  expect(localDb.users['5']?.firstName).toBe('Ann');
});

// The thread of a post has the post's own id, here 1. Its count is told before the message.
test('replies are counted with every message', () => {
  const replies = new Api.MessageReplies({ replies: 3 });
  expect(convert(postOf(1, { replies }))).toMatchObject([
    { '@type': 'updateThreadInfos', threadInfoUpdates: [{ chatId: CHAT_ID, threadId: 1, messagesCount: 3 }] },
    { '@type': 'newMessage' },
  ]);
});

const photo = makeProtocolPhoto();
// The own user is 7. Adding 5 and 7 therefore means joining, while adding 5 alone changes nothing
// beyond the list. The edited topic gets the id 1 because the message names no other.
test.each([
  [new Api.MessageActionChatEditTitle({ title: 'New' }), { '@type': 'updateChat', chat: { title: 'New' } }],
  [new Api.MessageActionChatEditPhoto({ photo }), { '@type': 'updateChat', chat: { avatarHash: '55' } }],
  [new Api.MessageActionChatAddUser({ users: [5n, 7n] }), { '@type': 'updateChatJoin', id: CHAT_ID }],
  [new Api.MessageActionChatAddUser({ users: [5n] }), undefined],
  [new Api.MessageActionChatDeleteUser({ userId: 7n }), { chat: { isForbidden: true, isNotJoined: true } }],
  [new Api.MessageActionTopicEdit({ title: 'New' }), { '@type': 'updateTopic', topicId: 1 }],
  [new Api.MessageActionPaymentSent({ currency: 'USD' }), { '@type': 'updatePaymentStateCompleted' }],
])('$className changes more than the list of messages', (action, change) => {
  // The channel has to be on record, since a new photo is also stored there, as the last check
  // shows.
  addEntitiesToLocalDb([makeProtocolChannel({ id: CHANNEL_ID })]);
  const [message, ...changes] = convert(serviceOf(action));
  expect(message).toMatchObject({ '@type': 'newMessage' });
  expect(changes).toMatchObject(change ? [change] : []);
  const isPhoto = action instanceof Api.MessageActionChatEditPhoto;
  expect(localDb.chats[CHAT_ID]?.photo).toBeInstanceOf(isPhoto ? Api.ChatPhoto : Api.ChatPhotoEmpty);
});

// Only post 2 is on record, so it goes at once, together with the photo that it announced. Posts 1
// and 3 follow after a second.
test('posts that are not in the record store are deleted a moment later: they may have been sent just now', () => {
  convert(serviceOf(new Api.MessageActionChatEditPhoto({ photo }), 2));
  const deletion = { channelId: CHANNEL_ID, messages: [1, 2, 3], pts: 3, ptsCount: 3 };
  expect(convert(new Api.UpdateDeleteChannelMessages(deletion))).toEqual([
    { '@type': 'deleteMessages', ids: [2], chatId: CHAT_ID },
    { '@type': 'deleteProfilePhotos', ids: ['55'], chatId: CHAT_ID },
  ]);
  vi.advanceTimersByTime(1000);
  expect(readTold().at(-1)).toEqual({ '@type': 'deleteMessages', ids: [1, 3], chatId: CHAT_ID });
});

// 30 days are 2,592,000,000 ms, more than the 2,147,483,647 ms that a single `setTimeout` can
// hold, so a plain timer would fire at once. The last case ends at the largest signed 32-bit
// number, which stands for no end at all.
test.each([
  ['30 days', 2_592_000, true],
  ['a second', 1, true],
  ['ever', 2_147_483_647 - NOW, false],
])('a chat that is muted for %s is heard again exactly then', (_, seconds, isHeardAgain) => {
  const notifySettings = new Api.PeerNotifySettings({ muteUntil: NOW + seconds });
  const peer = new Api.NotifyPeer({ peer: peerId });
  expect(convert(new Api.UpdateNotifySettings({ peer, notifySettings }))).toMatchObject([{ isMuted: true }]);
  // One millisecond before the end there is still only the update about muting. The next
  // millisecond has to bring the other.
  vi.advanceTimersByTime(seconds * 1000 - 1);
  expect(readTold()).toHaveLength(1);
  vi.advanceTimersByTime(1);
  expect(readTold().slice(1)).toEqual(
    isHeardAgain ? [{ '@type': 'updateNotifyExceptions', chatId: CHAT_ID, isMuted: false }] : [],
  );
});

// The first timer would fire after 10 seconds. The silence at 15 seconds shows that the second
// call removed it.
test('a later setting replaces the timer of an earlier one', () => {
  scheduleChatUnmute(CHAT_ID, NOW + 10);
  scheduleChatUnmute(CHAT_ID, NOW + 20);
  vi.advanceTimersByTime(15_000);
  expect(readTold()).toEqual([]);
  // Without a time the call only cancels. By 30 seconds the timer for 20 would have fired.
  scheduleChatUnmute(CHAT_ID);
  vi.advanceTimersByTime(15_000);
  expect(readTold()).toEqual([]);
});

const otherChannel = makeProtocolChannel({ id: 5555555555n, title: 'Other' });
// An empty list and a missing one have different results: the first resets the messages, the
// second does nothing.
test.each([
  [
    'its own record',
    [otherChannel, makeProtocolChannel({ id: CHANNEL_ID, left: true })],
    ['updateChat', 'updateChatLeave'],
  ],
  ['no record of another', [otherChannel], []],
  ['a fresh start without records', [], ['resetMessages']],
  ['nothing without a list', undefined, []],
])('a changed channel gets %s', (_, entities, names) => {
  const updates = convert(new Api.UpdateChannel({ channelId: CHANNEL_ID }), entities);
  expect(updates.map((update) => update['@type'])).toEqual(names);
  // Guards against taking the record of the other channel in the same list.
  for (const update of updates) expect(update).toMatchObject({ id: CHAT_ID });
});

// A record marked `min` is incomplete, so the lack of `contact` in it doesn't prove that the user
// is no contact. The settings are told in each case.
test.each([
  ['a contact', { contact: true }, [{ '@type': 'updateUser', id: '8', user: { isContact: true } }]],
  ['no contact', {}, [{ '@type': 'deleteContact', id: '8' }]],
  ['known only a little', { min: true }, []],
])('new settings of a chat with somebody who is %s change the bar above it, and nobody else', (_, fields, updates) => {
  const users = [new Api.User({ id: 5n, self: true }), new Api.User({ id: 8n, ...fields })];
  const settings = new Api.PeerSettings({ reportSpam: true });
  // Arrays have to match in length too, so an additional update about user 5 would fail here.
  expect(
    convert(new Api.UpdatePeerSettings({ peer: new Api.PeerUser({ userId: 8n }), settings }), users),
  ).toMatchObject([...updates, { '@type': 'updateChat', id: '8', chat: { settings: { canReportSpam: true } } }]);
});

test('contacts keep the names that the account gave them', () => {
  // A function, because `convert` writes to the update it gets and each conversion should have a
  // fresh one.
  const rename = () => new Api.UpdateUserName({ userId: 5n, firstName: 'Bob', lastName: '', usernames: [] });
  expect(convert(rename())).toEqual([
    { '@type': 'updateUser', id: '5', user: { firstName: 'Bob', lastName: undefined, usernames: [] } },
  ]);
  // From here on the user is a contact on record, so the new name is left out and only the
  // usernames pass.
  addEntitiesToLocalDb([new Api.User({ id: 5n, contact: true })]);
  expect(convert(rename())).toEqual([{ '@type': 'updateUser', id: '5', user: { usernames: [] } }]);
});

// The cases are a valid list, a time that isn't a number, a missing list, and text that isn't
// JSON. The last one must not throw, as the text comes from another client.
test.each([
  ['{"a":[{"t":0},{"t":0.5}]}', [0, 0.5]],
  ['{"a":[{"t":"soon"}]}', undefined],
  ['{}', undefined],
  ['{', undefined],
])('an interaction that another client describes as %s is played only if it makes sense', (data, timestamps) => {
  const interaction = new Api.DataJSON({ data });
  const action = new Api.SendMessageEmojiInteraction({ emoticon: '🎉', msgId: 3, interaction });
  expect(convert(new Api.UpdateUserTyping({ userId: 5n, action }))).toEqual(
    timestamps
      ? [{ '@type': 'updateStartEmojiInteraction', id: '5', emoji: '🎉', messageId: 3, interaction: { timestamps } }]
      : [],
  );
});
