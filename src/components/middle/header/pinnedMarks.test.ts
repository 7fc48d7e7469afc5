/*
 * Checks the sizes and offsets of the bars for one, two, three and five messages.
 */
import { expect, test } from 'vitest';
import { getPinnedMarks } from './pinnedMarks';

// Index 0 is the newest message. For index 2 of 5, the track moves by (7.5 + 4) / 2 = 5.75.
test.each([
  [1, 0, { markHeight: 36, markOffset: 0, trackOffset: 0 }],
  [2, 0, { markHeight: 17, markOffset: 19, trackOffset: 0 }],
  [3, 1, { markHeight: 12, markOffset: 12, trackOffset: 0 }],
  [5, 0, { markHeight: 7.5, markOffset: 38, trackOffset: 9.5 }],
  [5, 2, { markHeight: 7.5, markOffset: 19, trackOffset: 5.75 }],
  [5, 4, { markHeight: 7.5, markOffset: 0, trackOffset: 0 }],
])('the bars for %i pinned messages mark the one at index %i', (count, index, expected) => {
  expect(getPinnedMarks(count, index)).toMatchObject(expected);
});
