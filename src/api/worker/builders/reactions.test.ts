/*
 * Checks the order in which toAppReactions lists the counts of a message, and that empty reactions
 * are left out.
 */
import { expect, test } from 'vitest';
import { Api } from '../../kordex';
import { toAppReactions } from './reactions';

/**
 * Without chosenOrder, the reaction is one that the user hasn't chosen. The order starts at 0, so
 * 0 still means chosen.
 */
function makeCount(emoticon: string, count: number, chosenOrder?: number) {
  return new Api.ReactionCount({ reaction: new Api.ReactionEmoji({ emoticon }), count, chosenOrder });
}

test.each([
  [
    'the larger count first, then what others chose',
    [makeCount('mine', 5, 0), makeCount('theirs', 5), makeCount('most', 7)],
    ['most', 'theirs', 'mine'],
  ],
  ['own choices in their order', [makeCount('second', 5, 1), makeCount('first', 5, 0)], ['first', 'second']],
  ["the server's order otherwise", [makeCount('b', 5), makeCount('a', 5)], ['b', 'a']],
  [
    'nothing for a reaction that is empty',
    [new Api.ReactionCount({ reaction: new Api.ReactionEmpty(), count: 9 }), makeCount('a', 1)],
    ['a'],
  ],
])('lists %s', (_, results, expected) => {
  const reactions = toAppReactions(new Api.MessageReactions({ results }));
  // Comparing only the emoticons keeps each case down to the order itself.
  expect(reactions.results.map(({ reaction }) => reaction.emoticon)).toEqual(expected);
});
