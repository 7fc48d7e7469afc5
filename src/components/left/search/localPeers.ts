import { getGlobal } from '../../../global';
import { getUserFullName, sortChatIds } from '../../../global/helpers';
import { dedupe, dropFalsy } from '../../../shared/collections';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppChat, AppUser } from '../../../shared/types';
import { makeLowerCaseMatcher } from '../../../shared/wordPrefixes';

/** The names are in lower case. One of them has to hold all words of a query. */
type LocalPeer = { id: string; names: string[] };

/**
 * The user's own chats and contacts, in the order in which they are found: the saved messages, then who wrote last. Made
 * once, and not with each letter: there may be thousands.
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
    return { id, names: dropFalsy(names).map((name) => name.toLowerCase()) };
  });
}

/** Whom only the server finds among the account's own comes last. */
export function findLocalPeerIds(peers: readonly LocalPeer[], query: string, accountIds: readonly string[]) {
  // Who types an at sign is about to write a name.
  if (!query || query === '@') return [];
  const matches = makeLowerCaseMatcher(query);
  const ids = peers.filter(({ names }) => names.some(matches)).map(({ id }) => id);
  const knownIds = new Set(ids);
  const otherIds = accountIds.filter((id) => !knownIds.has(id));
  return [...ids, ...sortChatIds(otherIds, getGlobal().chats.byId)];
}
