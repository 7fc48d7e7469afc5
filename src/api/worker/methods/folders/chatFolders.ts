import { dropFalsy, indexByKey } from '../../../../shared/collections';
import { ALL_FOLDER_ID } from '../../../../shared/constants';
import type { AppChatFolder } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { isChatFolderFilter, toAppChatFolder, toAppSuggestedFolder } from '../../builders/chats';
import { toInputPeerFromStore } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { peerIdOfInputPeer } from '../../peerIds';
import { queueUpdate } from '../../updates/queue';

export async function fetchChatFolders() {
  const filters = await invokeRequest(new Api.messages.GetDialogFilters());
  if (!filters) return undefined;

  return {
    byId: indexByKey(filters.filter(isChatFolderFilter).map(toAppChatFolder), 'id'),
    // The list of all chats is one of the folders and can be moved among them.
    orderedIds: filters.map((filter) => (isChatFolderFilter(filter) ? filter.id : ALL_FOLDER_ID)),
  };
}

export async function fetchRecommendedChatFolders() {
  const suggestions = await invokeRequest(new Api.messages.GetSuggestedDialogFilters());
  return suggestions && dropFalsy(suggestions.map(toAppSuggestedFolder));
}

/**
 * Resolves to true once the folder is stored. The page then updates its own record
 * at once, since the next change starts from it.
 */
export async function editChatFolder({ id, folderUpdate }: { id: number; folderUpdate: AppChatFolder }) {
  const { pinnedChatIds = [], includedChatIds, excludedChatIds } = folderUpdate;
  const areKnown = [...pinnedChatIds, ...includedChatIds, ...excludedChatIds].every(toInputPeerFromStore);
  // A folder is always saved as a whole. The server's copy also has chats that are not
  // loaded yet, which would otherwise be removed.
  const filters = areKnown ? [] : await invokeRequest(new Api.messages.GetDialogFilters());
  if (!filters) return undefined;
  const filter = toDialogFilter(folderUpdate, indexPeers(filters));
  return invokeRequest(new Api.messages.UpdateDialogFilter({ id, filter }));
}

function indexPeers(filters: readonly Api.TypeDialogFilter[]) {
  const peersById = new Map<string | undefined, Api.TypeInputPeer>();
  for (const filter of filters.filter(isChatFolderFilter)) {
    const excluded = 'excludePeers' in filter ? filter.excludePeers : [];
    for (const peer of [...filter.pinnedPeers, ...filter.includePeers, ...excluded]) {
      peersById.set(peerIdOfInputPeer(peer), peer);
    }
  }
  return peersById;
}

function toDialogFilter(folder: AppChatFolder, peersById: ReturnType<typeof indexPeers>): Api.TypeDialogFilter {
  const toPeers = (chatIds: readonly string[] = []) =>
    dropFalsy(chatIds.map((id) => toInputPeerFromStore(id) ?? peersById.get(id)));
  const common = {
    id: folder.id,
    title: folder.title,
    emoticon: folder.emoticon || undefined,
    pinnedPeers: toPeers(folder.pinnedChatIds),
    includePeers: toPeers(folder.includedChatIds),
  };
  if (folder.isChatList) return new Api.DialogFilterChatlist({ ...common, hasMyInvites: folder.hasMyInvites });

  const { contacts, nonContacts, groups, bots, excludeArchived, excludeMuted, excludeRead } = folder;
  return new Api.DialogFilter({
    ...common,
    contacts,
    nonContacts,
    groups,
    bots,
    excludeArchived,
    excludeMuted,
    excludeRead,
    broadcasts: folder.channels,
    excludePeers: toPeers(folder.excludedChatIds),
  });
}

/** Also loads the recommended folders again, since the deleted one may now be among them. */
export async function deleteChatFolder(id: number) {
  const isDone = await invokeRequest(new Api.messages.UpdateDialogFilter({ id }));
  const folders = await fetchRecommendedChatFolders();
  if (isDone) queueUpdate({ '@type': 'updateChatFolder', id, folder: undefined });
  if (folders) queueUpdate({ '@type': 'updateRecommendedChatFolders', folders });
  return isDone;
}

export async function sortChatFolders(ids: number[]) {
  return invokeRequest(new Api.messages.UpdateDialogFiltersOrder({ order: ids }));
}
