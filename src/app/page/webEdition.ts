import { IS_ON_WEB_APP_HOST, safeExec } from '../../framework';
import { getActions } from '../../global';
import { APP_EDITION, WEB_APP_HOST } from '../../shared/constants';
import { clearWebSyncState } from '../session/webSync';

const WEB_EDITIONS_BASE_URL = `https://${WEB_APP_HOST}`;
const STORAGE_KEY = 'pv-web-edition';
const OTHER_EDITION = 'K';
const SEARCH_REFERRER_REGEX = /(^|\.)(google|bing|duckduckgo|ya|yandex)\./i;

/** Half of the visitors from search engines get the other edition of the web app. Later visits use the same edition. */
export function checkWebVersionRedirect() {
  if (!IS_ON_WEB_APP_HOST || !isFromSearch()) return;

  const choice = localStorage.getItem(STORAGE_KEY);
  const isTest = new URLSearchParams(window.location.search).has('test');
  if (choice ? choice === APP_EDITION : isTest || Math.random() >= 0.5) {
    storeChoice(APP_EDITION);
    return;
  }

  storeChoice(OTHER_EDITION);
  clearWebSyncState();
  getActions().skipLockOnUnload();
  window.location.href = `${WEB_EDITIONS_BASE_URL}/${OTHER_EDITION.toLowerCase()}`;
}

/** If the storage is full, the page starts anyway. */
function storeChoice(edition: string) {
  safeExec(() => localStorage.setItem(STORAGE_KEY, edition));
}

function isFromSearch() {
  try {
    return SEARCH_REFERRER_REGEX.test(new URL(document.referrer).host);
  } catch {
    return false;
  }
}
