import { sleep } from '../../../shared/schedulers';
import { Api } from '../../kordex';
import { toAppUser, toAppUserFullInfo } from '../builders/users';
import { getClient, invokeRequest, setClientPremium } from '../client';
import { addPhotoToLocalDb, addUserToLocalDb, clearLocalDb } from '../localDb';
import { storeOwnUserId } from '../ownUser';
import { resetUpdatesManager } from '../updates/manager';
import { flushUpdates, queueUpdate } from '../updates/queue';

const LOG_OUT_WAIT_MS = 2500;

/** Without flags this signs out and forgets everything about the account. */
export async function destroy(noLogOut = false, noClearLocalDb = false) {
  const client = getClient();
  if (!noLogOut && client.isConnected()) {
    await Promise.race([invokeRequest(new Api.auth.LogOut()), sleep(LOG_OUT_WAIT_MS)]);
  }
  // A start during that wait has made these another account's.
  if (!noClearLocalDb && client === getClient()) {
    resetUpdatesManager();
    storeOwnUserId(undefined);
    clearLocalDb();
  }
  client.destroy();
  // After the answer the page forgets the account, and would take these for news of the next one.
  flushUpdates();
}

export async function disconnect() {
  getClient().disconnect();
}

export async function fetchCurrentUser() {
  const answer = await invokeRequest(new Api.users.GetFullUser({ id: new Api.InputUserSelf() }));
  const user = answer?.users[0];
  if (!answer || !(user instanceof Api.User)) return;

  const currentUser = toAppUser(user);
  addPhotoToLocalDb(answer.fullUser.profilePhoto, currentUser.id);
  addUserToLocalDb(user);
  storeOwnUserId(currentUser.id);
  queueUpdate({ '@type': 'updateCurrentUser', currentUser, currentUserFullInfo: toAppUserFullInfo(answer) });
  setClientPremium(currentUser);
}

export async function setForceHttpTransport(shouldForce: boolean) {
  void getClient().setForceHttpTransport(shouldForce);
}

export async function setAllowHttpTransport(shouldAllow: boolean) {
  void getClient().setAllowHttpTransport(shouldAllow);
}

export async function setShouldDebugExportedSenders(shouldDebug: boolean) {
  getClient().setShouldDebugExportedSenders(shouldDebug);
}
