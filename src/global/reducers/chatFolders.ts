import { mapObjectValues } from '../../shared/collections';
import type { AppChatFolder } from '../../shared/types';
import { getFolderIdsOfTabs } from '../helpers';
import type { GlobalState } from '../types';

/**
 * If folders are moved or deleted, each window keeps showing the
 * same folder. If that was deleted, the window shows the first one.
 */
export function updateChatFolders(global: GlobalState, changes: Partial<GlobalState['chatFolders']>): GlobalState {
  const chatFolders = { ...global.chatFolders, ...changes };
  // Until the folders have loaded, every window shows the first tab.
  if (!global.chatFolders.orderedIds) return { ...global, chatFolders };

  const idsBefore = getFolderIdsOfTabs(global.chatFolders);
  const ids = getFolderIdsOfTabs(chatFolders);
  const byTabId = mapObjectValues(global.byTabId, (tab) => {
    const activeChatFolder = Math.max(0, ids.indexOf(idsBefore[tab.activeChatFolder]));
    return activeChatFolder === tab.activeChatFolder ? tab : { ...tab, activeChatFolder };
  });
  return { ...global, chatFolders, byTabId };
}

/** Deletes the folder if there is no record. */
export function replaceChatFolder(global: GlobalState, folderId: number, folder: AppChatFolder | undefined) {
  const { byId, orderedIds = [], invites } = global.chatFolders;
  const { [folderId]: _stored, ...otherFolders } = byId;
  const { [folderId]: _invites, ...otherInvites } = invites;
  const isListed = orderedIds.includes(folderId);

  return updateChatFolders(global, {
    byId: folder ? { ...byId, [folderId]: folder } : otherFolders,
    orderedIds: folder
      ? isListed
        ? orderedIds
        : [...orderedIds, folderId]
      : orderedIds.filter((id) => id !== folderId),
    invites: otherInvites,
  });
}
