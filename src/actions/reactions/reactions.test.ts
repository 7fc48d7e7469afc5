/*
 * Tests choosing reactions, the server's updates about them, unread reactions and the list of
 * reactors, with the real actions and state. `start` builds a state with one open chat,
 * `answerCalls` sets what the server replies, and `callsAnswered` lets the handlers finish before
 * the results are compared. Several tests hold a reply back or call two actions in a row, because
 * the difficult cases arise while a request is still running.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { getChosenReactions } from '../../global/helpers';
import { updateChatMessage } from '../../global/reducers';
import { selectChat, selectChatMessage, selectTabRecord } from '../../global/selectors';
import type { AppMessage, AppReactionCount, AppRecentReaction, AppSticker } from '../../shared/types';
import { countAsSeen } from '../chats/countAsSeen';
import '../messages/readMarks';
import { applyReactionsUpdate, updateChatKeepingUnreadReactions } from '../messages/updates/reactions';
import '../ui/toastsAndDialogs';
import '.';

vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const chatId = '-5';
const actions = getActions();

/**
 * `chosenOrder` marks a reaction as the user's own. Used as `map(count)`, the index becomes the
 * order, so `a`, `b` and `c` are chosen with 0, 1 and 2. A direct call such as `count('z')` leaves
 * it undefined and stands for a reaction of somebody else.
 */
const count = (emoticon: string, chosenOrder?: number): AppReactionCount => ({
  reaction: { emoticon },
  count: 1,
  chosenOrder,
});
const recent = (emoticon: string, peerId: string, isUnread?: boolean): AppRecentReaction => ({
  reaction: { emoticon },
  peerId,
  addedDate: 1,
  isUnread,
});
/**
 * Returns the user's own reactions in the order of choice, as the state has them now.
 */
const readChosen = (id = 1) =>
  getChosenReactions(selectChatMessage(getGlobal(), chatId, id)!).map(({ emoticon }) => emoticon);
/**
 * Pairs the message id with the complete list that was sent, since a request contains all chosen
 * reactions and not just the new one.
 */
const sentReactions = () =>
  getCalls('sendReaction').map(([{ messageId, reactions }]) => [messageId, reactions!.map(({ emoticon }) => emoticon)]);
const choose = (emoticon: string, messageId = 1) =>
  actions.toggleReaction({ chatId, messageId, reaction: { emoticon } });

/**
 * `limit` is the number of reactions that a user without premium may have on a message. The chat
 * begins with an empty list of unread reactions even if its counter is higher, as when they
 * haven't been loaded yet.
 */
function start(messages: Partial<AppMessage>[], { limit = 3, unreadReactionsCount = 0 } = {}) {
  const tab = makeTab({ messageLists: [{ chatId, threadId: -1, type: 'thread' }] });
  const records = messages.map((message) => makeMessage({ chatId, ...message }));
  setGlobal(
    makeGlobal({
      currentUserId: '1',
      connectionState: 'connectionStateReady',
      appConfig: { maxUserReactionsDefault: limit } as never,
      users: [makeUser({ id: '1' })],
      chats: [makeChat({ id: chatId, unreadReactionsCount, unreadReactions: [] })],
      messages: makeHistory(chatId, records),
      byTabId: { [tab.id]: tab },
    }),
  );
}

beforeEach(() => answerCalls({ sendReaction: () => true }));

test.each<[string, string[], number, string, string[]]>([
  ['the first reaction is added', [], 1, 'a', ['a']],
  ['with a limit of one, a new reaction replaces the old one', ['a'], 1, 'b', ['b']],
  ['beyond the limit, the oldest reaction is removed', ['a', 'b', 'c'], 3, 'd', ['b', 'c', 'd']],
  ['a chosen reaction is removed, and the others keep their order', ['a', 'b', 'c'], 3, 'b', ['a', 'c']],
])('%s', async (_, chosen, limit, emoticon, expected) => {
  start([{ id: 1, reactions: { results: chosen.map(count) } }], { limit });
  choose(emoticon);
  // Checked before the request is answered: the choice must be visible at once.
  expect(readChosen()).toEqual(expected);
  await callsAnswered();
  expect(sentReactions()).toEqual([[1, expected]]);
});

