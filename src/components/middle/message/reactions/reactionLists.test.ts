/*
 * Checks the functions that choose, shorten, filter and order reactions, without rendering
 * anything. Each reaction is a single letter, so that a string such as 'cab' describes a whole
 * list and its order. The small helpers turn these strings into the shapes that the functions
 * take.
 */
import { expect, test } from 'vitest';
import type { AppAvailableReaction, AppChatReactions, AppReactionCount } from '../../../../shared/types';
import { getOfferedReactions, takeFirstReactions } from '../../../common/reactions/offeredReactions';
import { getAudienceRows, getReactionFilters } from './reactorRows';

const emojis = (names: string) => Array.from(names, (emoticon) => ({ emoticon }));
/**
 * The letter "x" is the inactive reaction, so 'abxc' offers only a, b and c.
 */
const available = (names: string): AppAvailableReaction[] =>
  emojis(names).map((reaction) => ({ reaction, title: '', isInactive: reaction.emoticon === 'x' }));
/**
 * All counts are equal, so an expected order can't come from the counts.
 */
const results = (names: string): AppReactionCount[] => emojis(names).map((reaction) => ({ reaction, count: 5 }));
const some = (names: string): AppChatReactions => ({ type: 'some', allowed: emojis(names) });

// The options of a case override the defaults in the test body. For the allowed reactions 'bxz',
// only "b" is left: "x" is inactive and "z" isn't among the available ones.
test.each<[string, Partial<Parameters<typeof getOfferedReactions>[0]>, string]>([
  ['all active reactions, starting with the most popular ones', { topReactions: emojis('ca') }, 'cab'],
  ['the reactions that the group allows, if they are known', { enabledReactions: some('bxz') }, 'b'],
  ['the standard reactions, in a group without custom ones', { enabledReactions: { type: 'all' } }, 'abc'],
  ['no further reactions than a message can have', { current: results('bc'), maxUniqueReactions: 2 }, 'bc'],
])('offers %s', (_, options, expected) => {
  const offered = getOfferedReactions({ availableReactions: available('abxc'), topReactions: [], ...options });
  expect(offered.map(({ emoticon }) => emoticon).join('')).toBe(expected);
});

// Seven reactions are shown in full, but of eight only six are.
test.each([
  ['abcdefg', 7],
  ['abcdefgh', 6],
])('of the reactions %s, the bar shows the first %i', (names, count) => {
  expect(takeFirstReactions(emojis(names))).toHaveLength(count);
});

test('each reaction has a row, and so has each person who has only read the message', () => {
  const reactions = [
    { peerId: '2', reaction: { emoticon: 'a' }, addedDate: 10 },
    { peerId: '2', reaction: { emoticon: 'b' }, addedDate: 10 },
    { peerId: '3', reaction: { emoticon: 'b' }, addedDate: 20 },
  ];
  const reactors = { count: 10, reactions };
  // Person 3 has read the message and reacted, so the read date adds no row. Person 4 has only
  // read it and gets a row with the bare id as its key, which a filter removes.
  const seenByDates = { 3: 5, 4: 7 };
  const readKeys = (filter?: string) => Array.from(getAudienceRows(reactors, seenByDates, filter)!.keys());
  expect(readKeys()).toEqual(['2-a', '2-b', '3-b', '4']);
  expect(readKeys('b')).toEqual(['2-b', '3-b']);

  // The loaded reactions name "a" first, which decides the order although the results start with
  // "b". The count of 10 is just enough for filters, 9 is not.
  expect(getReactionFilters(results('ba'), reactors).map(({ reaction }) => reaction.emoticon)).toEqual(['a', 'b']);
  expect(getReactionFilters(results('ba'), { ...reactors, count: 9 })).toEqual([]);
});
