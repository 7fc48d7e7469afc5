export type PlatformName = 'iOS' | 'macOS' | 'Windows' | 'Android' | 'Linux';

type Agent = Pick<Navigator, 'platform' | 'userAgent' | 'maxTouchPoints'>;

const IOS_PLATFORMS = ['iPhone', 'iPad', 'iPod'];
const MACOS_PLATFORMS = ['Macintosh', 'MacIntel', 'MacPPC', 'Mac68K'];
const WINDOWS_PLATFORMS = ['Win32', 'Win64', 'Windows', 'WinCE'];

export function detectPlatform({ platform, userAgent, maxTouchPoints }: Agent): PlatformName | undefined {
  // An iPad that asks for desktop sites calls itself a Mac, but no Mac has a touch screen.
  if (IOS_PLATFORMS.includes(platform) || (platform === 'MacIntel' && maxTouchPoints > 2)) return 'iOS';
  if (MACOS_PLATFORMS.includes(platform)) return 'macOS';
  if (WINDOWS_PLATFORMS.includes(platform)) return 'Windows';
  if (userAgent.includes('Android')) return 'Android';
  if (platform.includes('Linux')) return 'Linux';
  return undefined;
}

/** Chrome and every Android browser carry "Safari" in their user agents too, after their own names. */
export function detectSafari(userAgent: string) {
  return /^((?!chrome|android).)*safari/i.test(userAgent);
}
