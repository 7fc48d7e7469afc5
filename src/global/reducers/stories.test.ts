/*
 * Exercises the story reducers on small hand-made states: which stories are active, how reloaded
 * lists merge with stored ones, how the ribbon is sorted, and how read marks and reaction counts
 * change. Each test builds a global state, passes it through one or more reducers and checks what
 * comes back, often feeding one result into the next call. The clock stands still at `NOW`,
 * because adding stories compares their end with the current time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import type { AppFullStory, AppReaction, AppStory } from '../../shared/types';
import type { GlobalState } from '../types';
import {
  addStories,
  addStoriesForPeer,
  applySentStoryReaction,
  removePeerStory,
  replaceActiveStories,
  updatePeerStoriesHidden,
  updatePeersWithStories,
} from '.';

const NOW = 1_700_000_000;

// The fake clock takes milliseconds, while story dates are in seconds, hence the factor 1000.
beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * The defaults give a story with content that stays active for another 100 seconds, so it counts
 * as a complete record.
 */
function makeStory(fields: Partial<AppFullStory> = {}): AppFullStory {
  return { id: 1, peerId: '1', date: NOW - 100, expireDate: NOW + 100, content: {}, ...fields };
}

function indexById(...stories: AppStory[]) {
  return Object.fromEntries(stories.map((story) => [story.id, story]));
}

function makePeerStories(lastReadId: number | undefined, lastUpdatedAt: number) {
  return { byId: indexById(makeStory({ id: 5 })), orderedIds: [5], pinnedIds: [], lastReadId, lastUpdatedAt };
}

test("only stories that haven't ended are active, and deleted ones are removed from all lists", () => {
  const global = makeGlobal({ currentUserId: '1', users: [makeUser()] });
  const stored = addStoriesForPeer(global, '1', indexById(makeStory({ id: 1, isPinned: true })), true);
  // Story 1 comes back deleted, story 2 ended a second ago but is pinned, and story 3 is active.
  // So the active list is 3, the profile keeps 2, and the archive holds 3 and 2.
  const changed = addStoriesForPeer(
    stored,
    '1',
    indexById(
      { id: 1, peerId: '1', isDeleted: true },
      makeStory({ id: 2, expireDate: NOW - 1, isPinned: true }),
      makeStory({ id: 3, date: NOW - 50 }),
    ),
    true,
  );
  // A complete record without `isPinned` takes story 2 off the profile.
  const taken = addStoriesForPeer(changed, '1', indexById(makeStory({ id: 2, expireDate: NOW - 1 })));
  expect(taken.stories.byPeerId['1'].pinnedIds).toEqual([]);
  expect(changed.stories.byPeerId['1']).toMatchObject({
    orderedIds: [3],
    pinnedIds: [2],
    archiveIds: [3, 2],
    lastUpdatedAt: NOW - 50,
  });
  expect(changed.stories.byPeerId['1'].byId[2]).toBeDefined();
  expect(changed.stories.orderedPeerIds.active).toEqual(['1']);
});

test('reloading replaces the active stories and their order, and keeps newer read marks', () => {
  const story = (id: number) => makeStory({ id, peerId: '2' });
  const ofPeer = (ids: number[], lastReadId?: number) => ({
    2: { byId: indexById(...ids.map(story)), orderedIds: ids, pinnedIds: [], lastReadId },
  });
  const stored = addStories(makeGlobal({ users: [makeUser({ id: '2' })] }), ofPeer([1, 2, 3], 2));
  // The stored mark 2 beats the answered 1, and story 1 leaves the active list because the new
  // list replaces the old one.
  expect(addStories(stored, ofPeer([2, 3, 4], 1)).stories.byPeerId[2]).toMatchObject({
    orderedIds: [2, 3, 4],
    lastReadId: 2,
  });

  // It has dates but no `content`, so the stored record of story 3 must survive the merge.
  const known: AppStory = { id: 3, peerId: '2', date: NOW - 100, expireDate: NOW + 100 };
  const named = addStories(stored, { 2: { byId: { 3: known }, orderedIds: [3], pinnedIds: [] } });
  expect(named.stories.byPeerId[2].byId[3]).toHaveProperty('content');

  // Stories 1 and 2 end here. The mark stood at 2 and no remaining story has a lower id, so it
  // becomes undefined.
  const alone = replaceActiveStories(stored, '2', indexById(story(4), story(3)), undefined);
  expect(alone.stories.byPeerId[2]).toMatchObject({ orderedIds: [3, 4], lastReadId: undefined });
  const none = replaceActiveStories(stored, '2', {}, 3);
  expect(none.users.byId[2]).toMatchObject({ hasStories: false });
  expect(none.stories.orderedPeerIds.active).toEqual([]);
});

