import { mapObjectValues } from '../../shared/collections';
import type { AppChatFolder } from '../../shared/types';
import { getFolderIdsOfTabs } from '../helpers';
import type { GlobalState } from '../types';

/** Whatever moves around it, a window keeps showing its folder. When that is gone, the first one takes its place. */
export function updateChatFolders(global: GlobalState, changes: Partial<GlobalState['chatFolders']>): GlobalState {
  const chatFolders = { ...global.chatFolders, ...changes };
  // Until the folders are known, each window shows the first, whichever that will be.
  if (!global.chatFolders.orderedIds) return { ...global, chatFolders };

  const idsBefore = getFolderIdsOfTabs(global.chatFolders);
  const ids = getFolderIdsOfTabs(chatFolders);
  const byTabId = mapObjectValues(global.byTabId, (tab) => {
    const activeChatFolder = Math.max(0, ids.indexOf(idsBefore[tab.activeChatFolder]));
    return activeChatFolder === tab.activeChatFolder ? tab : { ...tab, activeChatFolder };
  });
  return { ...global, chatFolders, byTabId };
}

/** Without a record the folder was deleted. */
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
