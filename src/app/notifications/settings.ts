import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { replaceNotifyExceptions, replaceSettings } from '../../global/reducers';
import { callApi } from '../callApi';

let areLoaded = false;
let loading: Promise<void> | undefined;

// Each account has its own settings, so they are loaded again after signing out. This listener also notices if another
// window has signed out.
addGlobalListener(({ currentUserId }) => {
  if (!currentUserId) areLoaded = false;
});

/** Returns false if the settings can't be loaded. */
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

  const global = replaceSettings(getGlobal(), settings);
  setGlobal(exceptions ? replaceNotifyExceptions(global, exceptions) : global);
  areLoaded = true;
}
