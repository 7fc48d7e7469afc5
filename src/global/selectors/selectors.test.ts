/*
 * Checks the selectors of this folder against small states that are built by the makers and then
 * extended with the fields a test needs. Most tests run a selector for several inputs and compare
 * the results in one go, with tables where only a few fields differ. Besides plain results they
 * cover missing records, the order in which rules apply, and the identity of returned lists, on
 * which rendering depends.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { RightColumnContent } from '../../shared/enums';
import type {
  AppChat,
  AppChatFolder,
  AppChatMember,
  AppMessage,
  AppMessageContent,
  AppSticker,
  AppStickerSet,
  AppUserStatus,
} from '../../shared/types';
import type { GlobalState, TabState, UserSettings } from '../types';
import {
  buildApiPrivacyRules,
  selectAnimatedEmoji,
  selectCanAutoLoadMedia,
  selectCanForwardToChat,
  selectCanInviteToChat,
  selectCanManage,
  selectCanReportChat,
  selectCanShareFolder,
  selectChatByUsername,
  selectChatListType,
  selectChatOnlineCount,
  selectIsChatPinned,
  selectIsCurrentUserPremium,
  selectIsDocumentGroupSelected,
  selectMessageCustomEmojiSets,
  selectMessageIdsByGroupId,
  selectMessageLink,
  selectOutgoingStatus,
  selectPeerFirstUnreadStoryId,
  selectPremiumGiftSticker,
  selectRightColumnContent,
  selectShouldTranslateChat,
  selectStickerSet,
  selectThreadReplyInfo,
  selectUserByPhoneNumber,
} from '.';

/**
 * The digits after -100 appear in the expected link to a message, so the two have to be changed
 * together.
 */
const GROUP_ID = '-1001234567890';
const CHANNEL_ID = '-1009876543210';
const MAIN = CHAT_MAIN_THREAD_ID;

/**
 * Puts one tab into the state. As byTabId is set after the other fields, it replaces any that was
 * passed in with them.
 */
function makeGlobalWithTab(tabFields: Partial<TabState>, fields: Parameters<typeof makeGlobal>[0] = {}) {
  const tab = makeTab(tabFields);
  return makeGlobal({ ...fields, byTabId: { [tab.id]: tab } });
}

test('online members are counted from the list, unless it only has the first page', () => {
  // All three users get this status, including the current user with the id 1.
  const online: AppUserStatus = { type: 'userStatusOnline', expires: 1 };
  const countOnline = (membersCount: number) => {
    const users = Array.from({ length: 3 }, (_, index) => makeUser({ id: String(index + 1) }));
    // Only the first three members have a user record and a status; the others merely make the
    // list longer.
    const members = Array.from({ length: membersCount }, (_, index): AppChatMember => ({ userId: String(index + 1) }));
    const global = makeGlobal({ currentUserId: '1', users, chats: [makeChat({ id: GROUP_ID })] });
    const statusesById = Object.fromEntries(users.map(({ id }) => [id, online]));
    const fullInfoById = { [GROUP_ID]: { members, onlineCount: 77 } };
    return selectChatOnlineCount(
      { ...global, users: { ...global.users, statusesById }, chats: { ...global.chats, fullInfoById } },
      global.chats.byId[GROUP_ID],
    );
  };
  // Of the three who are online the current user is left out, which gives 2. A list of exactly 200
  // members is taken for a first page, so the onlineCount of 77 is used instead. With 199 or 201
  // members the list itself is counted.
  expect([countOnline(199), countOnline(200), countOnline(201)]).toEqual([2, 77, 2]);
});

