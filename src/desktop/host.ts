/*
 * Starts the application in a fixed order: the lock comes first, then settings and pages, then the
 * platform's events, and the first window last. A start that doesn't get the lock returns
 * `undefined` before it reads any settings. Links from the arguments, from later launches and from
 * the system all end up at the host.
 */
import { PAGE_TITLE } from '../shared/constants';
import { DesktopHost } from './DesktopHost';
import { findDeepLink, LINK_SCHEME } from './deepLinks';
import type { Pages } from './pages';
import type { Platform } from './platform';
import { openSettings } from './settingsFile';

type HostOptions = {
  platform: Platform;
  dataFolder: string;
  args: string[];
  version: string;
  /** Only called if the application doesn't run already. */
  getPages: () => Pages | Promise<Pages>;
};

/** Starts the application. If it runs already, that one comes to the front. */
export async function startHost({ platform, dataFolder, args, version, getPages }: HostOptions) {
  platform.registerScheme(LINK_SCHEME);
  if (!(await platform.takeLock(args))) return undefined;

  const settings = openSettings(dataFolder);
  const host = new DesktopHost(platform, settings, await getPages(), version);
  platform.on('openUrl', (url) => host.receiveLink(url));
  platform.on('secondLaunch', (secondArgs) => host.receiveLink(findDeepLink(secondArgs)));
  platform.on('activate', () => host.activate());
  platform.on('quit', () => host.quit());

  // This runs before a window exists, so a link found here waits until a page listens. On macOS
  // the arguments aren't searched, and links come through `openUrl`.
  if (platform.system === 'macOS') platform.setDockIcon?.();
  else host.deepLinks.receive(findDeepLink(args));
  if (platform.system === 'Windows') platform.setApplicationName?.(PAGE_TITLE);
  await host.createWindow();
  return host;
}
