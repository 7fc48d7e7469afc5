import { ARCHIVED_FOLDER_ID } from '../../shared/constants';
import type { AppChatFolder } from '../../shared/types';
import type { ChatSummary } from './chatSummary';

export type ChatFilter = (chat: ChatSummary) => boolean;

/** Without a record it is one of the two folders that every account has. */
export function makeChatFilter(folderId: number, record: AppChatFolder | undefined): ChatFilter {
  if (record) return makeRecordFilter(record);
  // A chat that has just moved may stand in both lists for a moment: its own folder decides.
  return folderId === ARCHIVED_FOLDER_ID
    ? ({ isListed, isInArchivedList, isArchived }) => isListed && isInArchivedList && isArchived
    : ({ isListed, isInActiveList, isArchived }) => isListed && isInActiveList && !isArchived;
}

function makeRecordFilter(folder: AppChatFolder): ChatFilter {
  const { includedChatIds, pinnedChatIds = [], excludedChatIds } = folder;
  const choices = new Map<string, boolean>();
  for (const id of [...includedChatIds, ...pinnedChatIds]) choices.set(id, true);
  // After the others: an excluded chat stays out, whatever else names it.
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
