/*
 * Checks the two pure functions that place a message list, without any DOM. Rows of the first
 * table are merged over a base case, a list at its end whose last entry stays "a", so a row names
 * only what differs; the whole decision is then compared. The second table feeds a scroll position
 * and one or two sizes to the distance calculation. The positions are plain numbers that matter
 * only in relation to each other.
 */
import { expect, test } from 'vitest';
import { decideScroll, getDistanceToEnd, type ListChange } from './decideScroll';

// The list ends with message "a". In some cases, "b" arrives below it.
const tops = { end: 900, kept: 500 };
const atEnd = { isAtEnd: true, lastEntry: 'a' };
/**
 * Being away from the end is enough to rule out a glide: the result is `kept`, or an opening
 * position if `tops.kept` is missing.
 */
const furtherUp = { isAtEnd: false, lastEntry: 'a' };
const same = { isNewest: true, lastEntry: 'a' };
/**
 * Rows that also need an `aim` have to repeat `...arrived.after`, because a new `after` replaces
 * this one as a whole.
 */
const arrived = { after: { isNewest: true, lastEntry: 'b' }, hasNewMessages: true };

type Row = [what: string, change: Partial<ListChange>, at: string, glideTo?: string];

// An `unread` of 600 lies above the end at 900, so a scroll to the end would pass it over. With
// 950, the end already shows it, and the list can go there.
test.each<Row>([
  ['opens at its end', { before: undefined }, 'end'],
  ['opens where the user has left it', { before: undefined, tops: { end: 900, left: 300 } }, 'left'],
  ['opens at the first unread message', { before: undefined, tops: { end: 900, unread: 400 } }, 'unread'],
  ['opens at the end if that shows all unread ones', { before: undefined, tops: { end: 900, unread: 950 } }, 'end'],
  ['opens at a place above the unread ones', { before: undefined, tops: { end: 900, left: 300, unread: 400 } }, 'left'],
  [
    'opens at unread ones above that place',
    { before: undefined, tops: { end: 900, left: 600, unread: 400 } },
    'unread',
  ],

  ['keeps the visible messages when others change above', { before: furtherUp }, 'kept'],
  ['keeps them when new ones arrive below', { before: furtherUp, ...arrived }, 'kept'],
  [
    'keeps them when the next slice appears below',
    { after: { isNewest: false, lastEntry: 'b' }, hasNewMessages: true },
    'kept',
  ],
  ['opens anew when none of them is left', { before: furtherUp, tops: { end: 900, left: 300 } }, 'left'],

  ['stays at its end when something changes above', {}, 'end'],
  ['follows a new message', arrived, 'kept', 'end'],
  ['follows a new message at once without animations', { ...arrived, noAnimation: true }, 'end', 'end'],
  ['follows a high message to its end', { ...arrived, tops: { ...tops, unread: 600 } }, 'kept', 'end'],
  ['stops at the first of many', { ...arrived, tops: { ...tops, unread: 600 }, areManyNew: true }, 'kept', 'unread'],
  [
    'stops there at once without animations',
    { ...arrived, tops: { ...tops, unread: 600 }, areManyNew: true, noAnimation: true },
    'unread',
    'unread',
  ],
  [
    'follows several that fit into the view',
    { ...arrived, tops: { ...tops, unread: 950 }, areManyNew: true },
    'kept',
    'end',
  ],
  [
    'stops at an unread one while nobody looks',
    { ...arrived, tops: { ...tops, unread: 600 }, isWindowUnfocused: true },
    'kept',
    'unread',
  ],

  ['glides on to its end when it is resized', { before: { ...atEnd, aim: 'a' }, after: { ...same, aim: 'a' } }, 'kept'],
  [
    'glides on to the next new message',
    { ...arrived, before: { ...atEnd, aim: 'a' }, after: { ...arrived.after, aim: 'a' } },
    'kept',
    'end',
  ],
  ['glides on to a message that was just sent', { ...arrived, after: { ...arrived.after, aim: 'b' } }, 'kept'],
  [
    'shows a sent message at once without animations',
    { ...arrived, after: { ...arrived.after, aim: 'b' }, noAnimation: true },
    'end',
  ],
  [
    'jumps on to an older message',
    { ...arrived, before: { ...atEnd, aim: 'older' }, after: { ...arrived.after, aim: 'older' } },
    'kept',
  ],
  ['stays at an older message that it has just reached', { ...arrived, before: { ...atEnd, aim: 'older' } }, 'kept'],
])('a list %s', (_, change, at, glideTo) => {
  // `change` comes last and is merged only at the top level: `tops: { end: 900, left: 300 }`
  // leaves no `kept`, and `before: undefined` removes the base value. `toEqual` treats an
  // undefined `glideTo` like a missing one, which the early returns rely on.
  expect(decideScroll({ before: atEnd, after: same, tops, ...change })).toEqual({ at, glideTo });
});

const view = { contentHeight: 1000, viewHeight: 400 };

// The ad row gives 1000 - 650 - 400 = -50. With two sizes the smaller distance wins: at 600, the
// old content gives 0 and the grown one 150, so the list still counts as being at its end.
test.each([
  ['at its end', 600, [view], 0],
  ['further up', 300, [view], 300],
  ['at the ad below its end', 650, [view], -50],
  ['at its end, while the last message has grown', 600, [view, { ...view, contentHeight: 1150 }], 0],
  ['at the end of a view that has grown', 500, [view, { ...view, viewHeight: 500 }], 0],
])('a list %s has this distance to its end', (_, scrollTop, sizes, distance) => {
  expect(getDistanceToEnd(scrollTop, ...sizes)).toBe(distance);
});