test('selecting lists, pins and folders works for missing ones, too', () => {
  const chats = [makeChat({ id: '-1' }), makeChat({ id: '-2', folderId: ARCHIVED_FOLDER_ID }), makeChat({ id: '-3' })];
  const initial = makeGlobal({ chats });
  // The chat -9 is in the active list but has no record, while -3 has a record but is in no list.
  // Both have to end up without a list type.
  const global = {
    ...initial,
    chats: {
      ...initial.chats,
      listIds: { active: ['-1', '-9'], archived: ['-2'] },
      orderedPinnedIds: { active: ['-1'], archived: ['-2'] },
    },
  };

  expect(['-1', '-2', '-3', '-9'].map((id) => selectChatListType(global, id))).toEqual([
    'active',
    'archived',
    undefined,
    undefined,
  ]);
  // The pin belongs to the active list, so it counts in the folder of all chats but not in the
  // archive. Folder 99 does not exist and gives false instead of an error.
  expect([ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, 99].map((id) => selectIsChatPinned(global, '-1', id))).toEqual([
    true,
    false,
    false,
  ]);
});

test('phone numbers and usernames are found in any format', () => {
  const user = makeUser({ phoneNumber: '1234567' });
  const chat = makeChat({ usernames: [{ username: 'Anglers' }] });
  const global = makeGlobal({ users: [user], chats: [chat], currentUserId: '99' });
  // Without the plus sign, spaces, brackets and hyphen, the number is 1234567, as stored for the
  // user.
  expect(selectUserByPhoneNumber(global, '+1 (23) 45-67')).toBe(user);
  expect(selectChatByUsername(global, 'anglerS')).toBe(chat);
  // The current user 99 has no record here, which has to count as not being premium.
  expect(selectIsCurrentUserPremium(global)).toBe(false);
});

test.each<[string, Partial<AppChat>, boolean]>([
  ['a creator', { isCreator: true }, true],
  ['an admin with the right', { adminRights: { inviteUsers: true } }, true],
  ['an admin without it', { adminRights: { pinMessages: true } }, false],
  ['everybody in a public group', { usernames: [{ username: 'a' }] }, true],
  ['nobody if an admin has to approve new members', { usernames: [{ username: 'a' }], isJoinRequest: true }, false],
  [
    'nobody in a basic group that once was public',
    { type: 'chatTypeBasicGroup', usernames: [{ username: 'a' }] },
    false,
  ],
  ['nobody in a group that was converted', { isCreator: true, migratedTo: { chatId: '-5' } }, false],
])('inviting people and sharing a folder with the chat: %s', (_title, fields, canInvite) => {
  // Each row changes only the fields that matter. The last two show that being public does not
  // help in a basic group, and that being the creator does not help once the group has been
  // converted.
  const chat = makeChat(fields);
  const folder: AppChatFolder = {
    id: 2,
    title: '',
    includedChatIds: [],
    excludedChatIds: [],
    pinnedChatIds: [chat.id],
  };
  // Folder 2 holds just the chat, so it can be shared exactly if the user can invite people there.
  // Folder 3 also includes bots by type, folder 4 excludes a chat, and folder 5 does not exist;
  // these three can't be shared whatever the rights are.
  const folders = { 2: folder, 3: { ...folder, bots: true }, 4: { ...folder, excludedChatIds: ['-7'] } };
  const global = makeGlobal({ chats: [chat], chatFolders: { byId: folders, invites: {} } });
  expect(selectCanInviteToChat(global, chat.id)).toBe(canInvite);
  expect([2, 3, 4, 5].map((id) => selectCanShareFolder(global, id))).toEqual([canInvite, false, false, false]);
});

test.each<[string, Partial<AppChat>, boolean, boolean]>([
  ['a contact', { id: '2' }, true, true],
  ['a stranger', { id: '3' }, false, true],
  ['oneself', { id: '1' }, false, false],
  ['an own group', { isCreator: true }, true, true],
  ['an own group after leaving it', { isCreator: true, isNotJoined: true }, false, true],
  ['a group of others', {}, false, true],
])('managing and reporting %s', (_title, fields, canManage, canReport) => {
  // The current user is 1, so the row with that id is the chat with oneself, which can be neither
  // managed nor reported. User 2 differs from user 3 only in being a contact, and that alone
  // decides about managing.
  const users = [makeUser({ id: '1' }), makeUser({ id: '2', isContact: true }), makeUser({ id: '3' })];
  const chat = makeChat(fields);
  const global = makeGlobal({ currentUserId: '1', users, chats: [chat] });
  // Leaving an own group takes away managing but not reporting, so the two results have to be
  // derived separately.
  expect([selectCanManage(global, chat.id), selectCanReportChat(global, chat.id)]).toEqual([canManage, canReport]);
});

