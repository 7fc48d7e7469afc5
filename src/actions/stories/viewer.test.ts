/*
 * Follows the story viewer through opening, stepping, deletion, closing and replies, with replaced
 * server calls. Before each test the state is filled with people and their stories; the tests then
 * start actions and read the open story from the tab as a pair of peer id and story id. A pair of
 * undefined values means that the viewer is closed. Steps between loaded stories take effect at
 * once and are checked directly, while tests that load stories or mark them as read wait for the
 * state.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeStory, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { addStories, updatePeer } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { PeerStories } from '../../global/types';
import { ExposedPromise } from '../../shared/schedulers';
import '../ui/toastsAndDialogs';
import '.';
import './viewer';

vi.mock('../../app/callApi', () => import('../../../test/actions'));

const getViewer = () => selectTabRecord(getGlobal()).storyViewer;
const getShown = () => [getViewer().peerId, getViewer().storyId];
/**
 * Gives the read marks sent so far in the same form as `getShown`, so that both can be compared.
 */
const getRead = () => getCalls('markStoryRead').map(([{ peer, storyId }]) => [peer.id, storyId]);

function makeStories(peerId: string, ids: number[], fields: Partial<PeerStories> = {}): PeerStories {
  const byId = Object.fromEntries(ids.map((id) => [id, makeStory({ id, peerId })]));
  // `lastUpdatedAt` falls as the peer id grows, from 99 for user 1 to 96 for user 4, so people
  // with lower ids were updated more recently.
  return { byId, orderedIds: ids, pinnedIds: [], lastUpdatedAt: 100 - Number(peerId), ...fields };
}

/**
 * Records the open story after each step, so that a whole path can be compared at once.
 */
function step(times: number, direction: 'openNextStory' | 'openPreviousStory' = 'openNextStory') {
  return Array.from({ length: times }, () => {
    getActions()[direction]();
    return getShown();
  });
}

/** Users 1 and 2 have one story, 3 has two, those of 4 have been read, and the stories of 5 haven't loaded. */
beforeEach(() => {
  const users = ['1', '2', '3', '4', '5'].map((id) => makeUser({ id, isContact: true, hasStories: true }));
  const stories = {
    1: makeStories('1', [11]),
    2: makeStories('2', [21]),
    3: makeStories('3', [31, 32]),
    4: makeStories('4', [41], { lastReadId: 41 }),
  };
  setGlobal(addStories(makeGlobal({ users, chats: [makeChat({ id: '1' })] }), stories));
  answerCalls({ markStoryRead: async ({ storyId }) => [storyId] });
});

test("each person's stories are shown once and in order, although read ones move to the end of the ribbon", async () => {
  getActions().openStoryViewer({ peerId: '1' });
  const shown: unknown[] = [];
  while (getViewer().peerId) {
    const { peerId = '', storyId = 0 } = getViewer();
    shown.push([peerId, storyId]);
    getActions().viewStory({ peerId, storyId });
    await vi.waitFor(() => expect(getGlobal().stories.byPeerId[peerId].lastReadId).toBe(storyId));
    // An update for the open story gives the ribbon a reason to be sorted again in the middle of
    // the run. The viewer must still move on in the order it had when it opened.
    getActions().apiUpdate({ '@type': 'updateStory', peerId, story: makeStory({ id: storyId, peerId }) });
    getActions().openNextStory();
  }
  // User 5 is missing because none of their stories have loaded.
  expect(shown).toEqual([
    ['1', 11],
    ['2', 21],
    ['3', 31],
    ['3', 32],
    ['4', 41],
  ]);
  // Story 41 was already read at the start, so only the first four send a mark.
  expect(getRead()).toEqual(shown.slice(0, 4));
});

test('going back opens the last story of the previous person, and stops at the first one', () => {
  getActions().openStoryViewer({ peerId: '4' });
  // The fifth step finds nobody before user 1, so story 11 stays open, whereas a step past the
  // last story closes the viewer.
  expect(step(5, 'openPreviousStory')).toEqual([
    ['3', 32],
    ['3', 31],
    ['2', 21],
    ['1', 11],
    ['1', 11],
  ]);
});

// Each row holds the options for opening and the place expected after each step, where an empty
// list stands for a closed viewer.
test.each([
  ['one person', { peerId: '3', isSinglePeer: true }, [['3', 32], []]],
  ['one story', { peerId: '3', storyId: 31, isSingleStory: true }, [[]]],
  ['the stories of a profile', { peerId: '3', storyId: 39, isPrivate: true, isSinglePeer: true }, [['3', 35], []]],
])('the viewer closes after %s', (_name, opening, expected) => {
  const { stories } = getGlobal();
  // Active stories are listed from the oldest, 31 and 32, and those of the profile from the
  // newest, 39 and 35. The step after 39 on the profile therefore leads to 35, although its id is
  // lower.
  const pinned = makeStories('3', [31, 32, 35, 39], { orderedIds: [31, 32], pinnedIds: [39, 35] });
  setGlobal({ ...getGlobal(), stories: { ...stories, byPeerId: { ...stories.byPeerId, 3: pinned } } });

  getActions().openStoryViewer(opening);
  const undefinedPair = [undefined, undefined];
  expect(step(expected.length)).toEqual(expected.map((pair) => (pair.length ? pair : undefinedPair)));
});

