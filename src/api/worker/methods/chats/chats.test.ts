/*
 * Runs the worker's chat methods against a test server, with the accounts of Ada and Ben open
 * throughout. What one account does is often checked through the other, by waiting with take for
 * the update that reaches it. The tests share the state of the server and of both accounts, so
 * chats and folders from one test are still there in the next unless it deletes them. Refusals are
 * planted with failNext just before the call that should meet them.
 */
import { expect, test } from 'vitest';
import { makeMessage } from '../../../../../test/makers';
import { openWorkerAccount, startAccounts, type WorkerAccount } from '../../../../../test/workerAccount';
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';
import type { AppChat, AppChatListOffset, AppMessage } from '../../../../shared/types';

const { server, ada, ben } = await startAccounts('ada', 'ben');

/**
 * Takes the first hit of the search, so the name has to single out one chat of this account. A
 * search without an answer throws here, while one without hits gives undefined.
 */
async function findByTitle({ methods }: WorkerAccount, name: string) {
  const found = await methods.searchChats({ query: name });
  return found!.accountChats[0];
}

const titlesOf = (chats: AppChat[]) => chats.map(({ title }) => title);

test('the chat list comes page by page, with the pinned chats first and the archive apart', async () => {
  const { methods } = ada;
  const [gus, hana, ivo] = await Promise.all(['Gus', 'Hana', 'Ivo'].map((name) => findByTitle(ada, name)));
  await methods.toggleChatPinned({ chat: hana, shouldBePinned: true });
  await methods.toggleChatArchived({ chat: gus, folderId: 1 });
  await methods.saveDraft({ chat: hana, draft: { text: { text: 'Shall we' } } });
  // The time is in seconds: 40 * 86,400 = 3,456,000 seconds, or 40 days, from now.
  await methods.updateChatMutedState({
    chat: ivo,
    isMuted: true,
    muteUntil: Math.floor(Date.now() / 1000) + 40 * 86_400,
  });

  const first = (await methods.fetchChats({ limit: 5, withPinned: true }))!;
  // Hana was pinned last and stands above Ben, who had a pin already.
  expect(titlesOf(first.chats).slice(0, 2)).toEqual(['Hana Sato', 'Ben Harbor']);
  expect(first.orderedPinnedIds).toEqual(first.chatIds.slice(0, 2));
  // The pinned chats come on top of the limit: 5 + 2 = 7.
  expect(first.chats).toHaveLength(7);
  expect(first.draftsById).toMatchObject({ [hana.id]: { text: { text: 'Shall we' } } });
  for (const chat of first.chats) expect(chat).toMatchObject({ isListed: true, lastMessage: { chatId: chat.id } });

  // The offset continues where the first page ended. As this call doesn't ask for pinned chats,
  // the answer has no pinned order at all, and the limit of 50 leaves room for Gus to show up if
  // the archive weren't kept apart.
  const second = (await methods.fetchChats({ limit: 50, ...first.nextOffset }))!;
  expect(second).not.toHaveProperty('orderedPinnedIds');
  expect(titlesOf(second.chats)).not.toContain('Gus Pereira');
  // Gus has joined two chats that were in the archive before this test.
  expect(titlesOf((await methods.fetchChats({ limit: 50, archived: true }))!.chats)).toEqual([
    'Show and Tell',
    'Gus Pereira',
    'Kofi Mensah',
  ]);
});

