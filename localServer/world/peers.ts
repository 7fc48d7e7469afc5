import { Api } from '../schema';
import type { PeerKey } from './types';

/** The account that sends sign-in codes and tells of new sign-ins. */
export const SERVICE_USER_ID = 777000n;

export function userKey(id: bigint): PeerKey {
  return `user:${id}`;
}

export function chatKey(id: bigint): PeerKey {
  return `chat:${id}`;
}

export function channelKey(id: bigint): PeerKey {
  return `channel:${id}`;
}

export function idOf(key: PeerKey): bigint {
  return BigInt(key.slice(key.indexOf(':') + 1));
}

export function isUser(key: PeerKey): boolean {
  return key.startsWith('user:');
}

export function isChannel(key: PeerKey): boolean {
  return key.startsWith('channel:');
}

export function toPeer(key: PeerKey): Api.TypePeer {
  const id = idOf(key);
  if (isUser(key)) return new Api.PeerUser({ userId: id });
  return isChannel(key) ? new Api.PeerChannel({ channelId: id }) : new Api.PeerChat({ chatId: id });
}

export function peerKeyOf(peer: Api.TypePeer): PeerKey {
  if (peer instanceof Api.PeerUser) return userKey(peer.userId);
  return peer instanceof Api.PeerChannel ? channelKey(peer.channelId) : chatKey(peer.chatId);
}

/** Fields of protocol objects that contain the bare id of a user. */
const USER_FIELDS = new Set([
  'userId',
  'fromId',
  'botId',
  'viaBotId',
  'adminId',
  'participantId',
  'inviterId',
  'kickedBy',
  'promotedBy',
  'toId',
  'users',
  'recentRequesters',
  'recentViewers',
]);

const CHANNEL_FIELDS = new Set(['channelId', 'linkedChatId', 'channels']);

/**
 * Finds all users and chats that an answer mentions. Every answer has to bring their records, since clients leave out
 * what they can't resolve.
 */
export function collectPeers(value: unknown, found = new Set<PeerKey>()): Set<PeerKey> {
  if (!value || typeof value !== 'object' || value instanceof Uint8Array) return found;
  if (Array.isArray(value)) {
    for (const item of value) collectPeers(item, found);
    return found;
  }
  for (const name in value) {
    const field = (value as Record<string, unknown>)[name];
    if (typeof field !== 'object' && typeof field !== 'bigint') continue;
    const ids = typeof field === 'bigint' ? [field] : field;
    if (Array.isArray(ids) && typeof ids[0] === 'bigint') {
      if (USER_FIELDS.has(name)) for (const id of ids) found.add(userKey(id));
      else if (CHANNEL_FIELDS.has(name)) for (const id of ids) found.add(channelKey(id));
      else if (name === 'chatId') for (const id of ids) found.add(chatKey(id));
    } else {
      collectPeers(field, found);
    }
  }
  return found;
}
