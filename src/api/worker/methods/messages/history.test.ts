import { expect, test } from 'vitest';
import { startAccounts } from '../../../../../test/workerAccount';
import { ARCHIVED_FOLDER_ID, CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';

const { server, ben } = await startAccounts('ben');
const news = await ben.findChat('harbour_news');

const fetchNews = async (limit: number) =>
  (await ben.methods.fetchMessages({ chat: news, threadId: CHAT_MAIN_THREAD_ID, offsetId: 3_000_000_000, limit }))!;

test('messages of an open channel arrive after a lost connection, even before the chat list is loaded', async () => {
  await fetchNews(1);
  server.control.cutConnections();
  server.control.sendAs({ phone: '12025550110', to: 'Harbour News', text: 'The storm is over' });
  await ben.take('updateConnectionState', ({ connectionState }) => connectionState === 'connectionStateConnecting');
  await ben.take('updateConnectionState', ({ connectionState }) => connectionState === 'connectionStateReady');
  ben.methods.requestChannelDifference(news.id);
  await ben.take('newMessage', ({ message }) => message.content?.text?.text === 'The storm is over');
});

test('a page of posts brings the counts of their comments, and a post its comments', async () => {
  const { messages } = await fetchNews(10);
  expect(messages).toHaveLength(10);
  const { threadInfoUpdates } = await ben.take('updateThreadInfos');
  const commented = threadInfoUpdates.find((info) => 'messagesCount' in info && info.messagesCount);
  const postId = (commented as { originMessageId: number }).originMessageId;

  const discussion = (await ben.methods.fetchDiscussionMessage({ chat: news, messageId: postId }))!;
  const comments = await ben.methods.fetchMessages({ chat: news, threadId: postId, limit: 10 });
  const commentIds = comments!.messages.map(({ id }) => id);
  expect(commentIds).toHaveLength(3);
  expect(discussion).toMatchObject({
    threadId: discussion.topMessages[0].id,
    firstMessageId: commentIds.at(-1),
    lastMessageId: commentIds[0],
    chatId: comments!.messages[0].chatId,
  });
  expect(discussion.messages.map(({ id }) => id)).toEqual([discussion.threadId, discussion.firstMessageId]);
});

test('loading a single message tells whether it is deleted or its channel is closed', async () => {
  const { messages } = await fetchNews(1);
  const [{ id }] = messages;
  expect(await ben.methods.fetchMessage({ chat: news, messageId: id })).toMatchObject({ message: messages[0] });
  expect(await ben.methods.fetchMessage({ chat: news, messageId: id + 1 })).toBe('MESSAGE_DELETED');

  server.control.failNext({ request: 'messages.GetHistory', text: 'CHANNEL_PRIVATE' });
  expect(await fetchNews(1)).toBeUndefined();
  expect(await ben.take('updateChat', ({ chat }) => chat.isRestricted)).toMatchObject({ id: news.id });
});

test('views come for all messages or for none', async () => {
  const { messages } = await fetchNews(1);
  const ids = Array.from({ length: 101 }, (_, index) => messages[0].id + 100 - index);
  const answer = await ben.methods.fetchMessageViews({ chat: news, ids });
  expect(answer!.viewsInfo.map(({ id }) => id)).toEqual(ids);
  expect(answer!.viewsInfo.at(-1)!.views).toBe(messages[0].viewsCount);

  server.control.failNext({ request: 'messages.GetMessagesViews', text: 'MSG_ID_INVALID' });
  expect(await ben.methods.fetchMessageViews({ chat: news, ids })).toBeUndefined();
});

test('search asks nothing without a condition, and finds messages by their kind', async () => {
  const runs = () => server.control.countRuns({ request: 'messages.SearchGlobal' });
  expect(await ben.methods.searchMessagesGlobal({ minDate: 1 })).toBeUndefined();
  expect(runs()).toBe(0);
  const { messages } = (await ben.methods.searchMessagesGlobal({ type: 'media', limit: 4 }))!;
  expect(messages).toHaveLength(4);
  for (const { content } of messages) expect(content.photo ?? content.video).toBeDefined();

  const inChat = (await ben.methods.searchMessagesLocal({ chat: news, type: 'media', limit: 2 }))!;
  expect(inChat).toMatchObject({ totalCount: 10, nextOffsetId: inChat.messages[1].id });
});

test('a search through all chats finds those messages too that share their second with the end of a page', async () => {
  const ada = await ben.findChat('ada_winter');
  for (let i = 0; i < 5; i++) server.control.sendAs({ phone: '12025550101', to: '12025550102', text: 'Fireworks!' });
  const foundIds: number[] = [];
  let end = {};
  for (let i = 0; i < 3; i++) {
    const page = (await ben.methods.searchMessagesGlobal({ query: 'fireworks', limit: 2, ...end }))!;
    foundIds.push(...page.messages.map(({ id }) => id));
    end = { offsetRate: page.nextRate, offsetPeer: ada, offsetId: foundIds.at(-1) };
  }
  expect(foundIds).toHaveLength(5);
  expect(new Set(foundIds).size).toBe(5);
});

test('a search through all chats includes the archive', async () => {
  server.control.sendAs({ phone: '12025550101', to: '12025550102', text: 'Lanterns at dusk' });
  await ben.methods.toggleChatArchived({ chat: await ben.findChat('ada_winter'), folderId: ARCHIVED_FOLDER_ID });
  expect((await ben.methods.searchMessagesGlobal({ query: 'lanterns' }))!.totalCount).toBe(1);
});

test('reading a chat makes the page ask for its new counters', async () => {
  const { messages } = await fetchNews(1);
  await ben.methods.markMessageListRead({ chat: news, threadId: CHAT_MAIN_THREAD_ID, maxId: messages[0].id });
  await ben.take('requestChatUpdate', ({ id }) => id === news.id);
  const chat = await ben.methods.requestChatUpdate({ chat: news });
  expect(chat).toMatchObject({ unreadCount: 0, lastReadInboxMessageId: messages[0].id });
});