test('a rejected reaction is removed, and those of other people stay', async () => {
  start([{ id: 1, reactions: { results: ['a', 'b', 'c'].map(count) } }]);
  let refuse = () => {};
  answerCalls({
    sendReaction: () =>
      new Promise((resolve) => {
        // Leaves the request open until the test calls `refuse`.
        refuse = () => resolve(undefined);
      }),
  });
  // With a limit of three, this turns `a`, `b`, `c` into `b`, `c`, `d`. The refusal must therefore
  // also bring back `a`, which had been pushed out.
  choose('d');
  await callsAnswered();
  const { reactions } = selectChatMessage(getGlobal(), chatId, 1)!;
  // Somebody else reacts while the request is running. Restoring the whole former message would
  // lose this reaction.
  const results = [...reactions!.results, count('z')];
  setGlobal(updateChatMessage(getGlobal(), chatId, 1, { reactions: { ...reactions, results } }));
  refuse();
  await callsAnswered();
  expect(readChosen()).toEqual(['a', 'b', 'c']);
  expect(selectChatMessage(getGlobal(), chatId, 1)!.reactions!.results).toContainEqual(count('z'));
});

test('a premium reaction opens an explanation for other users', async () => {
  start([{ id: 1 }]);
  const global = getGlobal();
  const emoji = { id: '8', isFree: false } as AppSticker;
  // The numeric key 8 becomes the string `8`, which is what `documentId` looks up.
  setGlobal({ ...global, customEmojis: { ...global.customEmojis, byId: { 8: emoji } } });
  actions.toggleReaction({ chatId, messageId: 1, reaction: { documentId: '8' } });
  await callsAnswered();
  expect([readChosen(), sentReactions()]).toEqual([[], []]);
  expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1);
});

test("a rejection doesn't affect a later choice", async () => {
  start([{ id: 1 }], { limit: 1 });
  answerCalls({
    // Refuses `a`, because `false || undefined` gives undefined, and accepts `b` with true.
    sendReaction: async ({ reactions }) => reactions![0].emoticon !== 'a' || undefined,
  });
  choose('a');
  // Chosen while the request for `a` is still open. Undoing `a` now would restore the empty list
  // from before it and so lose `b`.
  choose('b');
  await callsAnswered();
  expect(readChosen()).toEqual(['b']);
});

test("updates from before a choice don't undo it, and later ones apply", async () => {
  start([{ id: 1 }]);
  setGlobal({ ...getGlobal(), connectionState: 'connectionStateReady' });
  let confirm = () => {};
  answerCalls({
    sendReaction: () =>
      new Promise((resolve) => {
        confirm = () => resolve(true);
      }),
  });
  // Applies an update from the server that knows just this one reaction, and returns what the
  // message shows afterwards.
  const hearOf = (emoticon: string) => {
    const message = selectChatMessage(getGlobal(), chatId, 1)!;
    const reactions = { results: [count(emoticon)] };
    setGlobal(applyReactionsUpdate(getGlobal(), chatId, 1, reactions, message.isOutgoing, message));
    return selectChatMessage(getGlobal(), chatId, 1)!.reactions!.results.map((result) => result.reaction.emoticon);
  };
  choose('a');
  // The update doesn't contain `a`, but the choice is unconfirmed, so it is added to the results.
  expect(hearOf('z')).toEqual(['z', 'a']);
  confirm();
  await callsAnswered();
  // The update may also have been newer, if another device has removed the reaction.
  expect(getCalls('fetchMessageReactions')).toHaveLength(1);
  // After the confirmation, the choice is no longer held, and the update replaces everything,
  // including `a`.
  expect(hearOf('y')).toEqual(['y']);
});

test('reactions to a group of files belong to the first file', async () => {
  start([3, 4, 5].map((id) => ({ id, groupedId: 'files' })));
  // Pressed on the last file of the group, but both the state and the request must name message 3.
  choose('a', 5);
  await callsAnswered();
  expect([readChosen(3), readChosen(5)]).toEqual([['a'], []]);
  expect(sentReactions()).toEqual([[3, ['a']]]);
});

