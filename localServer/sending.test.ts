/*
 * Checks how the local server handles sending, forwarding, pinning and reading, and what another
 * device of the same account hears of it. Requests run straight on the server under a phone number
 * and return or throw at once, while `ada` is a connected account whose updates the tests wait for
 * with take. The tests share that one server and run from top to bottom, so what one leaves behind
 * is there for the next. That is why some undo their changes or compare with a count taken first.
 */
import { expect, test } from 'vitest';
import { startAccounts } from '../test/workerAccount';
import { Api, type TlRequest } from './schema';

const ADA = '12025550101';
const BEN = '12025550102';
const CLARA = '12025550103';
const { server, ada } = await startAccounts('ada');

/**
 * Runs a request for the account with this phone number without going through a client, so Ada's
 * client sees the effect as if another of her devices had acted.
 */
const as = <Request extends TlRequest>(phone: string, request: Request) => server.control.runAs({ phone, request });
const asAda = <Request extends TlRequest>(request: Request) => as(ADA, request);

/**
 * Looks the name up for the account that will use the result. The type of the resolved peer
 * decides whether the first user or the first chat in the answer is the one meant.
 */
function chat(username: string, phone = ADA): Api.TypeInputPeer {
  const { peer, users, chats } = as(phone, new Api.contacts.ResolveUsername({ username }));
  if (peer instanceof Api.PeerUser) {
    const { id, accessHash } = users[0] as Api.User;
    return new Api.InputPeerUser({ userId: id, accessHash });
  }
  const { id, accessHash } = chats[0] as Api.Channel;
  return new Api.InputPeerChannel({ channelId: id, accessHash });
}

/** Finds a group without a username in the chat list. */
function groupTitled(title: string): Api.TypeInputPeer {
  // Zero offsets start at the top of the list, and only the first 100 chats are looked through. A
  // title that is not among them makes the destructuring below throw.
  const offset = { offsetDate: 0, offsetId: 0, offsetPeer: new Api.InputPeerEmpty(), limit: 100, hash: 0n };
  const dialogs = asAda(new Api.messages.GetDialogs(offset)) as Api.messages.Dialogs;
  const { id, accessHash } = dialogs.chats.find((one) => 'title' in one && one.title === title) as Api.Channel;
  return new Api.InputPeerChannel({ channelId: id, accessHash });
}

/**
 * Each request gets a new number when it is built, because Telegram's protocol uses it to
 * recognise a message that is sent twice.
 */
let randomId = 0n;
const text = (peer: Api.TypeInputPeer, message: string) =>
  new Api.messages.SendMessage({ peer, message, randomId: ++randomId });
/**
 * `more` comes last, so it can replace the empty caption, as the test of a long caption does.
 */
const media = (peer: Api.TypeInputPeer, content: Api.TypeInputMedia, more = {}) =>
  new Api.messages.SendMedia({ peer, media: content, message: '', randomId: ++randomId, ...more });

/**
 * `number` is the place in the set, counted from 0. A hash of 0 asks for the full set rather than
 * for a note that nothing changed.
 */
function stickerOf(shortName: string, number = 0): Api.InputMediaDocument {
  const stickerset = new Api.InputStickerSetShortName({ shortName });
  const set = asAda(new Api.messages.GetStickerSet({ stickerset, hash: 0 })) as Api.messages.StickerSet;
  const { id, accessHash, fileReference } = set.documents[number] as Api.Document;
  return new Api.InputMediaDocument({ id: new Api.InputDocument({ id, accessHash, fileReference }) });
}

/**
 * Borrows a recording that is already in a chat, so that nothing has to be uploaded; the search
 * takes one hit of the filter for voice and round video messages.
 */
function voice(): Api.InputMediaDocument {
  const found = asAda(
    new Api.messages.Search({
      peer: chat('show_and_tell'),
      q: '',
      filter: new Api.InputMessagesFilterRoundVoice(),
      limit: 1,
    }),
  ) as Api.messages.ChannelMessages;
  const { document } = (found.messages[0] as Api.Message).media as Api.MessageMediaDocument;
  const { id, accessHash, fileReference } = document as Api.Document;
  return new Api.InputMediaDocument({ id: new Api.InputDocument({ id, accessHash, fileReference }) });
}

