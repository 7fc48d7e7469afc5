/*
 * Checks how updates from the server change the global state, by sending them through the
 * apiUpdate action and reading the state back. Each test starts with the same two users, the
 * premium account itself and a friend with hidden stories. The timers are fake, so throttled work
 * that is still due runs only when a test advances the clock.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { makeGlobal, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectUser, selectUserStatus } from '../../global/selectors';
import './updates';

const { apiUpdate } = getActions();
const own = makeUser({ id: '1', isPremium: true });
const friend = makeUser({ id: '2', areStoriesHidden: true });

beforeEach(() => {
  vi.useFakeTimers();
  const global = makeGlobal({ currentUserId: own.id, users: [own, friend] });
  const orderedPeerIds = { active: [], archived: [friend.id] };
  setGlobal({
    ...global,
    blocked: { ids: [], totalCount: 0 },
    translations: { byChatId: { 2: { byLangCode: {} } } },
    stories: {
      ...global.stories,
      byPeerId: { [friend.id]: { byId: {}, orderedIds: [1], pinnedIds: [] } },
      orderedPeerIds,
    },
  });
});

test('an update of the phone number changes nothing else', () => {
  // Neither update contains areStoriesHidden or isPremium, and a missing field must not be read as
  // false: that would move the friend's stories out of the archive and drop the translations.
  apiUpdate({ '@type': 'updateUser', id: friend.id, user: { phoneNumber: '12025550101' } });
  apiUpdate({ '@type': 'updateUser', id: own.id, user: { phoneNumber: '12025550102' } });
  expect(selectUser(getGlobal(), friend.id)).toEqual({ ...friend, phoneNumber: '12025550101' });
  expect(getGlobal().stories.orderedPeerIds.archived).toEqual([friend.id]);
  expect(getGlobal().translations.byChatId).toHaveProperty('2');

  apiUpdate({ '@type': 'updateUser', id: friend.id, user: { areStoriesHidden: false } });
  apiUpdate({ '@type': 'updateUser', id: own.id, user: { isPremium: false } });
  expect(getGlobal().stories.orderedPeerIds).toEqual({ active: [friend.id], archived: [] });
  expect(getGlobal().translations.byChatId).toEqual({});
});

test('many status changes are applied together, and none is lost', () => {
  const seen = new Set();
  // Twenty updates at intervals of 50 ms take one second, well within the throttle of 3000 ms.
  for (let id = 100; id < 120; id++) {
    apiUpdate({ '@type': 'updateUserStatus', userId: String(id), status: { type: 'userStatusOnline', expires: id } });
    seen.add(getGlobal().users.statusesById);
    vi.advanceTimersByTime(50);
  }
  // The first status is applied at once and the other 19 wait, so the status map is the same
  // object after each update.
  expect(seen.size).toBe(1);
  expect(selectUserStatus(getGlobal(), '100')).toBeDefined();

  vi.advanceTimersByTime(3000);
  expect(Object.keys(getGlobal().users.statusesById)).toHaveLength(20);
});

test("users who went offline during an interruption aren't shown as online after it", () => {
  const now = Math.floor(Date.now() / 1000);
  // User 3 stays online because this status expires in the future. The status of user 2 ran out an
  // hour ago, and that moment becomes wasOnline.
  const isHere = { type: 'userStatusOnline', expires: now + 60 } as const;
  const { users, ...global } = getGlobal();
  const statusesById = { 2: { type: 'userStatusOnline', expires: now - 3600 } as const, 3: isHere };
  setGlobal({ ...global, users: { ...users, statusesById } });
  apiUpdate({ '@type': 'updateConnectionState', connectionState: 'connectionStateReady' });
  expect(getGlobal().users.statusesById).toEqual({
    2: { type: 'userStatusOffline', wasOnline: now - 3600 },
    3: isHere,
  });
});

test('blocking and unblocking on another device also apply here', () => {
  const report = (isBlocked: boolean, isBlockedFromStories = false) => {
    apiUpdate({ '@type': 'updatePeerBlocked', id: friend.id, isBlocked, isBlockedFromStories });
    return getGlobal().blocked.ids;
  };
  // A peer blocked only from stories doesn't enter the list.
  expect(report(false, true)).toEqual([]);
  expect(report(true)).toEqual([friend.id]);
  expect(report(false)).toEqual([]);
});
