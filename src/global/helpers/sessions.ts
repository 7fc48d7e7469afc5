import type { AppSession } from '../../shared/types';

/** Which device it is, and where. */
export function describeSession({ deviceModel, region, country }: AppSession) {
  return [deviceModel, region, country].filter(Boolean).join(', ');
}