// With equal dates, the date alone can't tell where a page ended. At 5 chats a page, the 24 chats
// are cut several times between messages of the same second, so a weak offset would skip or repeat
// some.
test('chats whose last messages came in the same second all have their place on some page', async () => {
  const phone = '12025550104';
  const writers = server.control.fillAccount({ phone, chats: 24, messages: 24 });
  for (const writer of writers) server.control.sendAs({ phone: writer, to: phone, text: 'Happy new year!' });
  const { methods, close } = await openWorkerAccount(server, phone);
  // A single page that holds all chats needs no offset, and so gives the order to compare with.
  const whole = (await methods.fetchChats({ limit: 100 }))!;
  const chatIds: string[] = [];
  let offset: AppChatListOffset | undefined;
  do {
    const page = (await methods.fetchChats({ limit: 5, ...offset }))!;
    chatIds.push(...page.chatIds);
    // The last page has no next offset, which ends the loop.
    offset = page.nextOffset;
  } while (offset);
  // Equal lists rule out a missing chat, a repeated one and a changed order.
  expect(chatIds).toEqual(whole.chatIds);
  await close();
});

test("loading a page of chats fails if its pinned chats can't be loaded", async () => {
  // Just the request for the pinned chats fails, yet the whole page is given up. The method
  // resolves to undefined and doesn't reject.
  server.control.failNext({ request: 'messages.GetPinnedDialogs', text: 'INTERNAL_PROBLEM' });
  expect(await ada.methods.fetchChats({ limit: 5, withPinned: true })).toBeUndefined();
});

test("the last message with the service is the newest of the server's and this client's own", async () => {
  server.control.sendAs({ phone: '42777', to: '12025550101', text: 'New sign-in' });
  const { message } = await ada.take('newMessage', ({ chatId }) => chatId === '777000');
  // The fraction places the note right after the server's message and before the next whole id, so
  // the two can't share an id.
  const note = (date: number) =>
    makeMessage({ id: message.id! + 0.001, chatId: '777000', date, content: { text: { text: 'What is new' } } });
  // Collects the last texts of all fetched chats, so each expectation looks for its text anywhere
  // in the list.
  const fetchTexts = async (lastLocalServiceMessage: AppMessage) => {
    const { chats } = (await ada.methods.fetchChats({ limit: 50, lastLocalServiceMessage }))!;
    return chats.map(({ lastMessage }) => lastMessage?.content.text?.text);
  };
  // The dates decide: a note that is one second older loses to the server's message, while one of
  // the same second or later wins.
  expect(await fetchTexts(note(message.date - 1))).toContain('New sign-in');
  expect(await fetchTexts(note(message.date!))).toContain('What is new');
  expect(await fetchTexts(note(message.date! + 1))).toContain('What is new');
});

test('a group grows into a supergroup, whose owner decides who may do what', async () => {
  const { methods } = ada;
  const [benUser, dev] = [await findByTitle(ada, 'Ben'), await findByTitle(ada, 'Dev')];
  const { chat: group } = (await methods.createGroupChat({ title: 'Trip', users: [benUser] }))!;
  // The new group reaches Ben as a message in it.
  expect(await ben.take('newMessage', ({ chatId }) => chatId === group.id)).toMatchObject({ message: { content: {} } });
  // The list names the users who couldn't be added, so an empty one means that Dev is in.
  expect(await methods.addChatMembers(group, [dev])).toEqual([]);
  expect((await methods.fetchFullChat(group))!).toMatchObject({
    membersCount: 3,
    fullInfo: { canViewMembers: true, adminMembersById: { [ada.currentUser.id]: { isOwner: true } } },
  });

  // The supergroup is a chat of its own, which Ben joins anew. The steps from here on need this
  // chat and no longer the basic group.
  const chat = (await methods.migrateChat(group))!;
  expect(chat.type).toBe('chatTypeSuperGroup');
  await ben.take('updateChatJoin', ({ id }) => id === chat.id);

  await methods.updateChatAdmin({ chat, user: benUser, adminRights: { pinMessages: true }, customTitle: 'Guide' });
  await methods.deleteChatMember(chat, dev);
  const { fullInfo, users } = (await methods.fetchFullChat(chat))!;
  expect(fullInfo.members!.map(({ userId }) => userId)).toEqual([ada.currentUser.id, benUser.id]);
  // The ban ends at 2 ** 31 - 1 = 2,147,483,647, the largest date that a signed 32-bit number can
  // hold, so in practice it stays.
  expect(fullInfo.kickedMembers).toMatchObject([
    { userId: dev.id, bannedRights: { sendPlain: true, untilDate: 2 ** 31 - 1 } },
  ]);
  expect(fullInfo.adminMembersById).toMatchObject({ [benUser.id]: { isAdmin: true, customTitle: 'Guide' } });
  // Dev is no member any more, but the list of kicked members still refers to this user, so the
  // answer has to bring the user along. Sorting makes the check independent of the order.
  expect(users.map(({ firstName }) => firstName).sort()).toEqual(['Ada', 'Ben', 'Dev']);

  // Ben isn't asked: being removed reaches him as an update that he has left.
  await methods.deleteChatMember(chat, benUser);
  await ben.take('updateChatLeave', ({ id }) => id === chat.id);
});

