import { usePersistentRef } from '../../../../../framework';
import type { AppGeoPoint } from '../../../../../shared/types';

/** In degrees. Whoever moves less stays on the same map. */
const MIN_MOVE = 0.0001;

/** The middle of the map for a place that may move. A new one costs another picture. */
export function useShownPoint(geo: AppGeoPoint) {
  const shownRef = usePersistentRef(geo);
  const { lat, long } = shownRef.current;
  const isNear = Math.abs(lat - geo.lat) < MIN_MOVE && Math.abs(long - geo.long) < MIN_MOVE;
  if (!isNear) shownRef.current = geo;
  return shownRef.current;
}
