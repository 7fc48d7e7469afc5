/*
 * Builds one queue from tracks of two chats, added out of order, and checks the neighbours that
 * each origin gives.
 */
import { expect, test } from 'vitest';
import { makeMessage } from '../../../test/makers';
import { AudioOrigin } from '../../shared/enums';
import { addToQueue, findNeighbour, makeTrackId } from './trackQueue';

const makeId = (chatId: string, id: number, date = id) => makeTrackId(makeMessage({ chatId, id, date }));

const [OLD, MIDDLE, NEW] = [1, 2, 3].map((id) => makeId('-12', id));
/**
 * Shares its number and date with MIDDLE, and '-123' begins with '-12', so chats must be compared
 * by their whole id.
 */
const ELSEWHERE = makeId('-123', 2, 2);
/**
 * Becomes NEW, ELSEWHERE, MIDDLE, OLD: for equal dates, the higher key comes first.
 */
const QUEUE = [MIDDLE, ELSEWHERE, NEW, OLD].reduce(addToQueue, [] as string[]);

test.each([
  ['in a chat, the next track is newer', AudioOrigin.Inline, MIDDLE, NEW, OLD],
  ['in a chat, nothing follows the newest track', AudioOrigin.Inline, NEW, undefined, MIDDLE],
  ['in shared media, the next track is the one below', AudioOrigin.SharedMedia, MIDDLE, OLD, NEW],
  ['search results continue with tracks of other chats', AudioOrigin.Search, ELSEWHERE, MIDDLE, NEW],
  ['a deleted track has no next one', AudioOrigin.Search, makeId('-12', 9), undefined, undefined],
])('%s', (_, origin, trackId, next, previous) => {
  expect(findNeighbour(QUEUE, trackId, 'next', origin)).toBe(next);
  expect(findNeighbour(QUEUE, trackId, 'previous', origin)).toBe(previous);
});

test('tracks that were sent together play in their order', () => {
  // All have the date 5, so the keys decide. Compared as plain text, 99 would rank above 100 and
  // 101.
  const ids = [99, 100, 101].map((id) => makeId('-12', id, 5));
  expect(ids.reduce(addToQueue, [] as string[])).toEqual(ids.toReversed());
});