/**
 * The options are the single bytes 0 and 1. Without an argument no right answer is named, which is
 * what the server has to refuse.
 */
const quiz = (correctAnswers?: Uint8Array[]) =>
  new Api.InputMediaPoll({
    poll: new Api.Poll({
      id: 0n,
      quiz: true,
      question: 'Capital of Italy?',
      answers: ['Paris', 'Rome'].map((answer, i) => new Api.PollAnswer({ text: answer, option: Buffer.of(i) })),
    }),
    correctAnswers,
  });

// Each row has a function instead of a finished request, so that its lookups run within its own
// test. The last value needs to be only a part of the error, since toThrow with a string looks for
// it anywhere in the message. The caption of 1025 characters is one longer than Telegram's usual
// limit of 1024.
test.each<[string, () => TlRequest, string]>([
  ['a sticker where there are none', () => media(groupTitled('Quiet Corner'), stickerOf('RoundFriends')), 'STICKERS'],
  ['a voice message to somebody who takes none', () => media(chat('hana_sato'), voice()), 'VOICE_MESSAGES_FORBIDDEN'],
  ['a paid sticker', () => media(chat('ben_harbor'), stickerOf('EveningCrew')), 'PREMIUM_ACCOUNT_REQUIRED'],
  ['a quiz without a right answer', () => media(chat('ben_harbor'), quiz()), 'QUIZ_CORRECT_ANSWERS_EMPTY'],
  [
    'a long caption',
    () => media(chat('ben_harbor'), stickerOf('RoundFriends'), { message: 'x'.repeat(1025) }),
    'CAPTION',
  ],
  [
    'a word in the name of another',
    () => new Api.messages.SendMessage({ ...text(groupTitled('Slow Lane'), 'Hi'), sendAs: chat('ben_harbor') }),
    'SEND_AS_PEER_INVALID',
  ],
  [
    'a status',
    () => new Api.account.UpdateEmojiStatus({ emojiStatus: new Api.EmojiStatus({ documentId: 1n }) }),
    'PREM',
  ],
])('%s is refused', (_, makeRequest, reason) => {
  expect(() => asAda(makeRequest())).toThrow(reason);
});

// The table above has already tried to send to this group. That attempt was refused and must not
// have started the wait, or the sticker would fail here.
test('slow mode counts messages of every kind', () => {
  const group = groupTitled('Slow Lane');
  asAda(media(group, stickerOf('RoundFriends')));
  expect(() => asAda(text(group, 'And another thing'))).toThrow(/SLOWMODE_WAIT_\d+/);
  const full = asAda(new Api.channels.GetFullChannel({ channel: toChannel(group) })).fullChat as Api.ChannelFull;
  expect(full.slowmodeNextSendDate).toBeGreaterThan(0);
});

function toChannel(peer: Api.TypeInputPeer): Api.InputChannel {
  const { channelId, accessHash } = peer as Api.InputPeerChannel;
  return new Api.InputChannel({ channelId, accessHash });
}

test('a refused message tells which side has blocked the other', () => {
  const [toBen, toAda] = [chat('ben_harbor'), chat('ada_winter', BEN)];
  as(BEN, new Api.contacts.Block({ id: toAda }));
  expect(() => asAda(text(toBen, 'Are you there?'))).toThrow('USER_IS_BLOCKED');
  expect(() => as(BEN, text(toAda, 'I am not.'))).toThrow('YOU_BLOCKED_USER');
  // Later tests let Ben and Ada write to each other again, so the block has to go.
  as(BEN, new Api.contacts.Unblock({ id: toAda }));
});

test('a message can be pinned for one side of a private chat only', () => {
  const sent = as(BEN, text(chat('ada_winter', BEN), 'The door code is 4711')) as Api.UpdateShortSentMessage;
  // Pins for Ben alone; without pmOneside the message would be pinned on Ada's side too.
  as(BEN, new Api.messages.UpdatePinnedMessage({ peer: chat('ada_winter', BEN), id: sent.id, pmOneside: true }));
  const filter = new Api.InputMessagesFilterPinned();
  // The filter keeps pinned messages and the query this one among them, so other pinned messages
  // do not count.
  const search = (phone: string, name: string) =>
    as(
      phone,
      new Api.messages.Search({ peer: chat(name, phone), q: '4711', filter, limit: 5 }),
    ) as Api.messages.Messages;
  expect(search(BEN, 'ada_winter').messages).toHaveLength(1);
  expect(search(ADA, 'ben_harbor').messages).toHaveLength(0);
});

