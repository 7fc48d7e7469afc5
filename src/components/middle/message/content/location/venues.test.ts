import { expect, test } from 'vitest';
import { getVenueColor } from './venues';

test.each([
  ['', '#008df2'],
  ['travel/hotel', '#9987ff'],
  ['food/cafe', '#f7943f'],
  ['harbour', '#6e82b3'],
  // Its hash is negative.
  ['constructor', '#6dc139'],
])('a venue of type "%s" has always the colour %s', (venueType, color) => {
  expect(getVenueColor(venueType)).toBe(color);
});
