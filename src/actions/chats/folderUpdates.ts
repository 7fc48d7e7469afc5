/*
 * Brings folder updates from the server into `chatFolders`. Each case returns a new state, and
 * `patchFolders` replaces just the fields it is given. A change to a single folder also resets the
 * tabs that show it.
 */
import type { GlobalState } from '../../global/types';
import { mapObjectValues } from '../../shared/collections';
import type { AppChatFolder } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';

addUpdateHandler((global, _actions, update) => {
  switch (update['@type']) {
    case 'updateChatFolder':
      return applyFolder(global, update.id, update.folder);
    case 'updateChatFoldersOrder':
      return patchFolders(global, { orderedIds: update.orderedIds });
    case 'updateRecommendedChatFolders':
      return patchFolders(global, { recommended: update.folders });
    default:
      return undefined;
  }
});

/** Without a record the folder was deleted. */
function applyFolder(global: GlobalState, folderId: number, folder: AppChatFolder | undefined) {
  const { byId, orderedIds = [], invites } = global.chatFolders;
  const { [folderId]: _stored, ...otherFolders } = byId;
  const { [folderId]: _invites, ...otherInvites } = invites;
  const otherIds = orderedIds.filter((id) => id !== folderId);
  // A known folder keeps its position in the order, and a new one goes to the end.
  const isListed = orderedIds.includes(folderId);

  // `leaveFolder` has to see the old folders, since it derives the place from them. The stored
  // invites of the folder are dropped on a change as well as on deletion.
  return patchFolders(leaveFolder(global, folderId), {
    byId: folder ? { ...byId, [folderId]: folder } : otherFolders,
    orderedIds: folder ? (isListed ? orderedIds : [...orderedIds, folderId]) : otherIds,
    invites: otherInvites,
  });
}

/** Tabs that show the folder go back to all chats. They know it by its place, where another one may stand now. */
function leaveFolder(global: GlobalState, folderId: number): GlobalState {
  // Numeric keys are listed in ascending order. With the folders 2, 3 and 7, folder 3 has index 1
  // and place 2. An unknown folder has index -1, so its place is 0 and no tab changes.
  const place = Object.keys(global.chatFolders.byId).indexOf(String(folderId)) + 1;
  if (!place) return global;

  const byTabId = mapObjectValues(global.byTabId, (tab) =>
    tab.activeChatFolder === place ? { ...tab, activeChatFolder: 0 } : tab,
  );
  return { ...global, byTabId };
}

function patchFolders(global: GlobalState, changes: Partial<GlobalState['chatFolders']>): GlobalState {
  return { ...global, chatFolders: { ...global.chatFolders, ...changes } };
}
