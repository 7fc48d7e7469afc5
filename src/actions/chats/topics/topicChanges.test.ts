/*
 * Runs the actions that create, edit, delete and pin topics against a faked API, and checks the
 * global state and the requests that result. `show` builds a fresh state with one forum and one
 * tab, so a test calls it before its actions. The handlers finish asynchronously, which is why
 * most expectations are polled with `vi.waitFor`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { selectChat, selectChatMessages, selectTabRecord } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { ManagementProgress } from '../../../shared/enums';
import { ExposedPromise } from '../../../shared/schedulers';
import type { AppMessage, AppTopic } from '../../../shared/types';
import '../../messages';
import '..';
import '../../ui/toastsAndDialogs';
import './topicChanges';
import './topicPanels';

// Vitest hoists this above the imports, so the action modules already get the fake `callApi` when
// they load.
vi.mock('../../../app/callApi', () => import('../../../../test/actions'));

const makeTopic = (id: number, isPinned = false) =>
  ({ id, title: `${id}`, isPinned, lastMessageId: id, unreadCount: 0 }) as AppTopic;

/**
 * Topic 7 is the only pinned one, which already reaches the limit of 1 that `show` configures.
 */
const forum = makeChat({
  isForum: true,
  topics: { 1: makeTopic(1), 7: makeTopic(7, true), 8: makeTopic(8) },
  listedTopicIds: [7, 8, 1],
  topicsCount: 3,
});
const chatId = forum.id;

function show(fields: Partial<TabState>, messages: AppMessage[] = []) {
  const tab = makeTab(fields);
  const appConfig = { topicsPinnedLimit: 1 } as never;
  setGlobal(
    makeGlobal({ chats: [forum], messages: makeHistory(chatId, messages), byTabId: { [tab.id]: tab }, appConfig }),
  );
}

beforeEach(() => answerCalls());

test('a deleted topic is removed with its messages, its unread count and its place in the history', async () => {
  // The deleted topic is both the current entry and an older one, so only the middle entry may
  // remain.
  const lists = [7, 8, 7].map((threadId) => ({ chatId, threadId, type: 'thread' as const }));
  // Messages 17 and 18 belong to topics 7 and 8 through their reply info, which is how the handler
  // finds what to delete with the topic.
  const messages = [7, 8].map((topicId) => {
    const replyInfo = { type: 'message', replyToMsgId: topicId, isForumTopic: true } as const;
    return makeMessage({ id: topicId + 10, chatId, replyInfo });
  });
  show({ messageLists: lists, editTopicPanel: { chatId, topicId: 7 } }, messages);
  answerCalls({ deleteTopic: async () => true as const });

  getActions().deleteTopic({ chatId, topicId: 7 });
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).messageLists).toEqual([lists[1]]));
  expect(selectTabRecord(getGlobal()).editTopicPanel).toBeUndefined();
  const { topics, listedTopicIds, topicsCount } = selectChat(getGlobal(), chatId)!;
  expect([Object.keys(topics!), listedTopicIds, topicsCount]).toEqual([['1', '8'], [8, 1], 2]);
  // Polled separately, because the messages are removed through an `apiUpdate` and not by the
  // change that shortens the history.
  await vi.waitFor(() => expect(Object.keys(selectChatMessages(getGlobal(), chatId)!)).toEqual(['18']));
});

test.each([
  ['createTopicPanel', { chatId }, () => getActions().createTopic({ chatId, title: 'Compost', iconColor: 1 })],
  ['editTopicPanel', { chatId, topicId: 8 }, () => getActions().editTopic({ chatId, topicId: 8, title: 'Compost' })],
] as const)('after a failure, the user can try again in the %s', async (panel, state, save) => {
  // No answer is set for either request, so both come back without a result and count as failed.
  show({ [panel]: state });
  save();
  await vi.waitFor(() => expect(selectTabRecord(getGlobal())[panel]).toEqual({ ...state, isLoading: true }));
  await vi.waitFor(() => expect(selectTabRecord(getGlobal())[panel]).toEqual({ ...state, isLoading: false }));
  // While the edit panel is open, the new title is only stored once the server has accepted it, so
  // the old one must still be there.
  expect(selectChat(getGlobal(), chatId)!.topics![8].title).toBe('8');
});

test("a new topic isn't opened if the user has opened another chat since", async () => {
  // Holds the answer back until the panel belongs to another chat. The handler then finds `-1009`
  // instead of the chat it asked for, and returns before it opens the thread.
  const answer = new ExposedPromise<number>();
  answerCalls({ createTopic: () => answer.promise });
  const messageLists = [{ chatId, threadId: 8, type: 'thread' as const }];
  show({ createTopicPanel: { chatId }, messageLists });
  getActions().createTopic({ chatId, title: 'Compost', iconColor: 1 });
  getActions().openCreateTopicPanel({ chatId: '-1009' });
  answer.resolve(9);
  await callsAnswered();
  expect(selectTabRecord(getGlobal())).toMatchObject({ createTopicPanel: { chatId: '-1009' }, messageLists });
});

test('a failed change of the topics setting shows one message, and no request is sent without a change', async () => {
  show({});
  answerCalls({
    toggleForum: () => {
      // The text starts with the prefix that `toggleForum` looks for, so a notification is
      // expected and not the dialog used for other errors.
      throw new Error('A wait of 60 seconds is required');
    },
  });
  // The group is already a forum and nothing is being saved, so this call returns early. The
  // single request counted below comes from the next call.
  getActions().toggleForum({ chatId, isEnabled: true });
  getActions().toggleForum({ chatId, isEnabled: false });
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1));
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).management.progress).toBe(ManagementProgress.Error));
  expect(selectTabRecord(getGlobal()).dialogs ?? []).toEqual([]);
  expect(getCalls('toggleForum')).toHaveLength(1);
});

test("the server's limit for pinned topics is respected", async () => {
  show({});
  getActions().toggleTopicPinned({ chatId, topicId: 8, isPinned: true });
  // Unpinning skips the limit check, so this is the only request that may be sent. The pin before
  // it is refused, as 1 pinned topic already meets the limit of 1.
  getActions().toggleTopicPinned({ chatId, topicId: 7, isPinned: false });
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1));
  expect(getCalls('togglePinnedTopic')).toMatchObject([[{ topicId: 7, isPinned: false }]]);
});
