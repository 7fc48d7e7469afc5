/*
 * Checks how a message's content, its place in the list and the global state turn into the parts
 * and class names of its bubble. Most tests go through `describe`, which fills in the props of a
 * list entry, runs the state selector and then the look functions on them, as one chain without
 * rendering. The last two tests call the selector alone, to check which translation it picks and
 * that it returns equal values after unrelated changes.
 */
import { expect, test } from 'vitest';
import { makeListContext } from '../../../../test/listContext';
import { makeChat, makeGlobal, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { updateChatMessage } from '../../../global/reducers';
import { objectsShallowEqual } from '../../../shared/equality';
import type { AppLocation, AppMessage, AppPhoto, AppVideo } from '../../../shared/types';
import type { MessageEntryProps } from '../messageList/entryProps';
import { type ListContext, selectListChat } from '../messageList/listContext';
import { buildContentClassName, getMessageLook } from './messageLook';
import { selectMessageState } from './messageState';

/**
 * The chat with this id is the chat with oneself, because `currentUserId` is set to the same value
 * below.
 */
const SELF_ID = '1';
const GROUP_ID = '-1001000000001';
const CHANNEL_ID = '-1001000000002';

const chats = [
  makeChat({ id: SELF_ID }),
  makeChat({ id: '2' }),
  makeChat({ id: GROUP_ID }),
  makeChat({ id: CHANNEL_ID, type: 'chatTypeChannel' }),
];
/**
 * Shared by all tests and never changed: tests that need another state spread it into a new
 * object.
 */
const global = makeGlobal({ users: ['1', '2', '3'].map((id) => makeUser({ id })), chats, currentUserId: SELF_ID });

/**
 * What a test can set about the surroundings of a message. The list itself is left out because
 * `describe` builds it from the chat.
 */
type Place = Partial<Omit<MessageEntryProps, 'list'>> & Partial<Pick<ListContext, 'messageListType'>>;

/**
 * Returns the look together with the class names as an array, so that a test can check for a whole
 * class name instead of a part of the string. Defaults are a message from user 2 in the group,
 * last in its group of messages.
 */
function describe(fields: Partial<AppMessage>, { messageListType = 'thread', ...props }: Place = {}) {
  const message = makeMessage({ chatId: GROUP_ID, senderId: '2', ...fields });
  const list = makeListContext({ ...selectListChat(global, message.chatId), messageListType });
  const entry = { message, list, isLastInGroup: true, ...props };
  // The selected state is spread last, as the look functions expect entry props and state in one
  // object.
  const allProps = { ...(entry as MessageEntryProps), ...selectMessageState(global, entry as MessageEntryProps) };
  const look = getMessageLook(allProps);
  return { ...look, classes: buildContentClassName(allProps, look).split(' ') };
}

const photo: AppPhoto = { id: '1', sizes: [] };
const video: AppVideo = { id: '1', mimeType: '', duration: 1, fileName: '', size: 1 };
const document = { id: '1', mimeType: '', fileName: '', size: 1 };
const text = { text: 'example.org' };
const webPage = { id: 1, url: 'https://example.org', displayUrl: 'example.org' };
const location: AppLocation = { type: 'geo', geo: { lat: 1, long: 1, accessHash: '' } };
const venue: AppLocation = {
  ...location,
  type: 'venue',
  title: '',
  provider: '',
  address: '',
  venueId: '',
  venueType: '',
};
/**
 * User 3 is the original sender and differs from the default sender, user 2. This way the expected
 * ids show which of the two was picked.
 */
const forwardInfo = { date: 0, isChannelPost: false, senderUserId: '3' };
/**
 * Without these two flags, an ordinary message has no sender to show, and so neither a title nor
 * an avatar.
 */
const names = { withAvatar: true, withSenderName: true };

// Each row has a name, the message fields, the place and the expected part of the look. In the row
// with a file among others, `groupedId` is set but the file is not marked as the last one, so it
// counts as an inner file and its time is left to the last.
test.each<[string, Partial<AppMessage>, Place, object]>([
  ['a text', {}, names, { hasTitle: true, metaPosition: 'in-text', hasAppendix: true }],
  ['a photo', { content: { photo } }, names, { hasTitle: false, metaPosition: 'standalone', hasAppendix: true }],
  ['a video, which has no tail', { content: { video } }, names, { hasAppendix: false }],
  ['a place', { content: { location } }, names, { hasTitle: false, hasAppendix: false, metaPosition: 'in-content' }],
  ['a forwarded place', { content: { location }, forwardInfo }, names, { hasTitle: true, hasAppendix: true }],
  [
    'a venue, whose name stands below the map',
    { content: { location: venue } },
    names,
    { hasTitle: false, hasAppendix: true },
  ],
  ['a forwarded text', { forwardInfo }, names, { isForwarded: true, titlePeer: { id: '3' }, avatarPeer: { id: '2' } }],
  [
    'a saved message, which is not shown as forwarded',
    { chatId: SELF_ID, forwardInfo },
    names,
    { isForwarded: false, titlePeer: { id: '3' }, avatarPeer: { id: '3' } },
  ],
  [
    'a scheduled message to oneself, which is shown as forwarded',
    { chatId: SELF_ID, forwardInfo },
    { messageListType: 'scheduled' },
    { isForwarded: true },
  ],
  [
    'the channel post at the start of its comments',
    { forwardInfo: { date: 0, isChannelPost: true, isLinkedChannelPost: true, fromChatId: CHANNEL_ID } },
    names,
    { isForwarded: false, titlePeer: { id: CHANNEL_ID } },
  ],
  ['a file, which contains the time', { content: { document } }, {}, { metaPosition: 'in-content' }],
  ['a link preview, which ends below the text', { content: { text, webPage } }, {}, { metaPosition: 'standalone' }],
  ['a file among others', { groupedId: '5' }, { isFirstInDocumentGroup: true }, { metaPosition: 'none' }],
])('%s', (_, fields, props, expected) => {
  // Compares only the properties that a row lists. A peer given as `{ id: '3' }` thus matches the
  // full user object.
  expect(describe(fields, props)).toMatchObject(expected);
});

test('messages of only emoji have no bubble, and more than seven emoji are small', () => {
  const emoji = { text: '🙂' };
  expect(describe({ emojiOnlyCount: 7, content: { text: emoji } }).classes).toContain('emoji-only-7');

  // With eight emoji, the general class stays and the numbered one is gone. The pattern ends in a
  // hyphen so that it doesn't match the plain `emoji-only`.
  const many = describe({ emojiOnlyCount: 8, content: { text: emoji } }).classes;
  expect(many).toContain('emoji-only');
  expect(many.join()).not.toMatch(/emoji-only-|has-shadow|has-appendix/);
});

test('an album with a missing message is shown as an ordinary message', () => {
  const messages = [makeMessage({ id: 1, content: { photo } }), makeMessage({ id: 2, content: { photo } })];
  const album = { albumId: '5', messages, mainMessage: messages[0] };
  // `toBe` asks for the very same object, not a copy. Below, the second message has empty content
  // and counts as not yet known, which rejects the whole album.
  expect(describe(messages[0], { album }).shownAlbum).toBe(album);
  expect(
    describe(messages[0], { album: { ...album, messages: [messages[0], makeMessage({ content: {} })] } }),
  ).toMatchObject({ shownAlbum: undefined });
});

test('a scheduled message does not use the translation of a sent message with the same id', () => {
  // Asks for Polish for message 1 of the group. The message below has the same id, so only the
  // list type can tell the two cases apart.
  const byChatId = { [GROUP_ID]: { manualMessages: { 1: 'pl' } } };
  const tab = makeTab({ requestedTranslations: { byChatId } });
  const message = makeMessage({ chatId: GROUP_ID, id: 1 });
  const readLanguage = (messageListType: ListContext['messageListType']) =>
    selectMessageState({ ...global, byTabId: { [tab.id]: tab } }, {
      message,
      list: makeListContext({ messageListType }),
    } as MessageEntryProps).translationLanguage;
  expect([readLanguage('thread'), readLanguage('scheduled')]).toEqual(['pl', undefined]);
});

test('changes in other parts of the state do not render a message again', () => {
  const message = makeMessage({
    chatId: GROUP_ID,
    senderId: SELF_ID,
    isOutgoing: true,
    forwardInfo,
    replyInfo: { type: 'message', replyToMsgId: 7 },
    content: { photo, text: { text: '' } },
  });
  const list = makeListContext(selectListChat(global, GROUP_ID));
  const props = { message, list, withSenderName: true } as MessageEntryProps;
  // Copies the containers of users and chats and adds message 99. Neither the message itself nor
  // message 7, to which it replies, is touched.
  const changed = updateChatMessage(
    { ...global, users: { ...global.users, statusesById: {} }, chats: { ...global.chats } },
    GROUP_ID,
    99,
    makeMessage({ id: 99 }),
  );
  // A shallow comparison fails as soon as the selector creates a new object or array on each call,
  // even one with equal content.
  expect(objectsShallowEqual(selectMessageState(global, props), selectMessageState(changed, props))).toBe(true);
});
