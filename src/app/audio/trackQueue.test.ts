import { expect, test } from 'vitest';
import { makeMessage } from '../../../test/makers';
import { AudioOrigin } from '../../shared/enums';
import { addToQueue, findNeighbour, makeTrackId } from './trackQueue';

const makeId = (chatId: string, id: number, date = id) => makeTrackId(makeMessage({ chatId, id, date }));

const [OLD, MIDDLE, NEW] = [1, 2, 3].map((id) => makeId('-12', id));
const ELSEWHERE = makeId('-123', 2, 2);
const QUEUE = [MIDDLE, ELSEWHERE, NEW, OLD].reduce(addToQueue, [] as string[]);

test.each([
  ['a chat goes on with what was sent later', AudioOrigin.Inline, MIDDLE, NEW, OLD],
  ['a chat ends with the newest', AudioOrigin.Inline, NEW, undefined, MIDDLE],
  ['shared media go on with what stands below', AudioOrigin.SharedMedia, MIDDLE, OLD, NEW],
  ['found music goes on in other chats', AudioOrigin.Search, ELSEWHERE, MIDDLE, NEW],
  ['what has gone has no neighbours', AudioOrigin.Search, makeId('-12', 9), undefined, undefined],
])('%s', (_, origin, trackId, next, previous) => {
  expect(findNeighbour(QUEUE, trackId, 'next', origin)).toBe(next);
  expect(findNeighbour(QUEUE, trackId, 'previous', origin)).toBe(previous);
});

test('what was sent together plays in its order', () => {
  const ids = [99, 100, 101].map((id) => makeId('-12', id, 5));
  expect(ids.reduce(addToQueue, [] as string[])).toEqual(ids.toReversed());
});