const photo: AppMessageContent = { photo: { id: 'p', sizes: [] } };

test.each<[string, string, AppMessageContent, Partial<UserSettings>, boolean]>([
  ['photo in a group', GROUP_ID, photo, {}, true],
  ['photo in a group, turned off', GROUP_ID, photo, { canAutoLoadPhotoInGroups: false }, true],
  [
    'photo in a group, turned off for contacts too',
    GROUP_ID,
    photo,
    { canAutoLoadPhotoInGroups: false, canAutoLoadPhotoFromContacts: false },
    false,
  ],
  ['photo of a contact, turned off', '2', photo, { canAutoLoadPhotoFromContacts: false }, false],
  ['file of a contact', '2', { voice: { id: 'v', duration: 1 } }, {}, false],
  ['plain text', '2', {}, {}, true],
])('automatic download: %s', (_title, chatId, content, settings, expected) => {
  // The sender is the contact 2 in every row, also in the group. That is why turning off photos in
  // groups is not enough to stop the download: the setting for contacts still allows it until it
  // is turned off as well.
  const global = makeGlobal({ users: [makeUser({ id: '2' })], chats: [makeChat({ id: chatId })] });
  const state: GlobalState = {
    ...global,
    contactList: { userIds: ['2'] },
    settings: { ...global.settings, byKey: { ...global.settings.byKey, ...settings } },
  };
  // A message without media counts as loadable, as the row with plain text shows, whereas the
  // voice message is refused with the settings left at their defaults.
  expect(selectCanAutoLoadMedia(state, makeMessage({ chatId, senderId: '2', content }))).toBe(expected);
});

test('messages can only be forwarded to chats that allow all their types', () => {
  // The target forbids photos only. The second message has a text and a photo, so one forbidden
  // type is enough to refuse it.
  const target = makeChat({ id: '-5', defaultBannedRights: { sendPhotos: true } });
  const messages = [makeMessage({ id: 1 }), makeMessage({ id: 2, content: { text: { text: 'Look' }, ...photo } })];
  // The messages lie in GROUP_ID, from where they are forwarded, and only the target has a chat
  // record.
  const canForward = (forwardMessages: TabState['forwardMessages'], chatId = target.id) => {
    const messagesState = makeHistory(GROUP_ID, messages);
    const global = makeGlobalWithTab({ forwardMessages }, { chats: [target], messages: messagesState });
    return selectCanForwardToChat(global, chatId);
  };

  expect(canForward({ fromChatId: GROUP_ID, messageIds: [1] })).toBe(true);
  // Message 1 alone is accepted, but together with message 2 the whole selection is refused: there
  // is no partial forwarding.
  expect(canForward({ fromChatId: GROUP_ID, messageIds: [1, 2] })).toBe(false);
  // A story has no message ids and is still accepted. An unknown target such as -6 is refused, and
  // so is a forward that has neither messages nor a story.
  expect(canForward({ fromChatId: GROUP_ID, storyId: 3 })).toBe(true);
  expect(canForward({ fromChatId: GROUP_ID, storyId: 3 }, '-6')).toBe(false);
  expect(canForward({})).toBe(false);
});