test('the ribbon shows the current user, then unread stories, then people, then the latest', () => {
  const peerIds = ['1', '2', '3', '4'];
  const global = makeGlobal({
    currentUserId: '1',
    users: peerIds.map((id) => makeUser({ id })),
    chats: [makeChat({ id: '-9' })],
  });
  // Peers 3 and 4 tie as people with unread stories, so the later date 200 puts 4 first. The dates
  // 500 and 900 are later still, but belong to a chat and to a peer whose stories are read.
  const withStories = addStories(global, {
    '-9': makePeerStories(undefined, 500),
    2: makePeerStories(5, 900),
    3: makePeerStories(undefined, 100),
    4: makePeerStories(undefined, 200),
    1: makePeerStories(5, 1),
  });
  expect(withStories.stories.orderedPeerIds.active).toEqual(['1', '4', '3', '-9', '2']);

  const hidden = updatePeerStoriesHidden(withStories, '3', true);
  expect(hidden.stories.orderedPeerIds).toEqual({ active: ['1', '4', '-9', '2'], archived: ['3'] });
  // Hiding a hidden peer again must return the very same object.
  expect(updatePeerStoriesHidden(hidden, '3', true)).toBe(hidden);
});

test('a peer whose stories were never read keeps the unread mark when one of them is removed', () => {
  const tab = makeTab();
  const base = addStories(makeGlobal({ users: [makeUser({ id: '2' })] }), {
    2: { byId: indexById(makeStory({ id: 5 }), makeStory({ id: 6, date: 60 })), orderedIds: [5, 6], pinnedIds: [6] },
  });
  // The tab last showed story 6, so removing that story has to move the position back to 5.
  const storyViewer = { ...tab.storyViewer, lastViewedByPeerIds: { 2: 6 } };
  const global: GlobalState = { ...base, byTabId: { [tab.id]: { ...tab, storyViewer } } };

  const oneLeft = removePeerStory(global, '2', 6);
  expect(oneLeft.users.byId['2']).toMatchObject({ hasStories: true, hasUnreadStories: true });
  expect(oneLeft.stories.byPeerId['2']).toMatchObject({
    orderedIds: [5],
    pinnedIds: [],
    byId: { 6: { isDeleted: true } },
  });
  expect(oneLeft.byTabId[tab.id].storyViewer.lastViewedByPeerIds).toEqual({ 2: 5 });

  const noneLeft = removePeerStory(oneLeft, '2', 5);
  expect(noneLeft.users.byId['2']).toMatchObject({ hasStories: false, hasUnreadStories: false });
  expect(noneLeft.stories.orderedPeerIds.active).toEqual([]);
});

// In the last row the list ends with 6 while the peer's record says 4, so a mark at 5 still leaves
// something unread.
test.each([
  [undefined, 5, true],
  [4, 5, true],
  [5, 5, false],
  [5, 4, true],
])('stories read up to %s of %s are unread: %s', (lastReadId, maxStoryId, hasUnreadStories) => {
  const global = makeGlobal({ users: [makeUser({ id: '2', maxStoryId })] });
  const changed = updatePeersWithStories(global, {
    2: { lastReadId, orderedIds: [1, maxStoryId < 5 ? 6 : 5] },
    3: { orderedIds: [1] },
  });
  // Peer 3 has no user record, and none may be created for it.
  expect(changed.users.byId).toEqual({ 2: { ...global.users.byId['2'], hasStories: true, hasUnreadStories } });
});

test('a story counts only one reaction of the current user', () => {
  const [heart, fire]: AppReaction[] = [{ emoticon: '❤' }, { emoticon: '🔥' }];
  const views = { reactionsCount: 3, reactions: [{ reaction: heart, count: 3 }] };
  let global = addStories(makeGlobal(), {
    2: { byId: indexById(makeStory({ id: 5, views })), orderedIds: [5], pinnedIds: [] },
  });
  const react = (reaction?: AppReaction) => {
    global = applySentStoryReaction(global, '2', 5, reaction);
    const story = global.stories.byPeerId['2'].byId[5] as AppFullStory;
    return [story.views?.reactionsCount, story.views?.reactions?.map(({ count }) => count)];
  };

  // Each call builds on the state left by the one before. The first reaction adds one to the
  // total, the change to another keeps the total at 4, and taking it back subtracts one.
  expect(react(heart)).toEqual([4, [4]]);
  expect(react(fire)).toEqual([4, [3, 1]]);
  expect(react(undefined)).toEqual([3, [3]]);
});
