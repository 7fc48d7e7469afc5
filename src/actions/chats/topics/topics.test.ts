/*
 * Checks how `loadTopics` pages through a forum and merges an answer into state that may have
 * changed while the request was running. The later tests simulate such a change inside the faked
 * `fetchTopics`, which writes to the global state before it returns older data.
 */
import { expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { replaceThreadParam, updateThreadInfo, updateTopicEntry } from '../../../global/reducers';
import { selectChat, selectDraft, selectThreadInfo } from '../../../global/selectors';
import type { AppTopic } from '../../../shared/types';
import './loading';

vi.mock('../../../app/callApi', () => import('../../../../test/actions'));

const makeTopic = (id: number, lastMessageId: number, isPinned = false) =>
  ({ id, lastMessageId, isPinned, date: id, title: `${id}` }) as AppTopic;

test("each page of topics starts after the oldest topic that isn't pinned", async () => {
  const forum = makeChat({ isForum: true });
  // Topic 7 has the lowest last message, 10, but is pinned and must not become the offset. Of the
  // others, topic 9 with message 50 is the oldest, so the second page starts there.
  const pages = [[makeTopic(7, 10, true), makeTopic(8, 90), makeTopic(9, 50)], [makeTopic(5, 20)]];
  const answer = { count: 4, users: [], chats: [], messages: [], draftsById: {}, shouldOrderByCreateDate: undefined };
  answerCalls({
    fetchTopics: ({ offsetTopicId }) => ({
      ...answer,
      topics: pages[offsetTopicId ? 1 : 0],
      readInboxMessageIdByTopicId: { 8: 88 },
    }),
  });
  setGlobal(makeGlobal({ chats: [forum] }));

  // The third round must not send anything: 4 topics are listed by then, which equals the count in
  // the answer.
  for (let i = 0; i < 3; i++) {
    getActions().loadTopics({ chatId: forum.id });
    await vi.waitFor(() => expect(selectChat(getGlobal(), forum.id)?.listedTopicIds).toHaveLength(i ? 4 : 3));
  }
  // Also proves that there were exactly two requests, as `toMatchObject` compares the length of
  // arrays. The first page is larger than the later ones.
  expect(getCalls('fetchTopics')).toMatchObject([[{ limit: 500 }], [{ offsetTopicId: 9, offsetId: 50, limit: 20 }]]);
  expect(selectThreadInfo(getGlobal(), forum.id, 8)?.lastReadInboxMessageId).toBe(88);
});

test('reloading topics keeps newer messages and removes deleted topics', async () => {
  const topic = { ...makeTopic(8, 90), unreadCount: 0 };
  // Topic 7 is missing from the answer below. As that answer holds 1 topic of a count of 1, the
  // list is complete and topic 7 must have been deleted.
  const forum = makeChat({ isForum: true, topics: { 7: makeTopic(7, 80), 8: topic }, listedTopicIds: [8, 7] });
  const typed = { text: { text: 'Compost is' }, date: 1, isLocal: true };
  answerCalls({
    async fetchTopics() {
      // Lets the handler go on to wait for the answer, so that the message and the draft below
      // arrive during the request.
      await Promise.resolve();
      const withMessage = updateTopicEntry(getGlobal(), forum.id, 8, { lastMessageId: 91, unreadCount: 1 });
      setGlobal(replaceThreadParam(withMessage, forum.id, 8, 'draft', typed));
      return {
        ...{ topics: [topic], count: 1, users: [], chats: [], messages: [], shouldOrderByCreateDate: undefined },
        draftsById: { 8: { text: { text: 'Comp' } } },
        readInboxMessageIdByTopicId: {},
      };
    },
  });
  setGlobal(makeGlobal({ chats: [forum] }));

  // Without `force`, this would ask for the page after topic 7, and later pages don't remove
  // topics.
  getActions().loadTopics({ chatId: forum.id, force: true });
  await vi.waitFor(() => expect(selectChat(getGlobal(), forum.id)?.listedTopicIds).toEqual([8]));
  expect(selectChat(getGlobal(), forum.id)!.topics![8]).toMatchObject({ lastMessageId: 91, unreadCount: 1 });
  // The draft typed during the request must win over the shorter one from the server.
  expect(selectDraft(getGlobal(), forum.id, 8)).toEqual(typed);
});

test('messages that are read while the topics are loading stay read', async () => {
  const topic = { ...makeTopic(8, 90), unreadCount: 5 };
  const forum = makeChat({ isForum: true, topics: { 8: topic } });
  answerCalls({
    async fetchTopics() {
      await Promise.resolve();
      // The user reads everything during the request, while the answer still reports 5 unread
      // messages.
      const withoutUnread = updateTopicEntry(getGlobal(), forum.id, 8, { unreadCount: 0 });
      setGlobal(updateThreadInfo(withoutUnread, forum.id, 8, { lastReadInboxMessageId: 90 }));
      return {
        ...{ topics: [topic], count: 1, users: [], chats: [], messages: [], shouldOrderByCreateDate: undefined },
        draftsById: {},
        readInboxMessageIdByTopicId: { 8: 85 },
      };
    },
  });
  setGlobal(makeGlobal({ chats: [forum] }));

  getActions().loadTopics({ chatId: forum.id });
  await vi.waitFor(() => expect(selectChat(getGlobal(), forum.id)?.listedTopicIds).toEqual([8]));
  expect(selectChat(getGlobal(), forum.id)!.topics![8].unreadCount).toBe(0);
  // The read position only moves forward: of the stored 90 and the answered 85, the higher one is
  // kept.
  expect(selectThreadInfo(getGlobal(), forum.id, 8)?.lastReadInboxMessageId).toBe(90);
});
