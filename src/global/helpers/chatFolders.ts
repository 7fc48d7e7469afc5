import { ALL_FOLDER_ID } from '../../shared/constants';
import type { AppChatFolder } from '../../shared/types';
import type { GlobalState } from '../types';

const ONLY_ALL_CHATS = [ALL_FOLDER_ID];

/** Returns the folders that have a tab, in the order of the tabs. */
export function getFolderIdsOfTabs({ byId, orderedIds }: Pick<GlobalState['chatFolders'], 'byId' | 'orderedIds'>) {
  const ids = orderedIds?.filter((id) => id === ALL_FOLDER_ID || id in byId);
  return ids?.length ? ids : ONLY_ALL_CHATS;
}

/** The server rejects folders without any chats or types of chats. */
export function isFolderEmpty(folder: Omit<AppChatFolder, 'id'>) {
  const { includedChatIds, contacts, nonContacts, groups, channels, bots } = folder;
  return !(includedChatIds.length || contacts || nonContacts || groups || channels || bots);
}
