import { IS_DESKTOP_SHELL, IS_ON_WEB_APP_HOST } from '../../framework';
import { getGlobal } from '../../global';
import { APP_EDITION, IS_DEBUG, IS_MOCKED_CLIENT, PUBLIC_LINK_HOSTS } from '../../shared/constants';
import { hasStoredSession } from './sessionStorage';

// Tells the site of public links whether somebody is signed in here, so that its links can open this app at once.

const STORAGE_KEY = 'vxme_sync';
const INTERVAL = 24 * 60 * 60; // seconds
const [MAIN_HOST, SECOND_HOST] = PUBLIC_LINK_HOSTS;
// The desktop app can show the page of that host as well, but links are followed in browsers.
const CAN_FOLLOW_LINKS = IS_ON_WEB_APP_HOST && !IS_DESKTOP_SHELL;

type LastReport = { canRedirect?: boolean; ts?: number };

let timer: ReturnType<typeof setTimeout> | undefined;

export async function runWebSync(isAuthed: boolean) {
  if (!CAN_FOLLOW_LINKS || IS_MOCKED_CLIENT) return;

  const { canRedirect, ts = 0 } = readLastReport();
  if (canRedirect === isAuthed && ts + INTERVAL > nowInSeconds()) return;

  const query = new URLSearchParams({ authed: isAuthed ? '1' : '0', version: `${__APP_VERSION__} ${APP_EDITION}` });
  // Only the cookies of the site matter: whatever it answers is not read, and never runs.
  await Promise.all(
    [MAIN_HOST, SECOND_HOST].map((host) =>
      fetch(`https://${host}/_websync_?${query}`, { mode: 'no-cors', credentials: 'include' }),
    ),
  );

  localStorage.setItem(STORAGE_KEY, JSON.stringify({ canRedirect: isAuthed, ts: nowInSeconds() }));
  stopWebSync();
  scheduleWebSync();
}

/** The site forgets after a day. */
export function scheduleWebSync() {
  if (!CAN_FOLLOW_LINKS || IS_DEBUG || timer !== undefined) return;

  const { ts = 0 } = readLastReport();
  timer = setTimeout(
    () => {
      timer = undefined;
      const isAuthed = getGlobal().authState === 'authorizationStateReady' || hasStoredSession(true);
      runWebSync(isAuthed).catch(() => {});
    },
    Math.max(0, ts + INTERVAL - nowInSeconds()) * 1000,
  );
}

export function stopWebSync() {
  clearTimeout(timer);
  timer = undefined;
}

export function clearWebSyncState() {
  localStorage.removeItem(STORAGE_KEY);
}

function readLastReport(): LastReport {
  try {
    return (JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '') as LastReport | null) ?? {};
  } catch {
    return {};
  }
}

function nowInSeconds() {
  return Math.floor(Date.now() / 1000);
}