test('people can schedule comments without joining the discussion group', async () => {
  const channel = chat('harbour_news');
  const filter = new Api.InputMessagesFilterEmpty();
  const found = asAda(new Api.messages.Search({ peer: channel, q: 'binoculars', filter, limit: 1 }));
  const [post] = (found as Api.messages.ChannelMessages).messages;
  // The post has a counterpart in the discussion group, and a comment is a reply to that one, not
  // to the post in the channel.
  const { messages, chats } = asAda(new Api.messages.GetDiscussionMessage({ peer: channel, msgId: post.id }));
  const { id, accessHash } = chats.find((one) => 'title' in one && one.title === 'Harbour Talk') as Api.Channel;
  const peer = new Api.InputPeerChannel({ channelId: id, accessHash });
  const replyTo = new Api.InputReplyToMessage({ replyToMsgId: messages[0].id });
  // A day ahead, in seconds, so the message waits until the test sends it by hand.
  const scheduleDate = Math.floor(Date.now() / 1000) + 86_400;
  asAda(new Api.messages.SendMessage({ ...text(peer, 'For me!'), replyTo, scheduleDate }));
  const { message: scheduled } = await ada.take('newScheduledMessage', ({ chatId }) => chatId === `-100${id}`);

  asAda(new Api.messages.SendScheduledMessages({ peer, id: [scheduled.id!] }));
  const comments = asAda(new Api.messages.GetReplies({ peer: channel, msgId: post.id, limit: 1 }));
  expect((comments as Api.messages.Messages).messages).toMatchObject([{ message: 'For me!' }]);
});

test('what is forwarded to a topic obeys the rules of that topic', () => {
  const forum = chat('garden_project');
  const channel = toChannel(forum);
  const { topics } = asAda(new Api.channels.GetForumTopics({ channel, limit: 9 }));
  const idOf = (name: string) => (topics as Api.ForumTopic[]).find(({ title }) => title === name)!.id;
  // Both forwards take the same message, the top one of the first topic as it was before the test
  // changed anything; topMsgId picks the topic it lands in.
  const forward = (phone: string, topic: string) =>
    as(
      phone,
      new Api.messages.ForwardMessages({
        fromPeer: forum,
        id: [(topics[0] as Api.ForumTopic).topMessage],
        toPeer: forum,
        topMsgId: idOf(topic),
        randomId: [++randomId],
      }),
    ) as Api.Updates;

  const { updates } = forward(ADA, 'General');
  const { id } = updates.find((update) => update instanceof Api.UpdateMessageID)!;
  const arrival = updates.find((update) => update instanceof Api.UpdateNewChannelMessage)!;
  // Messages in General carry no reply header that names a topic, unlike those of other topics.
  expect((arrival.message as Api.Message).replyTo).toBeUndefined();
  const { topics: general } = asAda(new Api.channels.GetForumTopicsByID({ channel, topics: [idOf('General')] }));
  expect(general).toMatchObject([{ topMessage: id }]);
  expect(() => forward(CLARA, 'Tools to Borrow')).toThrow('TOPIC_CLOSED');
});

test('a saved message leads back to its chat, but not when it is forwarded on', () => {
  const forward = (fromPeer: Api.TypeInputPeer, toPeer: Api.TypeInputPeer, id: number) => {
    const request = new Api.messages.ForwardMessages({ fromPeer, toPeer, id: [id], randomId: [++randomId] });
    const arrival = (asAda(request) as Api.Updates).updates.find((update) => 'message' in update)!;
    return arrival.message as Api.Message;
  };
  const forum = chat('garden_project') as Api.InputPeerChannel;
  const ownChat = new Api.InputPeerSelf();
  const saved = forward(forum, ownChat, 2);
  expect(saved.fwdFrom).toMatchObject({ savedFromPeer: { channelId: forum.channelId }, savedFromMsgId: 2 });
  // The check also holds if there is no forward header at all.
  expect(forward(ownChat, chat('ben_harbor'), saved.id).fwdFrom?.savedFromPeer).toBeUndefined();
});

