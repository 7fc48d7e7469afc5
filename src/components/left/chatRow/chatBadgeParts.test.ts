/*
 * Checks the badges of chats and topics with two tables of cases. Each case gives the fields that
 * matter, and the resulting badge is flattened into one string, so that its parts, their order,
 * the number and the muted state are compared at once.
 */
import { expect, test } from 'vitest';
import { makeChat } from '../../../../test/makers';
import type { AppChat, AppTopic } from '../../../shared/types';
import { getChatBadge, getTopicBadge } from './chatBadgeParts';

/**
 * The position of a topic is its id, and each topic has one unread message unless the case says
 * otherwise. The chat itself has 10, so a result of 10 shows that messages were counted instead of
 * topics.
 */
const makeForum = (...topics: Partial<AppTopic>[]): Partial<AppChat> => ({
  isForum: true,
  unreadCount: 10,
  listedTopicIds: topics.map((_topic, id) => id),
  topics: Object.fromEntries(topics.map((topic, id) => [id, { id, unreadCount: 1, ...topic } as AppTopic])),
});
/**
 * Differs from leaving isMuted out: a muted forum counts a topic as unmuted only if the field is
 * exactly false.
 */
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
  ['nothing if nothing is unread', {}, {}, ' 0'],
  ['the number of unread topics', makeForum({}, { unreadCount: 0 }, unmuted), {}, 'unread 2'],
  ['only the unmuted topics of a muted forum', makeForum({}, {}, unmuted), { isMuted: true }, 'unread 1 muted'],
  ['all topics of a muted forum if none is unmuted', makeForum({}, {}), { isMuted: true }, 'unread 2 muted'],
  ['a muted badge for a forum whose topics are all muted', makeForum({ isMuted: true }), {}, 'unread 1 muted'],
  [
    'the unread messages of a forum before its topics are listed',
    { ...makeForum({}), listedTopicIds: undefined },
    {},
    'unread 10',
  ],
  [
    'nothing for a forum whose messages were read as in a group',
    { ...makeForum({}, {}), unreadCount: 0 },
    {},
    ' 0 muted',
  ],
])('the badge of a chat shows %s', (_what, fields, state, expected) => {
  // A badge without parts leaves a leading space, as in ' 0'. The last case ends in 'muted'
  // because a forum with no unread messages gets an empty topic list, for which every() is true.
  const { parts, unreadCount, isMuted } = getChatBadge(makeChat(fields), state);
  expect(`${parts.join(' ')} ${unreadCount}${isMuted ? ' muted' : ''}`).toBe(expected);
});

test.each<[what: string, Partial<AppTopic>, wasOpened: boolean, expected: string]>([
  ['that the user has never opened it', { unreadCount: 0 }, false, 'unopened'],
  ['its unread messages', { unreadCount: 3, isPinned: true }, true, 'unread'],
  ['that it is pinned, even if the user has never opened it', { unreadCount: 0, isPinned: true }, false, 'pinned'],
])('the badge of a topic shows %s', (_what, topic, wasOpened, expected) => {
  expect(getTopicBadge(topic as AppTopic, { isMuted: false, wasOpened }).parts.join(' ')).toBe(expected);
});
