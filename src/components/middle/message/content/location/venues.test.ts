/*
 * Covers the ways to find a colour: no type, a whole type, its first part, and the hash for
 * unknown types.
 */
import { expect, test } from 'vitest';
import { getVenueColor } from './venues';

test.each([
  ['', '#008df2'],
  ['travel/hotel', '#9987ff'],
  ['food/cafe', '#f7943f'],
  ['harbour', '#6e82b3'],
  // The hash of this type is negative.
  ['constructor', '#6dc139'],
])('a venue of type "%s" always has the colour %s', (venueType, color) => {
  expect(getVenueColor(venueType)).toBe(color);
});
