/*
 * Checks how protocol objects turn into the records that the page keeps. Most cases use
 * toMatchObject and so fix just the fields they list, while the username and folder cases compare
 * the whole result. Where a new record is spread over an older one, the test acts out a merge: a
 * key with the value undefined wipes the old value, and a missing key leaves it. The clock stands
 * still during each test, because mutes and typing times depend on it.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { makeProtocolChannel } from '../../../../test/protocolObjects';
import { Api } from '../../kordex';
import {
  toAppChat,
  toAppChatFolder,
  toAppChatFromDialog,
  toAppChatMember,
  toAppTopic,
  toAppTypingStatus,
  toAppUsernames,
} from './chats';

const NOW = 1_700_000_000;

// With a frozen clock, NOW and NOW + 1 lie exactly on the two sides of the mute limit, however
// long a test runs.
beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
});
afterEach(() => {
  vi.useRealTimers();
});

// The expected ids show how the kinds stay apart in one id space: user 42 is '42', basic group 5
// is '-5' and channel 1234567890 is '-1001234567890'.
describe('one record for every kind of chat', () => {
  const photo = new Api.ChatPhotoEmpty();
  const restriction = { reason: 'terms', text: 'Not available' };

  test.each([
    [
      'a user without a first name',
      new Api.User({ id: 42n, lastName: 'Duck' }),
      {
        id: '42',
        type: 'chatTypePrivate',
        title: 'Duck',
      },
    ],
    ['a nameless user', new Api.User({ id: 42n }), { title: '' }],
    [
      'a group that became a supergroup',
      new Api.Chat({
        id: 5n,
        title: 'Pond',
        photo,
        migratedTo: new Api.InputChannel({ channelId: 1234567890n, accessHash: 8n }),
      }),
      { id: '-5', type: 'chatTypeBasicGroup', migratedTo: { chatId: '-1001234567890', accessHash: '8' } },
    ],
    [
      'a supergroup',
      makeProtocolChannel({ megagroup: true, maxStoryId: 3 }),
      {
        id: '-1001234567890',
        type: 'chatTypeSuperGroup',
        accessHash: '9',
        hasStories: true,
      },
    ],
    [
      'a channel that is restricted everywhere',
      makeProtocolChannel({
        restricted: true,
        restrictionReason: [new Api.RestrictionReason({ platform: 'all', ...restriction })],
      }),
      { isRestricted: true, restrictionReason: restriction },
    ],
    [
      'a group that removed the user',
      new Api.ChatForbidden({ id: 5n, title: 'Pond' }),
      { id: '-5', isForbidden: true },
    ],
    [
      'a channel that removed the user',
      new Api.ChannelForbidden({ id: 5n, accessHash: 1n, title: 'Pond' }),
      {
        type: 'chatTypeChannel',
        isRestricted: true,
        hasStories: false,
      },
    ],
  ])('%s', (_, entity, expected) => {
    expect(toAppChat(entity)).toMatchObject(expected);
  });

  test('a record without a ban or right ends it on the page, but fields that records may leave out stay', () => {
    // The restricted flag is set, but the only reason is for a platform other than 'all', so no
    // restriction must result.
    const restrictedElsewhere = makeProtocolChannel({
      restricted: true,
      restrictionReason: [new Api.RestrictionReason({ platform: 'other', ...restriction })],
    });
    // Only the member count may survive the new record; the other six values have to go.
    const known = {
      membersCount: 9,
      avatarHash: '77',
      isRestricted: true,
      fakeType: 'scam',
      emojiStatus: { documentId: '5' },
      adminRights: { banUsers: true },
      currentUserBannedRights: { sendMessages: true },
    };
    // membersCount survives because toAppChat omits that key when the channel brings no count. The
    // other keys are there with undefined, and the spread copies them over the old values.
    expect({ ...known, ...toAppChat(restrictedElsewhere) }).toMatchObject({
      membersCount: 9,
      avatarHash: undefined,
      isRestricted: undefined,
      fakeType: undefined,
      emojiStatus: undefined,
      adminRights: undefined,
      currentUserBannedRights: undefined,
    });

    const group = new Api.Chat({ id: 5n, title: 'Pond', photo });
    const removed = toAppChat(new Api.ChatForbidden({ id: 5n, title: 'Pond' }));
    // The account is back in the group, so the later record has to lift the mark that the
    // ChatForbidden record left.
    expect({ ...removed, ...toAppChat(group) }.isForbidden).toBeUndefined();
    // An empty chat has nothing to show, so no record comes out that could overwrite a known one.
    expect(toAppChat(new Api.ChatEmpty({ id: 5n }))).toBeUndefined();
  });
});

test('the old single username comes first and can be edited', () => {
  const usernames = [new Api.Username({ username: 'drake' })];
  expect(toAppUsernames({ username: 'duck', usernames })).toEqual([
    { username: 'duck', isActive: true, isEditable: true },
    { username: 'drake' },
  ]);
  expect(toAppUsernames({})).toBeUndefined();
});

// A mute ends in the very second of muteUntil: the comparison is strict, so at NOW itself the chat
// is no longer muted. The silent flag mutes without a date.
test.each([
  ['muted for another second', { muteUntil: NOW + 1 }, { isMuted: true, muteUntil: NOW + 1 }],
  ['muted in the past', { muteUntil: NOW }, { isMuted: false, muteUntil: NOW }],
  ['silent', { silent: true }, { isMuted: true }],
])('a dialog that is %s', (_, settings, expected) => {
  const dialog = new Api.Dialog({
    peer: new Api.PeerChannel({ channelId: 1234567890n }),
    unreadCount: 4,
    folderId: 0,
    notifySettings: new Api.PeerNotifySettings(settings),
  });
  const chat = toAppChatFromDialog(dialog, makeProtocolChannel());
  expect(chat).toMatchObject({ id: '-1001234567890', title: 'Weather', unreadCount: 4, ...expected });
  // folderId 0 and the absent unread mark must arrive as keys with undefined, or the old 1 and
  // true would survive the spread.
  expect({ folderId: 1, hasUnreadMark: true, ...chat }).toMatchObject({
    folderId: undefined,
    hasUnreadMark: undefined,
  });
});

test('a topic without settings of its own does not say whether it is muted', () => {
  const fields = { id: 7, title: 'Food', fromId: new Api.PeerUser({ userId: 42n }) };
  const topic = toAppTopic(new Api.ForumTopic({ ...fields, notifySettings: new Api.PeerNotifySettings() }));
  expect(topic).toMatchObject({ id: 7, fromId: '42' });
  // Unlike false, undefined leaves the decision to the general settings.
  expect(topic?.isMuted).toBeUndefined();
});

// The banned member is a channel, so its id has to come from peer; the other two rows have a plain
// userId.
test.each([
  [
    new Api.ChannelParticipantBanned({
      peer: new Api.PeerChannel({ channelId: 1234567890n }),
      kickedBy: 3n,
      date: 9,
      bannedRights: new Api.ChatBannedRights({ sendMessages: true, untilDate: 5 }),
    }),
    {
      userId: '-1001234567890',
      kickedByUserId: '3',
      bannedRights: { sendMessages: true, untilDate: 5 },
      joinedDate: 9,
    },
  ],
  [
    new Api.ChannelParticipantCreator({
      userId: 42n,
      adminRights: new Api.ChatAdminRights({ banUsers: true }),
      rank: 'Boss',
    }),
    { userId: '42', isOwner: true, adminRights: { banUsers: true }, customTitle: 'Boss' },
  ],
  [
    new Api.ChatParticipantAdmin({ userId: 42n, inviterId: 3n, date: 9 }),
    {
      userId: '42',
      inviterId: '3',
      joinedDate: 9,
      isAdmin: true,
    },
  ],
])('member %#', (participant, expected) => {
  expect(toAppChatMember(participant)).toMatchObject(expected);
});

describe('typing', () => {
  const fromId = new Api.PeerUser({ userId: 42n });

  test.each([
    [new Api.SendMessageTypingAction(), { action: 'lng_user_typing', userId: '42', timestamp: NOW * 1000 }],
    [new Api.SendMessageEmojiInteractionSeen({ emoticon: '🎉' }), { emoji: '🎉' }],
  ])('%#', (action, expected) => {
    expect(toAppTypingStatus(new Api.UpdateChatUserTyping({ chatId: 5n, fromId, action }))).toMatchObject(expected);
  });

  test('the end of typing gives no record, and in a private chat the record names no user', () => {
    const action = new Api.SendMessageCancelAction();
    expect(toAppTypingStatus(new Api.UpdateUserTyping({ userId: 42n, action }))).toBeUndefined();
    const typing = new Api.UpdateUserTyping({ userId: 42n, action: new Api.SendMessageTypingAction() });
    // The update's userId names the private chat itself, so the record has no separate user.
    expect(toAppTypingStatus(typing)).not.toHaveProperty('userId');
  });
});

test('a folder names its chats by id and only the rules that are set', () => {
  const user = new Api.InputPeerUser({ userId: 42n, accessHash: 1n });
  // Three inputs don't pass through as they are: contacts is false and drops out, the empty peer
  // gives no id, and the missing broadcasts flag becomes channels: false.
  const folder = toAppChatFolder(
    new Api.DialogFilter({
      id: 2,
      title: 'Ducks',
      bots: true,
      contacts: false,
      pinnedPeers: [user, new Api.InputPeerEmpty()],
      includePeers: [new Api.InputPeerChat({ chatId: 5n })],
      excludePeers: [],
    }),
  );
  expect(folder).toEqual({
    id: 2,
    title: 'Ducks',
    bots: true,
    channels: false,
    pinnedChatIds: ['42'],
    includedChatIds: ['-5'],
    excludedChatIds: [],
  });
});