test('the next story opens if the current one is deleted', () => {
  getActions().openStoryViewer({ peerId: '3' });
  getActions().apiUpdate({ '@type': 'deleteStory', peerId: '3', storyId: 31 });
  // Story 31 is no longer in the list, but 32 is still found as the next higher id.
  expect(step(1)).toEqual([['3', 32]]);
  getActions().apiUpdate({ '@type': 'deleteStory', peerId: '3', storyId: 32 });
  // User 3 has no story left, so the next person follows.
  expect(step(1)).toEqual([['4', 41]]);
});

test('unknown stories are loaded before the viewer opens', async () => {
  answerCalls({
    fetchPeerStories: async () => ({
      users: [],
      chats: [],
      stories: makeStories('5', [51, 52]).byId,
      lastReadStoryId: 51,
    }),
  });
  getActions().openStoryViewer({ peerId: '5' });
  // The answer gives 51 as the last story read, so the viewer starts at 52.
  await vi.waitFor(() => expect(getShown()).toEqual(['5', 52]));
  getActions().closeStoryViewer();
  // A message has brought a newer record of the user.
  setGlobal(updatePeer(getGlobal(), '5', { maxStoryId: 53 }));
  // The record now names story 53, which isn't among the loaded ones, so the stories are requested
  // again. The answer has nothing newer, and 52 opens as before.
  getActions().openStoryViewer({ peerId: '5' });
  await vi.waitFor(() => expect(getCalls('fetchPeerStories')).toHaveLength(2));
  await vi.waitFor(() => expect(getShown()).toEqual(['5', 52]));
  getActions().closeStoryViewer();

  answerCalls({ fetchPeerStories: async () => ({ users: [], chats: [], stories: {}, lastReadStoryId: 52 }) });
  // Forgets all loaded stories, so that the next opening depends on the empty answer.
  setGlobal({ ...getGlobal(), stories: { ...getGlobal().stories, byPeerId: {} } });
  getActions().openStoryViewer({ peerId: '5' });
  await vi.waitFor(() => expect(getGlobal().users.byId[5].hasStories).toBe(false));
  expect(getShown()).toEqual([undefined, undefined]);
});

test('only the stories that were pressed last are opened', async () => {
  // This promise is resolved by hand, so the answer for user 5 can arrive after the stories of
  // user 2 have opened.
  const answer = new ExposedPromise<{ users: []; chats: []; stories: PeerStories['byId'] }>();
  answerCalls({ fetchPeerStories: async () => ({ ...(await answer.promise), lastReadStoryId: 0 }) });
  getActions().openStoryViewer({ peerId: '5' });
  getActions().openStoryViewer({ peerId: '2' });
  answer.resolve({ users: [], chats: [], stories: makeStories('5', [51]).byId });
  // Waits until the late answer has been stored; an earlier check would pass without testing
  // anything.
  await vi.waitFor(() => expect(getGlobal().stories.byPeerId[5]).toBeDefined());
  expect(getShown()).toEqual(['2', 21]);
});

test('closing the viewer keeps the sound setting and the ribbon', () => {
  getActions().openStoryViewer({ peerId: '1' });
  getActions().setStoryViewerMuted({ isMuted: false });
  getActions().closeStoryViewer();
  // `toEqual` ignores fields that are undefined, so it doesn't matter whether closing removes the
  // other fields or only clears them.
  expect(getViewer()).toEqual({ isMuted: false, isRibbonShown: false });
});

test.each([
  [{ text: 'Nice' }, 'Story.Tooltip.MessageSent'],
  [{ text: '❤', isReaction: true }, 'Story.Tooltip.ReactionSent'],
  [{ text: 'Nice', scheduledAt: 1_900_000_000 }, 'Message scheduled'],
])('after a reply, a toast offers to open the chat: %o', (content, message) => {
  const getNotices = () => selectTabRecord(getGlobal()).notifications;
  // A message with its own `messageList`, sent while no story is open, must not bring a toast.
  getActions().sendMessage({ ...content, messageList: { chatId: '1', threadId: -1, type: 'thread' } });
  expect(getNotices()).toEqual([]);

  getActions().openStoryViewer({ peerId: '1' });
  // Without a `messageList`, the message is a reply to the open story, so the toast leads to the
  // chat with user 1.
  getActions().sendMessage(content);
  expect(getNotices()).toMatchObject([{ message, action: { action: 'openChat', payload: { id: '1' } } }]);
});
