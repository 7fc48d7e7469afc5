import { DEFAULT_LIMITS, type LimitName } from '../../shared/constants';
import type { GlobalState } from '../types';
import { selectIsCurrentUserPremium } from './currentUser';

/** The server's list of folders includes the one with all chats, which doesn't count towards the limit. */
const OWN_FOLDERS_COUNT = 1;

export function selectCurrentLimit(global: GlobalState, name: LimitName): number {
  const { appConfig } = global;
  if (!appConfig) return DEFAULT_LIMITS[name][0];

  const column = selectIsCurrentUserPremium(global) ? 1 : 0;
  const limit = appConfig.limits[name]?.[column] ?? DEFAULT_LIMITS[name][column];
  return name === 'dialogFilters' ? limit + OWN_FOLDERS_COUNT : limit;
}

export function selectPremiumLimit(global: GlobalState, name: LimitName): number {
  return (global.appConfig?.limits ?? DEFAULT_LIMITS)[name][1];
}

/** Returns the limit that prevents the user from creating another link to the folder. */
export function selectFolderLinkLimit(global: GlobalState, folderId: number): LimitName | undefined {
  const { byId, invites } = global.chatFolders;
  const sharedCount = Object.values(byId).filter(({ isChatList }) => isChatList).length;
  if (!byId[folderId]?.isChatList && sharedCount >= selectCurrentLimit(global, 'chatlistJoined')) {
    return 'chatlistJoined';
  }
  const linksCount = invites[folderId]?.length ?? 0;
  return linksCount >= selectCurrentLimit(global, 'chatlistInvites') ? 'chatlistInvites' : undefined;
}
