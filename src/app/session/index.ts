import { getGlobal } from '../../global';
import { dropCachedGlobal, initGlobalCache } from '../../global/cache';
import { isCacheApiSupported } from '../../shared/cacheStorage';
import { canRestoreSession, encryptSession } from './passcode';
import { clearStoredSession, hasStoredSession, isStoredSessionRemoved } from './sessionStorage';

// Its handlers come before those of the actions, which count on what it has stored or removed.
initGlobalCache({ hasStoredSession, encryptSession });

/**
 * After the browser was killed, the local storage can be minutes old. Removes an account that has been left since, and tells
 * whether one is sealed with a passcode, or nothing where only the local storage knows.
 */
export async function checkStoredAccount() {
  const isKnownToOtherTabs = Object.keys(getGlobal().byTabId).length > 0;
  if (isKnownToOtherTabs || !(await isCacheApiSupported())) return undefined;

  const [isSealed, isRemoved] = await Promise.all([canRestoreSession(), isStoredSessionRemoved()]);
  if (isRemoved) {
    clearStoredSession();
    if (!isSealed) dropCachedGlobal();
  }
  return isSealed;
}
