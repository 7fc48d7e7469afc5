/*
 * Checks the builders of thread, reply and draft records against hand-made protocol objects. The
 * thread cases go through one table, while replies and drafts have a test each. Expected peer ids
 * are written out as strings, so the tests also pin the id format: "7" for a user, "-5" for a
 * basic group and "-1005" for a channel.
 */
import { expect, test } from 'vitest';
import { Api } from '../../../kordex';
import { toAppDraft, toAppReplyInfo, toAppThreadInfo } from './messageHeaders';

const CHANNEL = '-1001234567890';

// The same message 4 in CHANNEL is either the origin of a comment thread or the thread itself. In
// the first case readMaxId is 0, so no lastReadInboxMessageId is expected.
test.each([
  [
    'comments under a post',
    { comments: true, channelId: 5n, replies: 3, maxId: 9, readMaxId: 0 },
    {
      isCommentsInfo: true,
      chatId: '-1005',
      originChannelId: CHANNEL,
      originMessageId: 4,
      messagesCount: 3,
      lastMessageId: 9,
      lastCountedMessageId: 9,
    },
  ],
  [
    'replies in a group',
    { replies: 3, readMaxId: 8, recentRepliers: [new Api.PeerUser({ userId: 7n })] },
    {
      isCommentsInfo: false,
      chatId: CHANNEL,
      threadId: 4,
      messagesCount: 3,
      lastReadInboxMessageId: 8,
      recentReplierIds: ['7'],
    },
  ],
  ['the chat that gathers replies', { comments: true, channelId: 777n, replies: 3 }, undefined],
])('a thread of %s', (_, replies, expected) => {
  expect(toAppThreadInfo(new Api.MessageReplies(replies), 4, CHANNEL)).toEqual(expected);
});

test('a reply to a message elsewhere brings its origin, its media and the quoted part', () => {
  const header = new Api.MessageReplyHeader({
    replyToMsgId: 4,
    replyToPeerId: new Api.PeerChat({ chatId: 5n }),
    replyFrom: new Api.MessageFwdHeader({ date: 1, fromName: 'Ann' }),
    replyMedia: new Api.MessageMediaContact({
      phoneNumber: '1',
      firstName: 'Eve',
      lastName: '',
      vcard: '',
      userId: 8n,
    }),
    quote: true,
    quoteText: 'duck',
    quoteEntities: [new Api.MessageEntityBold({ offset: 0, length: 4 })],
  });
  // The forward header has no channel post, so isChannelPost must be false rather than missing.
  expect(toAppReplyInfo(header)).toMatchObject({
    type: 'message',
    replyToMsgId: 4,
    replyToPeerId: '-5',
    replyFrom: { hiddenUserName: 'Ann', isChannelPost: false },
    replyMedia: { contact: { userId: '8' } },
    isQuote: true,
    quoteText: { text: 'duck', entities: [{ type: 'MessageEntityBold', offset: 0, length: 4 }] },
  });
});

test('a draft may hold a reply alone', () => {
  // The own peer is given as InputPeerSelf, and no replyToPeerId is expected for it. The empty
  // message must not produce a text either; toEqual treats undefined fields as absent.
  const replyTo = new Api.InputReplyToMessage({ replyToMsgId: 4, topMsgId: 2, replyToPeerId: new Api.InputPeerSelf() });
  expect(toAppDraft(new Api.DraftMessage({ message: '', date: 1, replyTo }))).toEqual({
    date: 1,
    replyInfo: { type: 'message', replyToMsgId: 4, replyToTopId: 2 },
  });
  expect(toAppDraft(new Api.DraftMessageEmpty())).toBeUndefined();
});