test('authors learn who has read their messages in a topic', async () => {
  const forum = chat('garden_project') as Api.InputPeerChannel;
  const { topics } = asAda(new Api.channels.GetForumTopics({ channel: toChannel(forum), limit: 9 }));
  const { id: topicId } = (topics as Api.ForumTopic[]).find(({ title }) => title === 'Watering Plan')!;
  // The topic's id is also the id of the message that opened it, so replying to it posts into the
  // topic.
  const replyTo = new Api.InputReplyToMessage({ replyToMsgId: topicId, topMsgId: topicId });
  const { updates } = asAda(new Api.messages.SendMessage({ ...text(forum, 'My turn!'), replyTo })) as Api.Updates;
  const { id } = updates.find((update) => update instanceof Api.UpdateMessageID)!;
  const readers = () => asAda(new Api.messages.GetMessageReadParticipants({ peer: forum, msgId: id }));
  expect(readers()).toEqual([]);

  const peer = chat('garden_project', BEN);
  as(BEN, new Api.messages.ReadDiscussion({ peer, msgId: topicId, readMaxId: id }));
  expect(readers()).toMatchObject([{ userId: (chat('ben_harbor') as Api.InputPeerUser).userId }]);
  const isOutbox = ({ threadInfoUpdates: [info] }: { threadInfoUpdates: object[] }) =>
    'lastReadOutboxMessageId' in info;
  const { threadInfoUpdates } = await ada.take('updateThreadInfos', isOutbox);
  expect(threadInfoUpdates).toMatchObject([{ threadId: topicId, lastReadOutboxMessageId: id }]);
});

test('mentions and reactions stay unread, however many messages follow', () => {
  const peer = groupTitled('Town Meeting');
  const countUnseen = () => {
    const { dialogs } = asAda(new Api.messages.GetPeerDialogs({ peers: [new Api.InputDialogPeer({ peer })] }));
    const { unreadMentionsCount, unreadReactionsCount } = dialogs[0] as Api.Dialog;
    return [unreadMentionsCount, unreadReactionsCount];
  };
  // Earlier messages may be unread already, so only the growth is compared.
  const [mentions, reactions] = countUnseen();
  const { updates } = asAda(text(peer, 'Who comes?')) as Api.Updates;
  const { id: msgId } = updates.find((update) => update instanceof Api.UpdateMessageID)!;
  const reaction = [new Api.ReactionEmoji({ emoticon: '👍' })];
  as(BEN, new Api.messages.SendReaction({ peer, msgId, reaction }));
  as(BEN, text(peer, '@ada_winter, I do'));
  // Pushes the mention and the reaction far back, so counting within just the newest messages
  // would miss them.
  for (let index = 0; index < 250; index++) as(BEN, text(peer, 'And more'));
  expect(countUnseen()).toEqual([mentions + 1, reactions + 1]);
});

test('other devices are told of new and deleted contacts, and of hidden stories', async () => {
  const ben = chat('ben_harbor') as Api.InputPeerUser;
  const isBen = ({ id }: { id: string }) => id === String(ben.userId);
  asAda(new Api.contacts.DeleteContacts({ id: [new Api.InputUser(ben)] }));
  await ada.take('deleteContact', isBen);
  const contact = new Api.InputPhoneContact({ clientId: 1n, phone: BEN, firstName: 'Ben', lastName: 'Harbor' });
  // Adds Ben again by his phone number, which also puts the contact back for later tests.
  asAda(new Api.contacts.ImportContacts({ contacts: [contact] }));
  // The deletion may send an update of the user too, so this waits for one in which he is a
  // contact.
  await ada.take('updateUser', (update) => isBen(update) && update.user.isContact);
  asAda(new Api.stories.TogglePeerStoriesHidden({ peer: ben, hidden: true }));
  await ada.take('updateRequestUserUpdate', isBen);
});

