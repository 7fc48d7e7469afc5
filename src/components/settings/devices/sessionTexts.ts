/*
 * Builds the app and location texts for sessions; an empty region or country is dropped with its
 * comma.
 */
import type { AppSession } from '../../../shared/types';

export function describeApp({ appName, appVersion, platform, systemVersion }: AppSession) {
  return `${appName} ${appVersion}, ${platform} ${systemVersion}`;
}

export function describeLocation({ region, country }: AppSession) {
  return [region, country].filter(Boolean).join(', ');
}
