/*
 * Turns the server's updates about pinned chats, unread marks, archive lists and folders into
 * updates for the page. The converters keep no state; `convertUpdate` picks one by class name and
 * queues what it returns, dropping `undefined`.
 */
import { Api } from '../../../kordex';
import { isChatFolderFilter, toAppChatFolder } from '../../builders/chats';
import { peerIdOfPeer } from '../../peerIds';
import type { Converters } from './types';

/** Updates about the chat list: its order, unread marks and folders. */
export const folderConverters: Converters = {
  // A dialog entry that isn't a single peer gives no update.
  UpdateDialogPinned: ({ peer, pinned }) =>
    peer instanceof Api.DialogPeer
      ? { '@type': 'updateChatPinned', id: peerIdOfPeer(peer.peer), isPinned: Boolean(pinned) }
      : undefined,

  UpdateDialogUnreadMark: ({ peer, unread }) =>
    peer instanceof Api.DialogPeer
      ? { '@type': 'updateChat', id: peerIdOfPeer(peer.peer), chat: { hasUnreadMark: unread } }
      : undefined,

  // A missing `order` gives an empty list. Folder 0 becomes `undefined`, so the main list has no
  // folder id.
  UpdatePinnedDialogs: ({ order = [], folderId }) => ({
    '@type': 'updatePinnedChatIds',
    ids: order.flatMap((entry) => (entry instanceof Api.DialogPeer ? peerIdOfPeer(entry.peer) : [])),
    folderId: folderId || undefined,
  }),

  UpdateFolderPeers: ({ folderPeers }) =>
    folderPeers.map(({ peer, folderId }) => ({ '@type': 'updateChatListType', id: peerIdOfPeer(peer), folderId })),

  // Without a filter, or with one that isn't a chat folder, `folder` is `undefined` under the same
  // id.
  UpdateDialogFilter: ({ id, filter }) => ({
    '@type': 'updateChatFolder',
    id,
    folder: filter && isChatFolderFilter(filter) ? toAppChatFolder(filter) : undefined,
  }),

  UpdateDialogFilterOrder: ({ order }) => ({ '@type': 'updateChatFoldersOrder', orderedIds: order }),
};
