import { getGlobal } from '../../global';
import { dropCachedGlobal, initGlobalCache } from '../../global/cache';
import { isCacheApiSupported } from '../../shared/cacheStorage';
import { canRestoreSession, encryptSession } from './passcode';
import { clearStoredSession, hasStoredSession, isEncryptedSessionLost, isStoredSessionRemoved } from './sessionStorage';

// The cache has to add its action handlers before the modules of actions, which rely on its changes to the storage.
initGlobalCache({ hasStoredSession, encryptSession });

// The first access to the cache is slow. It starts while the other modules
// load, because the page waits for it before the first render.
const isCacheSupported = isCacheApiSupported();

/**
 * Checks the account in `localStorage`, which can be minutes old if the browser was killed. If the user has signed out
 * since then, the account is removed. Returns whether a passcode protects the account, and whether the browser has lost
 * it. Returns nothing if other tabs already know the account.
 */
export async function checkStoredAccount() {
  const isKnownToOtherTabs = Object.keys(getGlobal().byTabId).length > 0;
  if (isKnownToOtherTabs || !(await isCacheSupported)) return undefined;

  const [isSealed, isRemoved] = await Promise.all([
    // Some failures last only a moment, and nothing else tells of a passcode that was set just before a crash.
    canRestoreSession()
      .catch(canRestoreSession)
      .catch((error) => {
        console.warn(error);
        return undefined;
      }),
    isStoredSessionRemoved(),
  ]);
  // Without its passcode, the account must not open, even if the browser was killed and `localStorage` still has it.
  const isLost = isSealed === false && !isRemoved && (await isEncryptedSessionLost());
  if (isRemoved || isLost) {
    clearStoredSession();
    if (isSealed === false) dropCachedGlobal();
  }
  return { isSealed, isLost };
}