/**
 * Starts from a basic group without other members, since migrateChat needs one to turn into a
 * supergroup. If either step gives no chat, the test fails here.
 */
async function createSupergroup(title: string) {
  const { chat } = (await ada.methods.createGroupChat({ title, users: [] }))!;
  return (await ada.methods.migrateChat(chat))!;
}

test('the owner lets in people who follow a link that needs approval', async () => {
  const { methods } = ada;
  const peer = await createSupergroup('Quiet corner');
  const invite = (await methods.exportChatInvite({ peer, isRequestNeeded: true, usageLimit: 10, title: 'Friends' }))!;
  // The limit of 10 uses is gone from the answer, as a link that needs approval doesn't keep one.
  expect(invite).toMatchObject({ isRequestNeeded: true, title: 'Friends', usageLimit: undefined });

  // The hash is the part of the link after the plus sign.
  const hash = invite.link.split('+')[1];
  const preview = { title: 'Quiet corner', hash, isRequestNeeded: true };
  expect(await ben.methods.openChatByInvite(hash)).toMatchObject({ invite: preview });
  // This rejection is the expected outcome: the request has been sent, and Ben isn't in the chat
  // yet. The update that Ada takes next shows that it arrived.
  await expect(ben.methods.importChatInvite({ hash })).rejects.toThrow('INVITE_REQUEST_SENT');

  expect(await ada.take('updatePendingJoinRequests')).toMatchObject({ chatId: peer.id, requestsPending: 1 });
  const { importers, users } = (await methods.fetchChatInviteImporters({ peer, isRequested: true, limit: 10 }))!;
  expect(importers).toMatchObject([{ userId: ben.currentUser.id, isRequested: true }]);
  // The importer holds just a user id, so the user is looked up among those that came with the
  // answer.
  await methods.hideChatJoinRequest({ peer, user: users[importers[0].userId], isApproved: true });
  await ben.take('updateChatJoin', ({ id }) => id === peer.id);
  // For a member, the same link leads to the chat itself and no longer to a preview.
  expect(await ben.methods.openChatByInvite(hash)).toEqual({ chatId: peer.id });

  // The edit doesn't mention the title, which therefore has to stay as it was, like the link.
  const edited = await methods.editExportedChatInvite({ peer, link: invite.link, isRequestNeeded: false });
  expect(edited!.newInvite).toMatchObject({ link: invite.link, isRequestNeeded: false, title: 'Friends' });
});

test('a new main link closes the old one', async () => {
  const chat = await createSupergroup('Back door');
  // Fetches the chat anew each time, so the comparison below is with what the server has and not
  // with an earlier answer.
  const readLink = async () => (await ada.methods.fetchFullChat(chat))!.fullInfo.inviteLink!;
  const oldLink = await readLink();
  const link = await ada.methods.updatePrivateLink({ chat });
  expect(await readLink()).toBe(link);
  // Opening an expired link doesn't reject. The problem reaches Ben as an error update, which the
  // next line waits for.
  await ben.methods.openChatByInvite(oldLink.split('+')[1]);
  expect((await ben.take('error')).error.message).toBe('INVITE_HASH_EXPIRED');
});