test.each<[string, Partial<AppMessage>, boolean, ReturnType<typeof selectOutgoingStatus>]>([
  ['read', { id: 10 }, false, 'read'],
  ['sent', { id: 11 }, false, 'succeeded'],
  ['scheduled', { id: 10 }, true, 'succeeded'],
  ['on its way', { id: 9.5, sendingState: 'messageSendingStatePending' }, false, 'pending'],
  ['failed', { id: 9.5, sendingState: 'messageSendingStateFailed' }, false, 'failed'],
])('the status of a message that is %s', (_title, fields, isScheduled, status) => {
  // Everything up to 10 has been read by the others. Message 10 is therefore read and 11 is not,
  // but a scheduled message with the id 10 must not count as read. The id 9.5 lies below the limit
  // too, so the sending state has to be checked before the comparison.
  const global = makeGlobal({ chats: [makeChat({ lastReadOutboxMessageId: 10 })] });
  expect(selectOutgoingStatus(global, makeMessage(fields), isScheduled)).toBe(status);
});

test('what others have read in one topic is still unread in the next', () => {
  const global = makeGlobal({
    chats: [makeChat({ id: GROUP_ID, isForum: true })],
    messages: {
      byChatId: {
        [GROUP_ID]: {
          byId: {},
          threadsById: {
            7: { threadInfo: { isCommentsInfo: false, chatId: GROUP_ID, threadId: 7, lastReadOutboxMessageId: 20 } },
          },
        },
      },
      sponsoredByChatId: {},
    },
  });
  // Message 15 is placed in a topic by what it replies to. Topic 7 has been read up to 20, so 15
  // is read there. Nothing is known about topic 8, and the progress of topic 7 must not be applied
  // to it.
  const statusIn = (replyToMsgId: number) => {
    const replyInfo = { type: 'message', replyToMsgId, isForumTopic: true } as const;
    return selectOutgoingStatus(global, makeMessage({ id: 15, chatId: GROUP_ID, replyInfo }));
  };
  expect([7, 8].map(statusIn)).toEqual(['read', 'succeeded']);
});

test('links contain the username or number of the chat, then thread and message', () => {
  const global = makeGlobal({
    chats: [
      makeChat({ id: GROUP_ID }),
      makeChat({ id: CHANNEL_ID, usernames: [{ username: 'old' }, { username: 'news', isActive: true }] }),
    ],
  });
  // A chat without a username is given by its id without the leading -100, followed by the thread
  // and the message.
  expect(selectMessageLink(global, GROUP_ID, 7, 15)).toBe('https://vx.example/c/1234567890/7/15');
  // The active username is used although another one comes first in the list, and the main thread
  // is left out of the link.
  expect(selectMessageLink(global, CHANNEL_ID, MAIN, 15)).toBe('https://vx.example/news/15');
  // No link can be built for a chat that has no record.
  expect(selectMessageLink(global, '-1')).toBeUndefined();
});

test('a message in a thread replies to its first message by default', () => {
  const global = makeGlobal({ chats: [makeChat()] });
  const reply = { type: 'message', replyToMsgId: 9 } as const;
  // The main thread has no first message to reply to, so without an explicit reply there is
  // nothing to return.
  expect(selectThreadReplyInfo(global, GROUP_ID, MAIN)).toBeUndefined();
  expect(selectThreadReplyInfo(global, GROUP_ID, MAIN, reply)).toMatchObject({
    replyToMsgId: 9,
    replyToTopId: undefined,
  });
  expect(selectThreadReplyInfo(global, GROUP_ID, 7)).toMatchObject({ replyToMsgId: 7, replyToTopId: 7 });
  // An explicit reply replaces only the message that is answered; the thread stays 7, so that the
  // message is still sent to it.
  expect(selectThreadReplyInfo(global, GROUP_ID, 7, reply)).toMatchObject({ replyToMsgId: 9, replyToTopId: 7 });
});

test.each([
  [undefined, 3],
  [3, 5],
  [4, 5],
  [5, undefined],
])('after story %s the first unread one is %s', (lastReadId, expected) => {
  const global = makeGlobal();
  // The peer has the stories 3 and 5. If nothing has been read, the first one is returned. After
  // 4, which is not in the list, the result is 5 all the same, so ids are compared rather than
  // looked up by position. After 5 nothing is left.
  const byPeerId = { 2: { byId: {}, orderedIds: [3, 5], pinnedIds: [], lastReadId } };
  expect(selectPeerFirstUnreadStoryId({ ...global, stories: { ...global.stories, byPeerId } }, '2')).toBe(expected);
});

