/*
 * Builds the web address that shows a point in a given map service. A table holds one address
 * pattern for each service, and `buildMapUrl` fills in the one asked for.
 */
import type { AppGeoPoint } from '../../../shared/types';

type Point = Pick<AppGeoPoint, 'lat' | 'long'>;

const DEFAULT_ZOOM = 15;

/**
 * The keys make up `MapProvider`, so a new entry extends that type by itself. `satisfies` checks
 * the signatures without widening the keys to string.
 */
const MAP_LINKS = {
  // This link carries no zoom, so the value passed by `buildMapUrl` has no effect here.
  apple: ({ lat, long }) => `https://maps.apple.com?q=${lat},${long}`,
  google: ({ lat, long }, zoom) => `https://www.google.com/maps/place/${lat}+${long}/@${lat},${long},${zoom}z`,
  bing: ({ lat, long }, zoom) =>
    `https://bing.com/maps/default.aspx?cp=${lat}~${long}&lvl=${zoom}&sp=point.${lat}_${long}`,
  osm: ({ lat, long }, zoom) => `https://www.openstreetmap.org/?mlat=${lat}&mlon=${long}&zoom=${zoom}`,
} satisfies Record<string, (point: Point, zoom: number) => string>;

export type MapProvider = keyof typeof MAP_LINKS;

/** Returns the address at which the map service shows the point. */
export function buildMapUrl(provider: MapProvider, point: Point, zoom = DEFAULT_ZOOM) {
  return MAP_LINKS[provider](point, zoom);
}
