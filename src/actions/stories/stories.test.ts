/*
 * Runs story actions and updates against replaced server calls and checks the global state that
 * results. It covers the paging of people with stories, shared requests, read marks and the
 * undoing of a failed change. Before each test the state is set up again with four contacts, of
 * whom user 1 is the current user. Where a result depends on an answer, the test waits for the
 * state to change and only then counts the requests.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeGlobal, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import type { AppPeerStories, AppStory } from '../../shared/types';
import '.';

// Vitest moves this call above the imports, so the actions already get the replacement when they
// load.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const TOMORROW = Date.now() / 1000 + 86_400;
/**
 * Expiry lies a day ahead, so these stories count as active throughout the tests.
 */
const FULL = { date: 5, expireDate: TOMORROW, content: {} };

const makeStories = (peerId: string, ids: number[]): AppPeerStories => ({
  byId: Object.fromEntries(ids.map((id) => [id, { id, peerId, ...FULL }])),
  orderedIds: ids,
  pinnedIds: [],
});
const getRibbon = () => getGlobal().stories.orderedPeerIds;
/**
 * Resets the paging as if nothing had loaded but keeps the stories, so the next load has people it
 * can drop.
 */
const startAnew = () => {
  const { stories } = getGlobal();
  setGlobal({ ...getGlobal(), stories: { ...stories, hasNext: true, stateHash: undefined } });
};

beforeEach(() => {
  const users = ['1', '2', '3', '4'].map((id) => makeUser({ id, isContact: true }));
  setGlobal(makeGlobal({ users, currentUserId: '1' }));
  answerCalls();
});

test('people with stories load page by page, and those without stories are removed', async () => {
  const serve = (pages: string[][]) =>
    answerCalls({
      async fetchAllStories({ stateHash = '0' }) {
        // The hash is the index of the next page: without one, page 0 is served, and its answer
        // carries '1'.
        const page = Number(stateHash);
        const peerStories = Object.fromEntries(pages[page].map((id) => [id, makeStories(id, [7])]));
        const hasMore = page + 1 < pages.length;
        return { users: [], chats: [], peerStories, hasMore, state: `${page + 1}`, stealthMode: {} };
      },
    });

  serve([['2'], ['3']]);
  getActions().loadAllStories();
  await vi.waitFor(() => expect(getRibbon().active).toEqual(['2', '3']));
  getActions().loadAllStories();
  // The two requests are the two pages. The second call of the action adds none, since the last
  // page has set `hasNext` to false.
  expect(getCalls('fetchAllStories')).toHaveLength(2);

  startAnew();
  serve([['4'], ['3']]);
  getActions().loadAllStories();
  // User 2 is on neither page of the second load and drops out, 3 stays and 4 is new.
  await vi.waitFor(() => expect(getRibbon().active).toEqual(['3', '4']));
  expect(getGlobal().users.byId[2]).toMatchObject({ hasStories: false });
});

test('several rows request the same stories only once', async () => {
  // These stories have no `content`, which makes them count as skipped.
  const skipped: AppStory[] = [1, 2].map((id) => ({ id, peerId: '2', date: 5, expireDate: TOMORROW }));
  for (const story of skipped) getActions().apiUpdate({ '@type': 'updateStory', peerId: '2', story });
  answerCalls({
    async fetchPeerStoriesByIds({ ids }) {
      return { users: [], chats: [], stories: makeStories('2', ids).byId };
    },
  });

  // The five rows ask before an answer can arrive, so the later four find both stories already
  // loading.
  for (let row = 0; row < 5; row++) getActions().loadPeerSkippedStories({ peerId: '2' });
  await vi.waitFor(() => expect(getGlobal().stories.byPeerId[2].byId[2]).toHaveProperty('content'));
  // By now both stories have content, so this call finds nothing to request.
  getActions().loadPeerSkippedStories({ peerId: '2' });
  expect(getCalls('fetchPeerStoriesByIds')).toMatchObject([[{ ids: [1, 2] }]]);
});

test('a new story is unread until it has been watched', async () => {
  const story = { id: 9, peerId: '2', ...FULL };
  // With 8 as the last story read, story 9 counts as unread.
  getActions().apiUpdate({ '@type': 'updateReadStories', peerId: '2', lastReadId: 8 });
  getActions().apiUpdate({ '@type': 'updateStory', peerId: '2', story });
  expect(getRibbon().active).toEqual(['2']);
  expect(getGlobal().users.byId[2]).toMatchObject({ hasStories: true, hasUnreadStories: true });

  answerCalls({ markStoryRead: async () => [9] });
  // The second round views a story that has already been read, which must not send another
  // request.
  for (let i = 0; i < 2; i++) {
    getActions().viewStory({ peerId: '2', storyId: 9 });
    await vi.waitFor(() => expect(getGlobal().users.byId[2].hasUnreadStories).toBe(false));
  }
  expect(getCalls('markStoryRead')).toHaveLength(1);
});

test("a story returns to its old place if it can't be added to the profile", async () => {
  const apply = (id: number, isPinned: boolean) =>
    getActions().apiUpdate({ '@type': 'updateStory', peerId: '1', story: { id, peerId: '1', ...FULL, isPinned } });
  apply(1, true);
  apply(2, false);
  // No answer has been set for this request, so it counts as failed.
  getActions().toggleStoryPinned({ peerId: '1', storyId: 2, isPinned: true });
  // Checked right after the action, before the failure is known, so the early change is still
  // visible.
  expect(getGlobal().stories.byPeerId[1].pinnedIds).toEqual([2, 1]);
  await vi.waitFor(() => expect(getGlobal().stories.byPeerId[1].pinnedIds).toEqual([1]));
});
