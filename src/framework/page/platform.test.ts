/*
 * Checks the detection of the platform and of Safari with sample values of `navigator`.
 */
import { expect, test } from 'vitest';
import { detectPlatform, detectSafari } from './platform';

const CHROME = 'Mozilla/5.0 AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0 Safari/537.36';
const ANDROID = 'Mozilla/5.0 (Linux; Android 13) AppleWebKit/534.30 Version/4.0 Mobile Safari/534.30';
const SAFARI = 'Mozilla/5.0 AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.0 Safari/605.1.15';

// The first two rows differ only in their touch points, which tell an iPad from a Mac. The Android
// row has a Linux platform, so its user agent must be checked first.
test.each([
  ['MacIntel', 5, SAFARI, 'iOS', true],
  ['MacIntel', 0, SAFARI, 'macOS', true],
  ['Win32', 0, CHROME, 'Windows', false],
  ['Linux armv8l', 5, ANDROID, 'Android', false],
  ['Linux x86_64', 0, CHROME, 'Linux', false],
])('%s with %i touch points', (platform, maxTouchPoints, userAgent, name, isSafari) => {
  expect(detectPlatform({ platform, userAgent, maxTouchPoints })).toBe(name);
  expect(detectSafari(userAgent)).toBe(isSafari);
});
