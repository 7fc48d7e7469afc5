import { dropFalsy } from '../../shared/collections';
import type { Api } from '../kordex';
import { isChatFolderFilter } from './builders/chats';
import { toInputPeerFromStore } from './builders/input/inputPeers';
import { peerIdOfInputPeer } from './peerIds';

/**
 * A folder is always saved as a whole, also before the chat list has brought all of its chats. What the server named in
 * a folder is therefore kept, else saving would take those chats out of it.
 */
const peersById = new Map<string, Api.TypeInputPeer>();

export function rememberFolderPeers(filter: Api.TypeDialogFilter) {
  if (!isChatFolderFilter(filter)) return;
  const excluded = 'excludePeers' in filter ? filter.excludePeers : [];
  for (const peer of [...filter.pinnedPeers, ...filter.includePeers, ...excluded]) {
    const id = peerIdOfInputPeer(peer);
    if (id) peersById.set(id, peer);
  }
}

/** Chats that nothing has told of yet are left out. */
export function toFolderPeers(chatIds: readonly string[] = []) {
  return dropFalsy(chatIds.map((id) => toInputPeerFromStore(id) ?? peersById.get(id)));
}

export function forgetFolderPeers() {
  peersById.clear();
}
