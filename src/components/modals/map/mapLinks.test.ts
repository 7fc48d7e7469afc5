/*
 * Checks how each service's link ends for a point with a negative longitude. Where the zoom is
 * left out, the default of 15 must appear.
 */
import { expect, test } from 'vitest';
import { buildMapUrl } from './mapLinks';

const POINT = { lat: 59.9, long: -10.75 };

test.each([
  ['google', 16, '/place/59.9+-10.75/@59.9,-10.75,16z'],
  ['bing', undefined, '?cp=59.9~-10.75&lvl=15&sp=point.59.9_-10.75'],
  ['apple', 16, '?q=59.9,-10.75'],
  ['osm', undefined, '/?mlat=59.9&mlon=-10.75&zoom=15'],
] as const)('the link to %s contains the point', (provider, zoom, end) => {
  expect(buildMapUrl(provider, POINT, zoom).endsWith(end)).toBe(true);
});
