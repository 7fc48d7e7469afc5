import type { AppSession } from '../../shared/types';

/** Returns the device and its location. */
export function describeSession({ deviceModel, region, country }: AppSession) {
  return [deviceModel, region, country].filter(Boolean).join(', ');
}
