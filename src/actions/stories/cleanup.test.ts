/*
 * Checks which ended stories the repeated cleanup takes out of the state. The stories of users 1
 * and 2 are still valid when they are stored, then the fake clock moves past their expiry, and the
 * remaining records show what was kept.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { getGlobal, setGlobal } from '../../global';
import { addStoriesForPeer } from '../../global/reducers';
import './cleanup';

beforeEach(() => {
  // Fake timers also replace `Date`, so the current time moves along with the advanced clock.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('a story that has ended leaves the ribbon, but stays in the archive, on the profile and in open viewers', async () => {
  const seconds = Date.now() / 1000;
  const makeStory = (peerId: string, id: number, isPinned: boolean) => ({
    [id]: { id, peerId, isPinned, date: seconds, expireDate: seconds + 100, content: {} },
  });
  // Story 3 of user 2 is open in this tab, so its content has to survive.
  const storyViewer = { peerId: '2', storyId: 3, isMuted: true, isRibbonShown: false };
  const tab = makeTab({ isMasterTab: true, storyViewer });
  const users = ['1', '2', '3'].map((id) => makeUser({ id, isContact: true, hasStories: true }));
  let global = { ...makeGlobal({ users, currentUserId: '1' }), byTabId: { [tab.id]: tab } };
  global = addStoriesForPeer(global, '1', makeStory('1', 1, false), true);
  global = addStoriesForPeer(global, '2', {
    ...makeStory('2', 1, false),
    ...makeStory('2', 2, true),
    ...makeStory('2', 3, false),
  });
  // Only the profile stories of this user have loaded.
  global = addStoriesForPeer(global, '3', { 1: { ...makeStory('3', 1, true)[1], expireDate: seconds - 100 } });
  setGlobal(global);
  expect(getGlobal().stories.orderedPeerIds.active).toEqual(['1', '2']);

  // The stories expire after 100 seconds, so 240 seconds leave room for a pass after that.
  await vi.advanceTimersByTimeAsync(240_000);
  const { byPeerId, orderedPeerIds } = getGlobal().stories;
  expect(orderedPeerIds.active).toEqual([]);
  expect(byPeerId[1]).toMatchObject({ archiveIds: [1], byId: { 1: { content: {} } } });
  expect(byPeerId[2]).toMatchObject({ pinnedIds: [2], byId: { 1: { isDeleted: true }, 2: { content: {} } } });
  expect(byPeerId[2].byId[3]).toHaveProperty('content');
  // An ended story on the profile doesn't tell whether user 3 has active ones, so the flag has to
  // stay.
  expect(getGlobal().users.byId[3]).toMatchObject({ hasStories: true });
});