test('a forum has topics, which can be changed and deleted', async () => {
  const { methods } = ada;
  const chat = await createSupergroup('Kitchen');
  await methods.toggleForum({ chat, isEnabled: true });
  const topicId = (await methods.createTopic({ chat, title: 'Bread', iconColor: 0xffd67e }))!;
  // The icon of the general topic can't be changed.
  await methods.editTopic({ chat, topicId: 1, title: 'Lobby', iconEmojiId: '5' });
  await methods.editTopic({ chat, topicId, title: 'Loaves', isClosed: true });
  const { topics, count, messages } = (await methods.fetchTopics({ chat }))!;
  expect(topics).toMatchObject([
    { id: topicId, title: 'Loaves', isClosed: true },
    { id: 1, title: 'Lobby', iconEmojiId: undefined },
  ]);
  // The general topic, with id 1, counts as well, though this test didn't create it.
  expect(count).toBe(2);
  // The last message of a topic comes along with the list, so it needs no request of its own.
  expect(messages.map(({ id }) => id)).toContain(topics[0].lastMessageId);

  await methods.updateTopicMutedState({ chat, topicId, isMuted: true });
  expect((await methods.fetchTopicById({ chat, topicId }))!.topic).toMatchObject({ isMuted: true });
  await methods.deleteTopic({ chat, topicId });
  // A deleted topic gives undefined, not an error.
  expect(await methods.fetchTopicById({ chat, topicId })).toBeUndefined();
});

// Ben writes and Ada reads, because the messages have to be unread for the account whose counts
// are checked.
test('the topics of a forum are read one by one, or all at once', async () => {
  const { chat: group } = (await ben.methods.createGroupChat({
    title: 'Attic',
    users: [await findByTitle(ben, 'Ada')],
  }))!;
  const forum = (await ben.methods.migrateChat(group))!;
  await ben.methods.toggleForum({ chat: forum, isEnabled: true });
  for (const title of ['Boxes', 'Lamps']) {
    const topicId = (await ben.methods.createTopic({ chat: forum, title }))!;
    // A message gets into a topic by replying to it, so the id of the topic serves both as the
    // message replied to and as the top of the thread.
    const replyInfo = { type: 'message', replyToMsgId: topicId, replyToTopId: topicId } as const;
    await ben.methods.sendMessage({ chat: forum, text: title, replyInfo });
  }

  // The variable forum is Ben's view of the chat. Ada needs the one from her own list.
  const chat = (await ada.methods.fetchChats({ limit: 50 }))!.chats.find(({ id }) => id === forum.id)!;
  const readTopics = async () => {
    const { topics } = (await ada.methods.fetchTopics({ chat }))!;
    return Object.fromEntries(topics.map(({ title, unreadCount }) => [title, unreadCount]));
  };
  expect(await readTopics()).toMatchObject({ Boxes: 1, Lamps: 1 });
  // The query leaves the topic Lamps in first place, so topics[0] is the one to read.
  const { topics } = (await ada.methods.fetchTopics({ chat, query: 'Lamps' }))!;
  const lamps = { chat, threadId: topics[0].id, maxId: topics[0].lastMessageId };
  // The page shows the topic as read at once, so it has to learn of a refusal.
  server.control.failNext({ request: 'messages.ReadDiscussion', text: 'INTERNAL_PROBLEM' });
  // This attempt meets the planted failure. The update that follows is for the page to correct the
  // topic, and the second attempt then succeeds.
  await ada.methods.markMessageListRead(lamps);
  await ada.take('updateTopic', ({ topicId }) => topicId === lamps.threadId);
  await ada.methods.markMessageListRead(lamps);
  expect(await readTopics()).toMatchObject({ Boxes: 1, Lamps: 0 });
  // The main thread stands for the forum as a whole, so Boxes is read too, although no request
  // names it.
  await ada.methods.markMessageListRead({ chat, threadId: CHAT_MAIN_THREAD_ID });
  expect(await readTopics()).toEqual({ General: 0, Boxes: 0, Lamps: 0 });
});