test('stickers are found by emoji in both spellings, gifts by months, sets by name', () => {
  const makeSticker = (emoji: string) => ({ id: emoji, emoji }) as AppSticker;
  const makeSet = (fields: Partial<AppStickerSet>) => ({ id: '1', shortName: 'Cats', ...fields }) as AppStickerSet;
  // Only the keycaps 1 and 4 have a sticker, that is, the gifts for 1 and 12 months. The other
  // durations have to fall back to the first sticker.
  const gifts = [makeSticker('1\uFE0F\u20E3'), makeSticker('4\uFE0F\u20E3')];
  const cats = makeSet({});
  const initial = makeGlobal();
  const global: GlobalState = {
    ...initial,
    animatedEmojis: makeSet({ stickers: [makeSticker('❤\uFE0F')] }),
    premiumGifts: makeSet({ stickers: gifts }),
    stickers: { ...initial.stickers, setsById: { 1: cats, 2: makeSet({ id: '2' }) } },
  };

  // The sticker is stored with the variation selector and looked up without it.
  expect(selectAnimatedEmoji(global, '❤')?.id).toBe('❤\uFE0F');
  // 1 month finds the keycap 1 and 12 months the keycap 4. For 2 months there is no digit, and for
  // 24 months the digit 5 has no sticker, so both give the first gift.
  expect([1, 12, 2, 24].map((months) => selectPremiumGiftSticker(global, months))).toEqual([
    gifts[0],
    gifts[1],
    gifts[0],
    gifts[0],
  ]);
  // Both sets are called Cats, and the one that comes first in the record has to win, whatever the
  // case of the letters.
  expect(selectStickerSet(global, { shortName: 'cATS' })).toBe(cats);
  expect(selectStickerSet(global, { isMissing: true })).toBeUndefined();
});

test('for the same state, selectors return the same lists, so that nothing renders again', () => {
  // The two emoji get documents of their own but belong to the same sticker set.
  const entities = ['a', 'b'].map((documentId) => ({
    type: 'MessageEntityCustomEmoji' as const,
    offset: 0,
    length: 2,
    documentId,
  }));
  const message = makeMessage({ id: 1, groupedId: 'g', content: { text: { text: '🙂🙂', entities } } });
  const second = makeMessage({ id: 2, groupedId: 'g' });
  const initial = makeGlobalWithTab(
    { selectedMessages: { chatId: GROUP_ID, messageIds: [1] } },
    {
      messages: makeHistory(GROUP_ID, [message, second]),
    },
  );
  const stickerSetInfo = { id: 's', accessHash: '1' };
  // The second info is a copy with equal fields, so the single entry expected below shows that
  // sets are told apart by their id and not by object.
  const byId = { a: { stickerSetInfo } as AppSticker, b: { stickerSetInfo: { ...stickerSetInfo } } as AppSticker };
  const global = { ...initial, customEmojis: { ...initial.customEmojis, byId } };

  expect(selectMessageCustomEmojiSets(global, message)).toEqual([stickerSetInfo]);
  // Spreading makes a new global with the same parts, as happens after an unrelated change. The
  // check uses toBe, since an equal but new list would make components render again.
  expect(selectMessageCustomEmojiSets(global, message)).toBe(selectMessageCustomEmojiSets({ ...global }, message));
  // The initial state has no documents for these custom emoji, so the sets are not known yet.
  expect(selectMessageCustomEmojiSets(initial, message)).toBeUndefined();
  // For the second message the result must be the same value even though the custom emoji differ
  // between the two states.
  expect(selectMessageCustomEmojiSets(global, second)).toBe(selectMessageCustomEmojiSets(initial, second));

  expect(selectMessageIdsByGroupId(global, GROUP_ID, 'g')).toEqual([1, 2]);
  expect(selectMessageIdsByGroupId(global, GROUP_ID, 'g')).toBe(
    selectMessageIdsByGroupId({ ...global }, GROUP_ID, 'g'),
  );
  // Only message 1 of the album [1, 2] is selected, and a part of the album is not enough.
  expect(selectIsDocumentGroupSelected(global, GROUP_ID, 'g')).toBe(false);
});

