import { getGlobal } from '../../../global';
import { getUserFullName, sortChatIds } from '../../../global/helpers';
import { dedupe, dropFalsy } from '../../../shared/collections';
import { foldText } from '../../../shared/foldText';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppChat, AppUser } from '../../../shared/types';
import { makeFoldedMatcher } from '../../../shared/wordPrefixes';

/** The names are folded. A query only matches if a single name contains all of its words. */
type LocalPeer = { id: string; names: string[] };

/**
 * Lists the user's own chats and contacts in the order of the results: first the saved messages,
 * then the latest chats. There may be thousands, so the list isn't made again for each letter.
 */
export function listLocalPeers(translate: TranslateFunction): LocalPeer[] {
  const { currentUserId, contactList, users, chats } = getGlobal();
  const ownIds = dropFalsy([currentUserId]);
  const ids = dedupe([...ownIds, ...(contactList?.userIds ?? []), ...(chats.listIds.active ?? [])]);

  return sortChatIds(ids, chats.byId, false, ownIds).map((id) => {
    const user = users.byId[id] as AppUser | undefined;
    const chat = chats.byId[id] as AppChat | undefined;
    const names = [
      id === currentUserId && translate('SavedMessages'),
      user ? getUserFullName(user) : chat?.title,
      ...((user ?? chat)?.usernames?.map(({ username }) => username) ?? []),
    ];
    return { id, names: dropFalsy(names).map(foldText) };
  });
}

/** Finds the peers whose names match the query. `accountIds` are further results from the server, which come last. */
export function findLocalPeerIds(peers: readonly LocalPeer[], query: string, accountIds: readonly string[]) {
  // After an "@", the user is about to type a username.
  if (!query || query === '@') return [];
  const matches = makeFoldedMatcher(query);
  const ids = peers.filter(({ names }) => names.some(matches)).map(({ id }) => id);
  const knownIds = new Set(ids);
  const otherIds = accountIds.filter((id) => !knownIds.has(id));
  return [...ids, ...sortChatIds(otherIds, getGlobal().chats.byId)];
}