test('messages of other chats arrive although the first message of a topic has the same id', async () => {
  const forum = await createSupergroup('Cellar');
  await ada.methods.toggleForum({ chat: forum, isEnabled: true });
  const topicId = await ada.methods.createTopic({ chat: forum, title: 'Wine' });

  const users = [await findByTitle(ben, 'Ada')];
  const { channel: chat } = (await ben.methods.createChannel({ title: 'Pantry', users }))!;
  await ada.take('updateChatJoin', ({ id }) => id === chat.id);
  await ada.methods.fetchChats({ limit: 50 });
  // The wait below ends only if one of these three messages gets the number of the topic in the
  // other chat. Several are sent so that the ids of the channel pass that number.
  for (const text of ['Jam', 'Rice', 'Salt']) await ben.methods.sendMessage({ chat, text });
  await ada.take('newMessage', ({ chatId, id }) => chatId === chat.id && id === topicId);
});

test('a folder is arranged, shared with a friend and deleted', async () => {
  const { methods } = ada;
  const [garden, orchard] = [await createSupergroup('Seeds'), await createSupergroup('Apples')];
  // Only Seeds is in the folder. Apples is left out on purpose and comes in with the invite.
  const folder = { id: 9, title: 'Green', includedChatIds: [garden.id], excludedChatIds: [], groups: true };
  expect(await methods.editChatFolder({ id: 9, folderUpdate: folder })).toBe(true);

  const { filter, invite } = (await methods.createChalistInvite({ folderId: 9, peers: [garden, orchard] }))!;
  // Sharing Apples doesn't add it to Ada's own folder, which still includes just Seeds.
  expect(filter).toMatchObject({ isChatList: true, hasMyInvites: true, includedChatIds: [garden.id] });
  const slug = invite.url.split('/').at(-1)!;
  const preview = (await ben.methods.checkChatlistInvite({ slug }))!;
  expect(preview.invite).toMatchObject({ slug, title: 'Green', peerIds: [garden.id, orchard.id] });
  // The chats are joined one at a time, and the second has to end up in the same folder as the
  // first.
  for (const chat of preview.chats) {
    await ben.methods.joinChatlistInvite({ slug, peers: [chat] });
    await ben.take('updateChatJoin', ({ id }) => id === chat.id);
  }
  // Ben's copy is looked up by its title, since its id needn't be the 9 that Ada chose.
  const joined = Object.values((await ben.methods.fetchChatFolders())!.byId).find(({ title }) => title === 'Green');
  expect(joined?.includedChatIds).toEqual([garden.id, orchard.id]);

  await methods.deleteChatFolder(9);
  const { byId, orderedIds } = (await methods.fetchChatFolders())!;
  // The order also has an entry 0, which has no folder in byId. Folders 2 and 3 were there before,
  // so just folder 9 is gone.
  expect(orderedIds).toEqual([0, 2, 3]);
  expect(Object.keys(byId)).toEqual(['2', '3']);
});

test('a channel becomes public, and gets a place for comments', async () => {
  const { methods } = ada;
  const { channel } = (await methods.createChannel({ title: 'Tides', users: [await findByTitle(ada, 'Ben')] }))!;
  await ben.take('updateChatJoin', ({ id }) => id === channel.id);
  // A name that is taken gives false, which differs from the undefined of an account at its limit.
  expect(await methods.checkChatUsername({ username: 'ben_harbor' })).toMatchObject({ result: false });
  expect(await methods.setChatUsername({ chat: channel, username: 'tide_table' })).toBe(true);
  expect((await ben.methods.getChatByUsername('tide_table'))!.chat.id).toBe(channel.id);

  const chat = await createSupergroup('Tide talk');
  await methods.setDiscussionGroup({ channel, chat });
  // Drops the updates collected so far, so that the wait for updateChat can't be met by one from
  // before the fetch.
  ada.updates.length = 0;
  expect((await methods.fetchFullChat(channel))!.fullInfo.linkedChatId).toBe(chat.id);
  await ada.take('updateChat', ({ id }) => id === chat.id);
  await methods.deleteChannel({ channelId: channel.id, accessHash: channel.accessHash });
  await ben.take('updateChatLeave', ({ id }) => id === channel.id);
});

