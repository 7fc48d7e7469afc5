import { makeCallbackSet } from '../../shared/callbackSet';

/** The master is the tab that communicates with the servers for all tabs. */
export const { addCallback: addMasterRoleCallback, runCallbacks: announceMasterRole } =
  makeCallbackSet<[isMaster: boolean]>();

let masterToken: number | undefined;

export function readMasterToken() {
  return masterToken;
}

export function storeMasterToken(token: number | undefined) {
  masterToken = token;
}