test('a sticker sent from another device brings its set to the top here', async () => {
  const stickerset = new Api.InputStickerSetShortName({ shortName: 'HundredFaces' });
  // A newly installed set goes to the top, so RoundFriends has to move past it.
  asAda(new Api.messages.InstallStickerSet({ stickerset, archived: false }));
  // Sticker 2, since number 0 was sent in an earlier test and may be in the recent list already.
  asAda(media(chat('ben_harbor'), stickerOf('RoundFriends', 2), { updateStickersetsOrder: true }));
  await ada.take('updateMoveStickerSetToTop');
  await ada.take('updateRecentStickers');
  const [recent] = (asAda(new Api.messages.GetRecentStickers({ hash: 0n })) as Api.messages.RecentStickers).stickers;
  expect(recent).toMatchObject({ id: (stickerOf('RoundFriends', 2).id as Api.InputDocument).id });
});

test('results of inline bots respect pages, scheduled times and replies', async () => {
  const bot = chat('shelfbot') as Api.InputPeerUser;
  const peer = chat('ben_harbor');
  const input = new Api.InputUser({ userId: bot.userId, accessHash: bot.accessHash });
  const ask = (offset: string) => asAda(new Api.messages.GetInlineBotResults({ bot: input, peer, query: '', offset }));
  const first = ask('');
  const second = ask(first.nextOffset!);
  const third = ask(second.nextOffset!);
  // Each page gives the offset for the next: 14 results come as 6, 6 and 2, and the last page
  // gives none.
  expect([first, second, third].map((page) => page.results.length)).toEqual([6, 6, 2]);
  expect(third.nextOffset).toBeUndefined();

  const { queryId, results } = third;
  const scheduleDate = Math.floor(Date.now() / 1000) + 86_400;
  const request = { peer, queryId, id: results[0].id, randomId: ++randomId, silent: true, scheduleDate };
  asAda(new Api.messages.SendInlineBotResult(request));
  // The bot's id tells this message from any other scheduled one.
  const { message } = await ada.take('newScheduledMessage', (update) => update.message.viaBotId !== undefined);
  expect(message).toMatchObject({ isSilent: true, date: scheduleDate, viaBotId: String(bot.userId) });
  // A different random id, so that the request cannot be taken for a repeat of the one above.
  expect(() => asAda(new Api.messages.SendInlineBotResult({ ...request, randomId: 99n, queryId: 5n }))).toThrow(
    'QUERY',
  );
});

test('a bot answers with a keyboard, and the transcript of a recording arrives in parts', async () => {
  asAda(text(chat('deskbot'), '/once'));
  const { message } = await ada.take('newMessage', ({ message: one }) => one.keyboardButtons);
  // Two rows of two buttons, compared by the length of the arrays.
  expect(message).toMatchObject({ isKeyboardSingleUse: true, keyboardButtons: [{ length: 2 }, { length: 2 }] });

  as(BEN, media(chat('ada_winter', BEN), voice()));
  const { message: heard } = await ada.take('newMessage', ({ message: one }) => one.content?.voice);
  const ben = await ada.findChat('ben_harbor');
  await ada.methods.transcribeAudio({ chat: ben, messageId: heard.id! });
  // A pending part with some text has to come before the final one.
  await ada.take('updateTranscribedAudio', ({ isPending, text: words }) => isPending && words);
  await ada.take('updateTranscribedAudio', ({ isPending }) => !isPending);
});

test('other devices load the user again after a change that no update contains', async () => {
  const self = new Api.InputUserSelf();
  const { photos } = asAda(new Api.photos.GetUserPhotos({ userId: self, offset: 0, maxId: 0n, limit: 1 }));
  const { userId, accessHash } = chat('ben_harbor') as Api.InputPeerUser;
  // Each request is paired with the user whose data goes stale: Ada herself twice, then Ben.
  const changes: [TlRequest, bigint][] = [
    [new Api.account.UpdateProfile({ about: 'Rows before breakfast' }), BigInt(ada.currentUser.id)],
    [new Api.photos.DeletePhotos({ id: [new Api.InputPhoto(photos[0] as Api.Photo)] }), BigInt(ada.currentUser.id)],
    [
      new Api.photos.UploadContactProfilePhoto({ userId: new Api.InputUser({ userId, accessHash }), save: true }),
      userId,
    ],
  ];
  // One at a time, because the first two changes are announced with the same id.
  for (const [request, id] of changes) {
    asAda(request);
    await ada.take('updateRequestUserUpdate', (update) => update.id === `${id}`);
  }
});