test.each<[string, Partial<TabState>, boolean, RightColumnContent | undefined]>([
  ['nothing', {}, false, undefined],
  ['the profile', { isChatInfoShown: true }, false, RightColumnContent.ChatInfo],
  [
    'a search over the profile',
    { isChatInfoShown: true, localTextSearch: makeSearch(true) },
    false,
    RightColumnContent.Search,
  ],
  [
    'no search on a phone',
    { isChatInfoShown: true, localTextSearch: makeSearch(true) },
    true,
    RightColumnContent.ChatInfo,
  ],
  ['no closed search', { localTextSearch: makeSearch(false) }, false, undefined],
  ['stickers with an empty query', { stickerSearch: { query: '' } }, false, RightColumnContent.StickerSearch],
  [
    'the management',
    { management: { byChatId: { [GROUP_ID]: { isActive: true } } } },
    true,
    RightColumnContent.Management,
  ],
])('the right column shows %s', (_title, fields, isMobile, expected) => {
  // A row that sets no message list gets the one of the group. Without it, neither the profile nor
  // the management or a search could be found.
  const messageLists: TabState['messageLists'] = [{ chatId: GROUP_ID, threadId: MAIN, type: 'thread' }];
  expect(selectRightColumnContent(makeGlobalWithTab({ messageLists, ...fields }), isMobile)).toBe(expected);
});

/**
 * The key has to match the chat and thread of the open message list. This must stay a function
 * declaration: the table above calls it while the module is still being evaluated, when a constant
 * would not be initialized yet.
 */
function makeSearch(isActive: boolean) {
  return { byChatThreadKey: { [`${GROUP_ID}_${MAIN}`]: { isActive } } };
}

test.each<[string, Partial<AppChat>, Partial<TabState>, boolean]>([
  ['in a foreign language', { detectedLanguage: 'fr' }, {}, true],
  ['in a language the user reads', { detectedLanguage: 'de' }, {}, false],
  ['in the one that it would be translated into', { detectedLanguage: 'en' }, {}, false],
  ['of an unknown language', {}, {}, false],
  [
    'that the user asked to translate',
    {},
    { requestedTranslations: { byChatId: { [GROUP_ID]: { toLanguage: 'en' } } } },
    true,
  ],
])('whether the bar for translations is shown: a chat %s', (_title, chatFields, tabFields, expected) => {
  // All rows share a premium user who reads German, so that just the language of the chat or the
  // request decides. The last chat has no detected language, yet the request is enough.
  const user = makeUser({ id: '1', isPremium: true });
  const global = makeGlobalWithTab(tabFields, { currentUserId: '1', users: [user], chats: [makeChat(chatFields)] });
  const byKey = { ...global.settings.byKey, doNotTranslate: ['de'] };
  expect(selectShouldTranslateChat({ ...global, settings: { ...global.settings, byKey } }, GROUP_ID)).toBe(expected);
});

test('privacy rules keep people of whom only the id is known', () => {
  const user = makeUser({ id: '2' });
  const chat = makeChat();
  // The allowed ids mix a known user, an unknown user and a group; the blocked one is an unknown
  // chat. Each must land in the list of its kind, with the bare id where no record exists, since
  // dropping it would change who is allowed or blocked.
  const rules = { visibility: 'nobody' as const, allowedIds: ['2', '3', GROUP_ID], blockedIds: ['-7'] };
  expect(buildApiPrivacyRules(makeGlobal({ users: [user], chats: [chat] }), rules)).toEqual({
    visibility: 'nobody',
    allowedUsers: [user, { id: '3' }],
    allowedChats: [chat],
    blockedUsers: [],
    blockedChats: [{ id: '-7' }],
  });
});
