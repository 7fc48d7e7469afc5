/*
 * Picks the icon for a session by searching its platform, device model and system version for
 * known names. The table is tried from top to bottom, so narrow rules must stand above broad ones:
 * an iPhone on iOS would otherwise get the "apple" icon.
 */
import type { AppSession } from '../../../shared/types';

type Device = Pick<AppSession, 'platform' | 'deviceModel' | 'systemVersion'>;

/** The first matching entry is used. Browsers report their own name as the device model. */
const ICONS = [
  ['xbox', ({ deviceModel }) => deviceModel.includes('xbox')],
  ['chrome', ({ deviceModel }) => deviceModel.includes('chrome') && !deviceModel.includes('chromebook')],
  ['brave', ({ deviceModel }) => deviceModel.includes('brave')],
  ['vivaldi', ({ deviceModel }) => deviceModel.includes('vivaldi')],
  ['safari', ({ deviceModel }) => deviceModel.includes('safari')],
  ['firefox', ({ deviceModel }) => deviceModel.includes('firefox')],
  ['opera', ({ deviceModel }) => deviceModel.includes('opera')],
  ['samsung', ({ deviceModel }) => deviceModel.includes('samsungbrowser')],
  ['android', ({ platform }) => platform.includes('android')],
  ['iphone', ({ deviceModel }) => deviceModel.includes('iphone')],
  ['ipad', ({ deviceModel }) => deviceModel.includes('ipad')],
  ['apple', ({ platform, systemVersion }) => /ios|macos/.test(platform) || systemVersion.includes('macos')],
  ['ubuntu', (device) => isSystem(device, 'ubuntu')],
  ['linux', (device) => isSystem(device, 'linux')],
  ['windows', (device) => isSystem(device, 'windows')],
] as const satisfies [string, (device: Device) => boolean][];

/**
 * Derived from the table, whose `as const` keeps the names as literal types. A new entry extends
 * this type by itself.
 */
type DeviceIconName = (typeof ICONS)[number][0] | 'unknown';

/**
 * The names in the table are in lower case, so the fields must be too. "Chromebook Plus" on
 * "Linux" fails the rule for Chrome and ends at "linux".
 */
export function findDeviceIcon({ platform, deviceModel, systemVersion }: Device): DeviceIconName {
  const device = {
    platform: platform.toLowerCase(),
    deviceModel: deviceModel.toLowerCase(),
    systemVersion: systemVersion.toLowerCase(),
  };
  return ICONS.find(([, fits]) => fits(device))?.[0] ?? 'unknown';
}

/**
 * Some sessions name the system only in the version, such as platform "Desktop" with version
 * "Ubuntu Linux".
 */
function isSystem({ platform, systemVersion }: Device, name: string) {
  return platform.includes(name) || systemVersion.includes(name);
}
