/*
 * Defines the chat types that a folder can include or exclude, and reads the selected ones from a
 * folder's filters.
 */
import type { ExcludeFilters, IncludeFilters } from '../../../global/types';
import type { IconName } from '../../../shared/types';

export type FolderFilterMode = 'included' | 'excluded';

type FolderFilters = IncludeFilters & ExcludeFilters;
/**
 * Without the two id lists, the keys that remain are the switches for whole types of chats.
 */
export type FolderChatType = Exclude<keyof FolderFilters, 'includedChatIds' | 'excludedChatIds'>;
type ChatTypeEntry = { key: FolderChatType; icon: IconName; title: string };

export const CHAT_TYPES: Record<FolderFilterMode, readonly ChatTypeEntry[]> = {
  included: [
    { key: 'contacts', icon: 'user', title: 'FilterContacts' },
    { key: 'nonContacts', icon: 'non-contacts', title: 'FilterNonContacts' },
    { key: 'groups', icon: 'group', title: 'FilterGroups' },
    { key: 'channels', icon: 'channel', title: 'FilterChannels' },
    { key: 'bots', icon: 'bots', title: 'FilterBots' },
  ],
  excluded: [
    { key: 'excludeMuted', icon: 'mute', title: 'FilterMuted' },
    { key: 'excludeArchived', icon: 'archive', title: 'FilterArchived' },
    { key: 'excludeRead', icon: 'readchats', title: 'FilterRead' },
  ],
};

/**
 * Types come back in the order of `CHAT_TYPES`, whatever the order in `filters`: `{ groups: true,
 * contacts: true }` gives `['contacts', 'groups']` for `included`. Missing filters give two empty
 * arrays.
 */
export function selectChatFilters(filters: FolderFilters = {}, mode: FolderFilterMode) {
  return {
    selectedChatIds: (mode === 'included' ? filters.includedChatIds : filters.excludedChatIds) ?? [],
    selectedChatTypes: CHAT_TYPES[mode].map(({ key }) => key).filter((key) => filters[key]),
  };
}
