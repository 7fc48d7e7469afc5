import { ARCHIVED_FOLDER_ID } from '../../shared/constants';
import type { AppChatFolder } from '../../shared/types';
import type { ChatSummary } from './chatSummary';

export type ChatFilter = (chat: ChatSummary) => boolean;

/** Without a record, the folder is the main list or the archive. */
export function makeChatFilter(folderId: number, record: AppChatFolder | undefined): ChatFilter {
  if (record) return makeRecordFilter(record);
  // A chat that was just moved may be in both lists for a moment. Then its own folder decides.
  return folderId === ARCHIVED_FOLDER_ID
    ? ({ isListed, isInArchivedList, isArchived }) => isListed && isInArchivedList && isArchived
    : ({ isListed, isInActiveList, isArchived }) => isListed && isInActiveList && !isArchived;
}

function makeRecordFilter(folder: AppChatFolder): ChatFilter {
  const { includedChatIds, pinnedChatIds = [], excludedChatIds } = folder;
  const choices = new Map<string, boolean>();
  for (const id of [...includedChatIds, ...pinnedChatIds]) choices.set(id, true);
  // Excluded chats come last, so that they stay out even if they are also included or pinned.
  for (const id of excludedChatIds) choices.set(id, false);

  return (chat) => chat.isListed && (choices.get(chat.id) ?? matchesRules(folder, chat));
}

function matchesRules(folder: AppChatFolder, chat: ChatSummary) {
  if (folder.excludeArchived && chat.isArchived) return false;
  if (folder.excludeRead && !chat.isUnread) return false;
  if (folder.excludeMuted && chat.isMuted && !chat.hasUnreadMentions) return false;

  switch (chat.type) {
    case 'chatTypePrivate':
      if (chat.isUserBot) return Boolean(folder.bots);
      return Boolean(chat.isUserContact ? folder.contacts : folder.nonContacts);
    case 'chatTypeChannel':
      return Boolean(folder.channels);
    default:
      return Boolean(folder.groups);
  }
}
