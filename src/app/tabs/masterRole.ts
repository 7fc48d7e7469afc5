import { makeCallbackSet } from '../../shared/callbackSet';

/** Of all tabs that show the app one is the master, which talks to the servers for all of them. */
export const { addCallback: addMasterRoleCallback, runCallbacks: announceMasterRole } =
  makeCallbackSet<[isMaster: boolean]>();

let masterToken: number | undefined;

export function readMasterToken() {
  return masterToken;
}

export function storeMasterToken(token: number | undefined) {
  masterToken = token;
}
