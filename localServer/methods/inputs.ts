/*
 * Turns the ids that clients send into rows and keys of the world, and checks on the way that the
 * caller may use them. Requests name users and channels by id and access hash, and `checkedUser`
 * and `checkedChannel` compare both before anything is returned. The exported functions go through
 * these checks or `groupById` and throw on failure, so handlers needn't test for a missing row.
 * `toInputPeer` goes the opposite way, from a key to an input that `peerOf` can read again.
 */
import { Api } from '../schema';
import { currentBan } from '../views/rights';
import { channelKey, chatKey, idOf, isChannel, isUser, SERVICE_USER_ID, userKey } from '../world/peers';
import type { GroupRow, MessageRow, PeerKey, UserRow } from '../world/types';
import { badRequest, forbidden } from './failure';
import type { Call } from './registry';

/** Finds the chat that a request names. If the caller may not know of it, the request fails as if it didn't exist. */
export function peerOf(call: Call, input: Api.TypeInputPeer | undefined): PeerKey {
  if (input instanceof Api.InputPeerSelf) return userKey(call.userId);
  if (input instanceof Api.InputPeerUser) return userKey(checkedUser(call, input.userId, input.accessHash).id);
  if (input instanceof Api.InputPeerChat) return groupById(call, chatKey(input.chatId)).key;
  if (input instanceof Api.InputPeerChannel) return checkedChannel(call, input).key;
  // A missing input ends here too, as do kinds of input that aren't handled above.
  throw badRequest('PEER_ID_INVALID');
}

/** Cuts a page out of a list. Clients ask for the next one with `nextOffset`, the end of this page as text. */
export function pageOf<Row>(rows: readonly Row[], offset: string | undefined, limit: number) {
  // With 45 rows and a limit of 20, the first page starts at 0 and gives "20" as the next offset.
  // Offset "40" yields 5 rows, and as 45 isn't below 45, there is no next offset.
  const start = Number(offset ?? 0);
  const page = rows.slice(start, start + limit);
  const next = start + page.length;
  return { page, nextOffset: next < rows.length ? String(next) : undefined };
}

export function userOf(call: Call, input: Api.TypeInputUser): UserRow {
  if (input instanceof Api.InputUserSelf) return call.user;
  if (input instanceof Api.InputUser) return checkedUser(call, input.userId, input.accessHash);
  throw badRequest('USER_ID_INVALID');
}

export function channelOf(call: Call, input: Api.TypeInputChannel): GroupRow {
  if (input instanceof Api.InputChannel) return checkedChannel(call, input);
  throw badRequest('CHANNEL_INVALID');
}

export function chatOf(call: Call, chatId: bigint): GroupRow {
  return groupById(call, chatKey(chatId));
}

/** Finds a group or channel by any kind of peer. */
export function groupOf(call: Call, input: Api.TypeInputPeer): GroupRow {
  return groupById(call, peerOf(call, input));
}

export function messageOf(call: Call, peer: PeerKey, id: number): MessageRow {
  // The id is looked up only in the box that belongs to this caller and peer.
  const message = call.world.messageAt(call.world.boxOf(call.userId, peer), id);
  if (!message) throw badRequest('MESSAGE_ID_INVALID');
  return message;
}

export function toInputPeer(call: Call, key: PeerKey): Api.TypeInputPeer {
  const id = idOf(key);
  if (isUser(key)) {
    if (id === call.userId) return new Api.InputPeerSelf();
    // This does no access check, and the hash is undefined if the user is unknown.
    return new Api.InputPeerUser({ userId: id, accessHash: call.world.user(id)?.accessHash });
  }
  if (!isChannel(key)) return new Api.InputPeerChat({ chatId: id });
  return new Api.InputPeerChannel({ channelId: id, accessHash: call.world.group(key)?.accessHash });
}

function checkedUser(call: Call, id: bigint, accessHash: bigint): UserRow {
  const user = call.world.user(id);
  // The account that brings sign-in codes is known to everybody from the start.
  const isKnown = user?.accessHash === accessHash || id === call.userId || id === SERVICE_USER_ID;
  // The row must exist even when the id is the caller's own or the service account's, for which
  // the hash isn't compared.
  if (!user || !isKnown) throw badRequest('USER_ID_INVALID');
  return user;
}

function checkedChannel(call: Call, { channelId, accessHash }: Api.InputChannel | Api.InputPeerChannel): GroupRow {
  const group = call.world.group(channelKey(channelId));
  if (!group || group.accessHash !== accessHash) throw badRequest('CHANNEL_INVALID');
  // A channel without an active username is hidden from people outside it. Members of its linked
  // group may still open it, for instance to reach a channel from its discussion group.
  const isHidden = !group.members.has(call.userId) && !group.usernames.some(({ isActive }) => isActive);
  const isLinked =
    group.linkedId !== undefined && Boolean(call.world.group(channelKey(group.linkedId))?.members.has(call.userId));
  // A ban on viewing comes first: it shuts out the user even if the channel is public or linked.
  if (currentBan(group, call.userId, call.world.now())?.rights.viewMessages || (isHidden && !isLinked)) {
    throw forbidden('CHANNEL_PRIVATE');
  }
  return group;
}

function groupById(call: Call, key: PeerKey): GroupRow {
  const group = call.world.group(key);
  if (!group) throw badRequest('CHAT_ID_INVALID');
  return group;
}
