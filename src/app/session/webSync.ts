import { IS_DESKTOP_SHELL, IS_ON_WEB_APP_HOST } from '../../framework';
import { getGlobal } from '../../global';
import { APP_EDITION, IS_DEBUG, IS_MOCKED_CLIENT, PUBLIC_LINK_HOSTS } from '../../shared/constants';
import { hasStoredSession } from './sessionStorage';

// Tells the website of public links whether the user is signed in here, so that its links can open this app directly.

const STORAGE_KEY = 'vxme_sync';
const INTERVAL = 24 * 60 * 60; // seconds
const RETRY_INTERVAL = 60 * 60;
const [MAIN_HOST, SECOND_HOST] = PUBLIC_LINK_HOSTS;
// The desktop app can show pages of this host, too, but links are opened in browsers.
const CAN_FOLLOW_LINKS = IS_ON_WEB_APP_HOST && !IS_DESKTOP_SHELL;

type LastReport = { canRedirect?: boolean; ts?: number };

let timer: ReturnType<typeof setTimeout> | undefined;
/** Kept in memory, since the storage may be full. */
let lastReport: LastReport | undefined;

export async function runWebSync(isAuthed: boolean) {
  if (!CAN_FOLLOW_LINKS || IS_MOCKED_CLIENT) return;
  if (readLastReport().canRedirect === isAuthed && getSecondsLeft()) return;

  const query = new URLSearchParams({ authed: isAuthed ? '1' : '0', version: `${__APP_VERSION__} ${APP_EDITION}` });
  // The request only has to set cookies on the site. Its answer is not read.
  await Promise.all(
    [MAIN_HOST, SECOND_HOST].map((host) =>
      fetch(`https://${host}/_websync_?${query}`, { mode: 'no-cors', credentials: 'include' }),
    ),
  );

  storeReport({ canRedirect: isAuthed, ts: nowInSeconds() });
  stopWebSync();
  scheduleWebSync();
}

/** Repeats the report after a day, because the site forgets it then. */
export function scheduleWebSync() {
  planNextRun(getSecondsLeft());
}

function planNextRun(seconds: number) {
  if (!CAN_FOLLOW_LINKS || IS_DEBUG || timer !== undefined) return;

  timer = setTimeout(() => {
    timer = undefined;
    const isAuthed = getGlobal().authState === 'authorizationStateReady' || hasStoredSession(true);
    runWebSync(isAuthed).then(scheduleWebSync, () => planNextRun(RETRY_INTERVAL));
  }, seconds * 1000);
}

export function stopWebSync() {
  clearTimeout(timer);
  timer = undefined;
}

export function clearWebSyncState() {
  lastReport = undefined;
  localStorage.removeItem(STORAGE_KEY);
}

function getSecondsLeft() {
  const age = nowInSeconds() - (readLastReport().ts ?? 0);
  // The device's clock may have been ahead when the time was stored.
  return age < 0 ? 0 : Math.max(0, INTERVAL - age);
}

function storeReport(report: LastReport) {
  lastReport = report;
  try {
    localStorage.setItem(STORAGE_KEY, JSON.stringify(report));
  } catch (error) {
    console.error(error);
  }
}

function readLastReport(): LastReport {
  if (lastReport) return lastReport;
  try {
    return (JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '') as LastReport | null) ?? {};
  } catch {
    return {};
  }
}

function nowInSeconds() {
  return Math.floor(Date.now() / 1000);
}
