/*
 * Moves one chat in and out of several folders: the limit is checked before the first change, then
 * each folder gets its own `changeChatFolder` call, whose answer isn't awaited.
 */
import { addActionHandler } from '../../../global';
import { selectChatFolder, selectCurrentLimit } from '../../../global/selectors';
import { changeChatFolder } from './changeChatFolder';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Adds the chat to folders, and removes it from others. */
    editChatFolders: { chatId: string; idsToRemove: number[]; idsToAdd: number[]; tabId?: number };
  }
}

addActionHandler('editChatFolders', (global, actions, { chatId, idsToRemove, idsToAdd, tabId }) => {
  const maxChats = selectCurrentLimit(global, 'dialogFiltersChats');
  // Checked for all additions up front, so one full folder also stops the removals. A folder that
  // isn't found counts as 0 chats.
  if (idsToAdd.some((id) => (selectChatFolder(global, id)?.includedChatIds.length ?? 0) >= maxChats)) {
    actions.openLimitReachedModal({ limit: 'dialogFiltersChats', tabId });
    return;
  }

  const withoutChat = (ids: string[]) => ids.filter((id) => id !== chatId);
  for (const folderId of idsToRemove) {
    // The chat has to leave the pinned list too, because pinned chats count as part of the folder.
    void changeChatFolder(folderId, (folder) => ({
      ...folder,
      pinnedChatIds: withoutChat(folder.pinnedChatIds ?? []),
      includedChatIds: withoutChat(folder.includedChatIds),
    }));
  }
  for (const folderId of idsToAdd) {
    // Filtering first prevents a duplicate and puts the chat last: adding '7' to ['5', '7', '9']
    // gives ['5', '9', '7'].
    void changeChatFolder(folderId, (folder) => ({
      ...folder,
      includedChatIds: [...withoutChat(folder.includedChatIds), chatId],
    }));
  }
});
