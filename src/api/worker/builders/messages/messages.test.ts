/*
 * Checks the message records that messageRecordOf builds, the count of large emoji, and the choice
 * of messages whose media is kept. The clock is frozen and user 7 is signed in before each test,
 * because the scheduled flag depends on the time and the sender on the own user. Most inputs come
 * from makeMessage, where a case names just the fields it is about.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { makeProtocolDocument, makeProtocolPhoto } from '../../../../../test/protocolObjects';
import { emojiOnlyCountOf } from '../../../../shared/localMessages/emojiOnlyCount';
import { Api } from '../../../kordex';
import { storeOwnUserId } from '../../ownUser';
import { hasStorableMedia, messageRecordOf } from './messages';

const NOW = 1_700_000_000;
const ME = new Api.PeerUser({ userId: 7n });
const CHANNEL = new Api.PeerChannel({ channelId: 1234567890n });

beforeEach(() => {
  // The fake clock takes milliseconds, while message dates are in seconds. As it stands still, the
  // dates around the ten-second margin can be compared exactly.
  vi.useFakeTimers({ now: NOW * 1000 });
  // Must be the user of ME, or the notes to oneself wouldn't be recognised.
  storeOwnUserId('7');
});
afterEach(() => {
  vi.useRealTimers();
  // The own user id outlives a test, so it is cleared here along with the clock.
  storeOwnUserId(undefined);
});

type MessageFields = Partial<ConstructorParameters<typeof Api.Message>[0]>;

/**
 * Fields given by a case replace the defaults: an empty text in CHANNEL, with no fromId and dated
 * now.
 */
function makeMessage(fields: MessageFields = {}) {
  return new Api.Message({ id: 5, date: NOW, peerId: CHANNEL, message: '', ...fields });
}

describe('who wrote a message', () => {
  const fwdFrom = new Api.MessageFwdHeader({ date: 1, channelPost: 9, savedFromPeer: CHANNEL });

  // A case without fromId falls back on the chat or, for an own channel post, on the own user.
  // Naming the sender ends the special treatment of a note: without the out flag it isn't
  // outgoing.
  test.each([
    ['a note to oneself', { peerId: ME }, { isOutgoing: true, senderId: '7' }],
    ['a note forwarded to oneself', { peerId: ME, fwdFrom }, { isOutgoing: false, senderId: '7' }],
    ['a note that names its sender', { peerId: ME, fromId: ME }, { isOutgoing: false }],
    ['a message sent', { out: true, fromId: ME }, { isOutgoing: true, senderId: '7' }],
    ['an own channel post', { out: true, post: true }, { isOutgoing: false, senderId: '7' }],
    ['a channel post of others', { post: true }, { isOutgoing: false, senderId: '-1001234567890' }],
  ])('%s', (_, fields, expected) => {
    expect(messageRecordOf(makeMessage(fields))).toMatchObject(expected);
  });

  test('a post saved from a channel links there, except in the own chat', () => {
    const isLinked = (peerId: Api.TypePeer) =>
      messageRecordOf(makeMessage({ peerId, fwdFrom }))?.forwardInfo?.isLinkedChannelPost;
    // The header is the same in both messages, so the chat alone makes the difference.
    expect([isLinked(CHANNEL), isLinked(ME)]).toEqual([true, false]);
  });
});

// The first two cases pin the margin as exclusive: NOW + 10 isn't later than now plus 10, NOW + 11
// is.
test.each([
  ['in ten seconds', { date: NOW + 10 }, { isScheduled: false }],
  ['later than that', { date: NOW + 11 }, { isScheduled: true }],
  ['edited', { editDate: 9 }, { isEdited: true, editDate: 9 }],
  ['edited unseen', { editDate: 9, editHide: true }, { isEdited: false }],
  ['protected', { noForwards: true }, { isProtected: true, isForwardingAllowed: false }],
  ['a picture of an album', { groupedId: 3n, ...photoMedia() }, { groupedId: '3', isInAlbum: true }],
  ['a file of an album', { groupedId: 3n, ...fileMedia() }, { groupedId: '3', isInAlbum: false }],
  [
    'taking the keyboard away',
    { replyMarkup: new Api.ReplyKeyboardHide({ selective: true }) },
    { shouldHideKeyboardButtons: true, isHideKeyboardSelective: true },
  ],
])('a message %s', (_, fields: MessageFields, expected) => {
  expect(messageRecordOf(makeMessage(fields))).toMatchObject(expected);
});

test('a plain message has no fields that are undefined', () => {
  // toStrictEqual, unlike toEqual, fails on keys that hold undefined, which is the point of this
  // test. The sender is the channel, as the message names nobody.
  expect(messageRecordOf(makeMessage({ message: 'Hello' }))).toStrictEqual({
    id: 5,
    chatId: '-1001234567890',
    content: { text: { text: 'Hello' } },
    date: NOW,
    senderId: '-1001234567890',
    isOutgoing: false,
    isScheduled: false,
    isEdited: false,
    isProtected: false,
    isForwardingAllowed: true,
    hasUnreadMention: false,
  });
  expect(messageRecordOf(new Api.MessageEmpty({ id: 5 }))).toBeUndefined();
});

test('emoji are large only when they stand alone', () => {
  const text = { text: '😀😀' };
  // Offsets count UTF-16 units and each of these emoji takes two, so the entity covers the first
  // emoji only.
  const bold = { type: 'MessageEntityBold', offset: 0, length: 2 } as const;
  const custom = { type: 'MessageEntityCustomEmoji', offset: 0, length: 2, documentId: '1' } as const;

  expect(emojiOnlyCountOf({ text }, undefined)).toBe(2);
  expect(emojiOnlyCountOf({ text: { ...text, entities: [custom] } }, undefined)).toBe(2);
  // Custom emoji alone keep the count; one formatting entity among them is enough to lose it.
  expect(emojiOnlyCountOf({ text: { ...text, entities: [custom, bold] } }, undefined)).toBeUndefined();
  expect(emojiOnlyCountOf({ text, game: undefined }, '3')).toBeUndefined();
  expect(emojiOnlyCountOf({ text, storyData: { id: 1, peerId: '7' } }, undefined)).toBeUndefined();
});

// A file on a page is kept only if it is a video, hence the two document cases that differ just in
// mime type.
test.each([
  ['a picture', photoMedia(), true],
  ['a page with a picture', pageMedia({ photo: makeProtocolPhoto() }), true],
  ['a page with a video', pageMedia({ document: makeProtocolDocument({ mimeType: 'video/mp4' }) }), true],
  ['a page with a file', pageMedia({ document: makeProtocolDocument() }), false],
  ['no media', {}, false],
])('the store keeps the media of %s: %#', (_, fields, isStorable) => {
  expect(hasStorableMedia(makeMessage(fields))).toBe(isStorable);
});

/**
 * This and the next two helpers are called while the tables above are being built. That works
 * because function declarations are hoisted; as constants they would throw there.
 */
function photoMedia() {
  return { media: new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() }) };
}

function fileMedia() {
  return { media: new Api.MessageMediaDocument({ document: makeProtocolDocument() }) };
}

function pageMedia(fields: { photo?: Api.TypePhoto; document?: Api.TypeDocument }) {
  const webpage = new Api.WebPage({ url: 'https://a.example', displayUrl: 'a.example', ...fields });
  return { media: new Api.MessageMediaWebPage({ webpage }) };
}