test('at the limit of public chats, a name is only free for chats that are public already', async () => {
  const { methods } = ada;
  // The name asked for is never given to a chat, so the answer changes just with the number of
  // public chats.
  const canTake = async (publicChat?: AppChat) =>
    (await methods.checkChatUsername({ username: 'low_water', publicChat })).result;
  const publicChats: AppChat[] = [];
  // Creates public channels until the limit is reached, so the test needn't know the number. The
  // names count up from high_water_1, because the channel is added to the list before its name is
  // built.
  while (await canTake()) {
    const { channel } = (await methods.createChannel({ title: 'Harbour', users: [] }))!;
    publicChats.push(channel);
    await methods.setChatUsername({ chat: channel, username: `high_water_${publicChats.length}` });
  }
  expect(await canTake()).toBeUndefined();
  // A chat that is public already would just swap its name, and so isn't held up by the limit.
  expect(await canTake(publicChats[0])).toBe(true);
  // Makes room again, as a later test gives another channel of Ada's a public name.
  for (const { id, accessHash } of publicChats) await methods.deleteChannel({ channelId: id, accessHash });
});

test('new messages of an open channel arrive although the user has not joined it, also after a restart', async () => {
  const { channel } = (await ada.methods.createChannel({ title: 'Lighthouse', users: [] }))!;
  await ada.methods.setChatUsername({ chat: channel, username: 'light_house' });
  const { chat } = (await ben.methods.getChatByUsername('light_house'))!;

  // A second client for Ben's account plays the part of the restarted one.
  const restarted = await openWorkerAccount(server, '12025550102');
  await restarted.methods.fetchFullChat(chat);
  await ada.methods.sendMessage({ chat: channel, text: 'Fog' });
  // Ben isn't a member of the channel, so its news is asked for explicitly.
  restarted.methods.requestChannelDifference(chat.id);
  expect((await restarted.take('newMessage')).message.content.text).toMatchObject({ text: 'Fog' });
  await restarted.close();
});

// The tablet is a second client of Ada's account. Each change is made on one of the two and
// awaited on the other.
test('reading a chat removes its unread mark on other devices, and archiving it removes its pin', async () => {
  const tablet = await openWorkerAccount(server, '12025550101');
  // Accepts an update only if the mark is its sole field, so that other changes to a chat can't
  // end the wait.
  const isMark = ({ chat }: { chat: Partial<AppChat> }) => Object.keys(chat).join() === 'hasUnreadMark';
  const chat = await findByTitle(ada, 'Ben');
  await ada.methods.toggleDialogUnread({ chat, hasUnreadMark: true });
  expect((await tablet.take('updateChat', isMark)).chat.hasUnreadMark).toBe(true);
  // Gives the chat an unread message in addition to its mark before the tablet reads it.
  server.control.sendAs({ phone: '12025550102', to: '12025550101', text: 'Are you there?' });
  await tablet.take('newMessage', ({ chatId }) => chatId === chat.id);
  await tablet.methods.markMessageListRead({ chat, threadId: CHAT_MAIN_THREAD_ID });
  expect((await ada.take('updateChat', isMark)).chat.hasUnreadMark).toBeFalsy();

  await tablet.methods.toggleChatPinned({ chat, shouldBePinned: true });
  await tablet.methods.toggleChatArchived({ chat, folderId: 1 });
  // Pinning sends an update for this chat too. The check of isPinned passes over it and waits for
  // the removal.
  await ada.take('updateChatPinned', ({ id, isPinned }) => id === chat.id && !isPinned);
  await tablet.close();
});
