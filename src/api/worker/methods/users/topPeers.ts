/*
 * Loads the users and inline bots that the account deals with most often. Both exported functions
 * share one request helper that restores the order of the ranking, and the list of people then
 * loses the account itself.
 */
import { dropFalsy, indexByKey } from '../../../../shared/collections';
import { Api } from '../../../kordex';
import { invokeRequest } from '../../client';
import { getOwnUserId } from '../../ownUser';
import { peerIdOfPeer } from '../../peerIds';
import { takeUsers } from '../answeredPeers';

/** Loads the people to whom the account writes most. */
export async function fetchTopUsers() {
  const top = await fetchTopPeers({ correspondents: true });
  return top && withoutSelf(top);
}

export function fetchTopInlineBots() {
  return fetchTopPeers({ botsInline: true });
}

type TopPeers = NonNullable<Awaited<ReturnType<typeof fetchTopPeers>>>;

function withoutSelf({ ids, users }: TopPeers): TopPeers {
  // As long as the own id is unknown, it's undefined and nothing is filtered out.
  const ownId = getOwnUserId();
  // Both lists are filtered alike, so that ids and users keep matching position by position.
  return { ids: ids.filter((id) => id !== ownId), users: users.filter(({ id }) => id !== ownId) };
}

async function fetchTopPeers(category: { correspondents?: boolean; botsInline?: boolean }) {
  const answer = await invokeRequest(new Api.contacts.GetTopPeers({ ...category, offset: 0, limit: 0, hash: 0n }));
  if (!(answer instanceof Api.contacts.TopPeers)) return undefined;

  const usersById = indexByKey(takeUsers(answer.users), 'id');
  // Only the list of peers is sorted by frequency, not the list of users.
  const peers = answer.categories.flatMap((listed) => listed.peers);
  // With peers 7, 5 and users 5, 7, the result is 7, 5. Peers without a user in the answer are
  // dropped, and the ids are taken from the remaining users, so both lists have the same length.
  const users = dropFalsy(peers.map(({ peer }) => usersById[peerIdOfPeer(peer)]));
  return { ids: users.map(({ id }) => id), users };
}
