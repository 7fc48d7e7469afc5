import { usePersistentRef } from '../../../../../framework';
import type { AppGeoPoint } from '../../../../../shared/types';

/** In degrees. After smaller moves, the map stays the same. */
const MIN_MOVE = 0.0001;

/**
 * Returns the middle of the map for a location that can move. It only changes when necessary, since each change loads
 * another picture.
 */
export function useShownPoint(geo: AppGeoPoint) {
  const shownRef = usePersistentRef(geo);
  const { lat, long } = shownRef.current;
  const isNear = Math.abs(lat - geo.lat) < MIN_MOVE && Math.abs(long - geo.long) < MIN_MOVE;
  if (!isNear) shownRef.current = geo;
  return shownRef.current;
}
