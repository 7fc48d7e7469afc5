/*
 * Polls a URL for the published version and compares it with the running one. If `autoUpdate` is
 * on, a newer version is left to the platform's updater, whose events are passed on to all
 * windows. Otherwise the windows are told directly, without details.
 */
import { DesktopHostEvent } from '../shared/desktopBridge';
import type { HostWindow, Platform } from './platform';
import type { Settings } from './settingsFile';

type Surroundings = {
  platform: Platform;
  settings: Settings;
  windows: HostWindow[];
  version: string;
  versionUrl: string;
};

const CHECK_PERIOD_MS = 300_000;
const PATIENCE_MS = 30_000;
const VERSION_REGEX = /^\d+\.\d+(\.\d+)?$/;

/** Looks for new versions regularly. Returns a function that stops this. */
export function startUpdateMachinery({ platform, settings, windows, version, versionUrl }: Surroundings) {
  const { updater } = platform;
  updater?.on('error', (error) => tellAll(DesktopHostEvent.UPDATE_ERROR, error));
  updater?.on('downloaded', (info) => tellAll(DesktopHostEvent.UPDATE_AVAILABLE, info));

  async function check() {
    if (!isNewerVersion(await fetchVersion(versionUrl), version)) return;
    // The setting is read at every check, so a change applies from the next one on, without a
    // restart of the timer.
    if (settings.get('autoUpdate')) updater?.check();
    else tellAll(DesktopHostEvent.UPDATE_AVAILABLE);
  }

  function tellAll(event: DesktopHostEvent.UPDATE_ERROR | DesktopHostEvent.UPDATE_AVAILABLE, detail?: unknown) {
    for (const window of windows) window.send(event, detail);
  }

  // `setInterval` first fires after a whole period, so the check at the start needs its own call.
  void check();
  const timer = setInterval(check, CHECK_PERIOD_MS);
  return () => clearInterval(timer);
}

export function isNewerVersion(text: string, version: string) {
  const published = text.trim();
  // Numeric collation compares digit groups as numbers: "1.10" is newer than "1.9", which a plain
  // text comparison would deny.
  const isNewer = published.localeCompare(version, 'en', { numeric: true, sensitivity: 'base' }) > 0;
  // The pattern rejects an error page or a version like "1.2.3-beta", however it sorts. It allows
  // no line break at the end, hence the `trim` above.
  return VERSION_REGEX.test(published) && isNewer;
}

/** Returns an empty text without a network. */
async function fetchVersion(url: string) {
  try {
    // The date makes each URL different, so that no cache can answer.
    const response = await fetch(`${url}?${Date.now()}`, { signal: AbortSignal.timeout(PATIENCE_MS) });
    return response.ok ? await response.text() : '';
  } catch {
    return '';
  }
}
