import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { addNotifyExceptions, replaceSettings } from '../../global/reducers';
import { callApi } from '../callApi';

let areLoaded = false;
let loading: Promise<void> | undefined;

// The next account has settings of its own. Any window may have signed out.
addGlobalListener(({ currentUserId }) => {
  if (!currentUserId) areLoaded = false;
});

/** False while the server has not told who wants to hear of what. */
export async function ensureNotificationSettings() {
  if (!areLoaded) {
    loading ??= loadSettings().finally(() => {
      loading = undefined;
    });
    await loading;
  }
  return areLoaded;
}

async function loadSettings() {
  const [settings, exceptions] = await Promise.all([
    callApi('fetchNotificationSettings'),
    callApi('fetchNotificationExceptions'),
  ]);
  if (!settings) return;

  setGlobal(addNotifyExceptions(replaceSettings(getGlobal(), settings), exceptions ?? []));
  areLoaded = true;
}