test('unread reactions play once when they are visible, and the next ones are loaded', async () => {
  const reactions = { results: [count('a')], recentReactions: [recent('a', '2', true)] };
  start([{ id: 7, isOutgoing: true, reactions }], { unreadReactionsCount: 3 });
  actions.animateUnreadReaction({ messageIds: [7] });
  await callsAnswered();
  // The key joins `msg`, the chat id `-5` and the message id as `-7`.
  expect(selectTabRecord(getGlobal()).activeReactions).toEqual({ 'msg-5-7': [{ emoticon: 'a' }] });
  expect(selectChat(getGlobal(), chatId)!.unreadReactionsCount).toBe(2);
  expect(selectChatMessage(getGlobal(), chatId, 7)!.reactions!.recentReactions![0].isUnread).toBeFalsy();
  expect(getCalls('markMessagesRead')).toHaveLength(1);
  // Two unread reactions remain but none is loaded, so the next ones are requested, starting from
  // the message just seen.
  expect(getCalls('fetchUnreadReactions')).toEqual([[expect.objectContaining({ offsetId: 7 })]]);
});

test("unread reactions are kept after a failed request, and those that were seen during the request don't return", async () => {
  start([{ id: 7, isOutgoing: true }], { unreadReactionsCount: 2 });
  actions.fetchUnreadReactions({ chatId });
  await callsAnswered();
  // No answer was set for this request, so it fails, and the counter must keep its value.
  expect(selectChat(getGlobal(), chatId)!.unreadReactionsCount).toBe(2);

  const reactions = { results: [count('a')], recentReactions: [recent('a', '2', true)] };
  const messages = [8, 7].map((id) => makeMessage({ id, chatId, isOutgoing: true, reactions }));
  answerCalls({ fetchUnreadReactions: async () => ({ messages, users: [], chats: [], totalCount: 2 }) });
  actions.fetchUnreadReactions({ chatId });
  // Message 7 is seen while the request is running. The answer still reports it as unread, so it
  // must be left out: 2 - 1 = 1, and just 8 remains.
  actions.animateUnreadReaction({ messageIds: [7] });
  await callsAnswered();
  expect(selectChat(getGlobal(), chatId)).toMatchObject({ unreadReactions: [8], unreadReactionsCount: 1 });

  // An answer without messages is different from a failure: it clears the counter, which becomes
  // undefined and not 0.
  answerCalls({ fetchUnreadReactions: async () => ({ messages: [], users: [], chats: [], totalCount: 0 }) });
  actions.fetchUnreadReactions({ chatId });
  await callsAnswered();
  expect(selectChat(getGlobal(), chatId)!.unreadReactionsCount).toBeUndefined();
});

test('further pages of people who have reacted are added without duplicates', async () => {
  start([{ id: 1 }]);
  const answer = (peerIds: string[], nextOffset?: string) =>
    answerCalls({
      fetchMessageReactionsList: async () =>
        ({ reactions: peerIds.map((id) => recent('a', id)), nextOffset, count: 3, users: [], chats: [] }) as never,
    });
  const load = async () => {
    actions.loadReactors({ chatId, messageId: 1 });
    await callsAnswered();
    return selectChatMessage(getGlobal(), chatId, 1)!.reactors!.reactions.map(({ peerId }) => peerId);
  };
  answer(['2', '3'], 'next');
  expect(await load()).toEqual(['2', '3']);
  // Overlaps with the first page in `3`, which must appear once. It has no `nextOffset`, so it is
  // the last page.
  answer(['3', '4']);
  expect(await load()).toEqual(['2', '3', '4']);
  // After the last page, loading starts from the beginning, and the answer replaces the list
  // instead of extending it.
  answer(['5', '2']);
  expect(await load()).toEqual(['5', '2']);
});

test("after marking all as read, seeing old messages doesn't lower the counters of new mentions and reactions", () => {
  const reactions = { results: [count('a')], recentReactions: [recent('a', '2', true)] };
  start([{ id: 7, isOutgoing: true, reactions, hasUnreadMention: true }], { unreadReactionsCount: 1 });
  actions.readAllMentions();
  actions.readAllReactions();

  // The counters that the server reports for newer messages, after everything in the chat was
  // marked as read.
  const news = { unreadMentionsCount: 1, unreadReactionsCount: 1 };
  const global = updateChatKeepingUnreadReactions(getGlobal(), chatId, news);
  // Message 7 has lost its unread marks above. If it still had them, seeing it would lower both
  // counters from 1 to 0.
  expect(selectChat(countAsSeen(global, chatId, [7]), chatId)).toMatchObject(news);
});
