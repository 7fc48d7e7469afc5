/*
 * Answers lookups against the shared world: chats by typed text, username or phone number, the
 * caller's groups that can still be linked, channels to recommend, peer settings and the support
 * user. The handlers filter the world's maps of users and groups, and those that answer with bare
 * peers spread the result of withPeers beside them. Search draws its candidates from the generator
 * searchable, which already leaves out groups that the caller must not learn about.
 */
import { Api } from '../../schema';
import { userView, withPeers } from '../../views/peerViews';
import { SERVICE_USER_ID, toPeer, userKey } from '../../world/peers';
import { isAllowed } from '../../world/privacy';
import type { PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { channelOf, peerOf } from '../inputs';
import { limitOf } from '../limits';
import type { Call, On } from '../registry';
import { peerSettings } from '../users/people';
import { listGroups } from './groupViews';

/** Finding chats by name, username or phone number, similar channels, and groups for a discussion. */
export function addChatLookupMethods(on: On): void {
  // A group qualifies only if the caller created it and it is still free: a forum, a migrated
  // group or one that already has a link drops out.
  on(Api.channels.GetGroupsForDiscussion, (_request, call) => {
    const groups = [...call.world.groups.values()].filter(
      (group) =>
        group.creatorId === call.userId && !group.isBroadcast && !group.isForum && !group.linkedId && !group.migratedTo,
    );
    return listGroups(call, groups);
  });

  // Similarity is not measured. The first channels in map order are taken that have a username and
  // that the caller has not joined, and limitOf sets for this caller how many of them are sent.
  on(Api.channels.GetChannelRecommendations, ({ channel }, call) => {
    const { key } = channelOf(call, channel);
    const similar = [...call.world.groups.values()].filter(
      (group) => group.isBroadcast && group.key !== key && group.usernames.length && !group.members.has(call.userId),
    );
    return listGroups(call, similar.slice(0, limitOf(call.user, 'recommendedChannels')));
  });

  on(Api.contacts.Search, ({ q, limit }, call) => {
    const { world, userId } = call;
    const query = q.replace(/^@/, '').toLowerCase();
    const known = new Set<PeerKey>(world.dialogsOf(userId).map(({ peer }) => peer));
    // A contact counts as known even if the caller has no dialog with that person.
    for (const id of world.account(userId).contacts.keys()) known.add(userKey(id));
    const own: PeerKey[] = [];
    const others: PeerKey[] = [];
    for (const { key, name, usernames } of searchable(call)) {
      // A query may begin any word of the name. The test on the whole name is there for queries
      // with a space: "ann l" begins no single word of "Ann Lee", but it does begin the full name.
      const isNamed =
        name
          .toLowerCase()
          .split(/\s+/)
          .some((word) => word.startsWith(query)) || name.toLowerCase().startsWith(query);
      const isPublic = usernames.some((username) => username.name.toLowerCase().startsWith(query));
      // A known chat may match by name or by username. An unknown one that matches by name alone
      // also needs a username, or it is left out. No key can land in both lists.
      if (known.has(key) && (isNamed || isPublic)) own.push(key);
      else if (isPublic || (isNamed && usernames.length)) others.push(key);
    }
    // The limit applies to each list by itself, so a limit of 10 can bring up to 20 chats.
    const myResults = own.slice(0, limit).map(toPeer);
    const results = others.slice(0, limit).map(toPeer);
    return new Api.contacts.Found({ myResults, results, ...withPeers(world, userId, [myResults, results]) });
  });

  on(Api.contacts.ResolveUsername, ({ username }, call) => {
    const key = call.world.findByUsername(username);
    if (!key) throw badRequest('USERNAME_NOT_OCCUPIED');
    return new Api.contacts.ResolvedPeer({ peer: toPeer(key), ...withPeers(call.world, call.userId, [], [key]) });
  });

  on(Api.contacts.ResolvePhone, ({ phone }, call) => {
    const user = call.world.findByPhone(phone);
    // An unknown number and a user whose privacy settings refuse the caller give the same error,
    // so the answer does not reveal that the number belongs to somebody.
    if (!user || !isAllowed(call.world, user.id, 'AddedByPhone', call.userId)) throw badRequest('PHONE_NOT_OCCUPIED');
    const key = userKey(user.id);
    return new Api.contacts.ResolvedPeer({ peer: toPeer(key), ...withPeers(call.world, call.userId, [], [key]) });
  });

  on(Api.messages.GetPeerSettings, ({ peer: input }, call) => {
    const peer = peerOf(call, input);
    return new Api.messages.PeerSettings({
      settings: peerSettings(call, peer),
      ...withPeers(call.world, call.userId, [], [peer]),
    });
  });

  on(Api.help.GetSupport, (_request, call) => {
    // The first user marked as support wins, and the service user stands in if nobody is marked.
    const user = [...call.world.users.values()].find(({ isSupport }) => isSupport) ?? call.world.user(SERVICE_USER_ID);
    if (!user) throw badRequest('USER_ID_INVALID');
    return new Api.help.Support({ user: userView(call.world, call.userId, user) });
  });
}

/**
 * Yields users first, then groups, each with the name that the caller sees: for a contact, the
 * name saved in the caller's account replaces the user's own. A group without usernames is yielded
 * to its members only, which keeps private groups out of the search results of strangers.
 */
function* searchable({ world, userId }: Call) {
  for (const { id, firstName, lastName, usernames } of world.users.values()) {
    const contact = world.account(userId).contacts.get(id);
    const name = contact ? `${contact.firstName} ${contact.lastName}` : `${firstName} ${lastName}`;
    yield { key: userKey(id), name, usernames };
  }
  for (const { key, title, usernames, members } of world.groups.values()) {
    if (members.has(userId) || usernames.length) yield { key, name: title, usernames };
  }
}
