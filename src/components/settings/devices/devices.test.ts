/*
 * Checks which icon a device gets and which inactivity period is selected and offered.
 */
import { expect, test } from 'vitest';
import { findDeviceIcon } from './deviceIcon';
import { findSessionPeriod, getSessionPeriods } from './sessionPeriods';

// Several rows would fit more than one rule and so pin the order of the table: "Xbox Chrome" must
// be "xbox", and "Ubuntu Linux" must be "ubuntu".
test.each([
  ['Chrome', 'Windows', '11', 'chrome'],
  ['Chromebook Plus', 'Linux', 'x86', 'linux'],
  ['Xbox Chrome', '', '', 'xbox'],
  ['Pixel 8', 'Android', '14', 'android'],
  ['iPhone 15', 'iOS', '17', 'iphone'],
  ['iPad Air', 'iOS', '17', 'ipad'],
  ['Desktop', 'Desktop', 'macOS 14', 'apple'],
  ['Desktop', 'Desktop', 'Ubuntu Linux', 'ubuntu'],
  ['SamsungBrowser', 'Android', '14', 'samsung'],
  ['Toaster', 'Crumbs', '1', 'unknown'],
])('%s on %s %s has the icon %4$s', (deviceModel, platform, systemVersion, icon) => {
  expect(findDeviceIcon({ deviceModel, platform, systemVersion })).toBe(icon);
});

// The pairs 7 and 8, and 93 and 94, lie on both sides of a limit.
test.each([
  [undefined, undefined, 4],
  [7, '7', 4],
  [8, '30', 4],
  [93, '90', 4],
  [94, '183', 4],
  // "365" is only offered for stored periods of a year or more, so no option is selected here.
  [200, '365', 4],
  [365, '365', 5],
])('for a period of %s days, "%s" is selected among %s options', (ttlDays, value, count) => {
  expect(findSessionPeriod(ttlDays)).toBe(value);
  // Only the number of options matters, so the translation just returns its key.
  expect(getSessionPeriods(((key: string) => key) as never, ttlDays)).toHaveLength(count);
});
