import { expect, test } from 'vitest';
import { makeChat } from '../../../../test/makers';
import type { AppChat, AppTopic } from '../../../shared/types';
import { getChatBadge, getTopicBadge } from './chatBadgeParts';

const makeForum = (...topics: Partial<AppTopic>[]): Partial<AppChat> => ({
  isForum: true,
  unreadCount: 10,
  listedTopicIds: topics.map((_topic, id) => id),
  topics: Object.fromEntries(topics.map((topic, id) => [id, { id, unreadCount: 1, ...topic } as AppTopic])),
});
const unmuted = { isMuted: false };

test.each<[what: string, Partial<AppChat>, Parameters<typeof getChatBadge>[1], expected: string]>([
  [
    'all that waits, before the pin',
    { unreadCount: 7, unreadMentionsCount: 1, unreadReactionsCount: 2 },
    { isPinned: true },
    'reaction mention unread 7',
  ],
  ['no number beside the mark that the user has set', { unreadCount: 7, hasUnreadMark: true }, {}, 'unread 0'],
  ['the pin when nothing waits', {}, { isPinned: true }, 'pinned 0'],
  ['nothing when nothing waits', {}, {}, ' 0'],
  ['how many topics have news', makeForum({}, { unreadCount: 0 }, unmuted), {}, 'unread 2'],
  [
    'of a muted forum only what the user wants to hear of',
    makeForum({}, {}, unmuted),
    { isMuted: true },
    'unread 1 muted',
  ],
  ['of a muted forum all topics when none is wanted', makeForum({}, {}), { isMuted: true }, 'unread 2 muted'],
  ['quietly of a forum whose topics are all muted', makeForum({ isMuted: true }), {}, 'unread 1 muted'],
  [
    'a forum like a group before its topics are listed',
    { ...makeForum({}), listedTopicIds: undefined },
    {},
    'unread 10',
  ],
  ['nothing of a forum that was read like a group', { ...makeForum({}, {}), unreadCount: 0 }, {}, ' 0 muted'],
])('tells %s', (_what, fields, state, expected) => {
  const { parts, unreadCount, isMuted } = getChatBadge(makeChat(fields), state);
  expect(`${parts.join(' ')} ${unreadCount}${isMuted ? ' muted' : ''}`).toBe(expected);
});

test.each<[what: string, Partial<AppTopic>, wasOpened: boolean, expected: string]>([
  ['that it is new to the user', { unreadCount: 0 }, false, 'unopened'],
  ['what is unread in it', { unreadCount: 3, isPinned: true }, true, 'unread'],
  ['that it is pinned, also to those who never opened it', { unreadCount: 0, isPinned: true }, false, 'pinned'],
])('a topic tells %s', (_what, topic, wasOpened, expected) => {
  expect(getTopicBadge(topic as AppTopic, { isMuted: false, wasOpened }).parts.join(' ')).toBe(expected);
});
