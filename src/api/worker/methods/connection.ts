import { sleep } from '../../../shared/schedulers';
import { Api } from '../../kordex';
import { toAppUser, toAppUserFullInfo } from '../builders/users';
import { getClient, invokeRequest, setClientPremium } from '../client';
import { addPhotoToLocalDb, addUserToLocalDb, clearLocalDb } from '../localDb';
import { storeOwnUserId } from '../ownUser';
import { resetUpdatesManager } from '../updates/manager';
import { flushUpdates, queueUpdate } from '../updates/queue';

const LOG_OUT_WAIT_MS = 2500;

/** Ends the client. By default, this also signs out and deletes everything about the account. */
export async function destroy(noLogOut = false, noClearLocalDb = false) {
  const client = getClient();
  if (!noLogOut && client.isConnected()) {
    await Promise.race([invokeRequest(new Api.auth.LogOut(), { shouldIgnoreErrors: true }), sleep(LOG_OUT_WAIT_MS)]);
  }
  // If another client was started while this one signed out, the records belong to the account of the new one.
  if (!noClearLocalDb && client === getClient()) {
    resetUpdatesManager();
    storeOwnUserId(undefined);
    clearLocalDb();
  }
  client.destroy();
  // The updates have to arrive before this call returns. Later ones would be taken for updates of the next account.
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
