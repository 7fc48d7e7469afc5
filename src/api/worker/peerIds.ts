/*
 * Converts between the bigint ids of the protocol, which don't tell the kind of peer, and the
 * app's string ids, which do. Users have plain numbers, chats a minus sign, and channels the
 * prefix -100. Protocol objects are reduced to their id and kind first, and protocolIdOf leads
 * back.
 */
import { CHANNEL_ID_LENGTH } from '../../shared/constants';
import { type PeerKind, peerKindOf } from '../../shared/peerIds';
import { Api } from '../kordex';

export { type PeerKind, peerKindOf };

const CHANNEL_PREFIX = '-100';

type PeerLike = { userId: bigint } | { chatId: bigint } | { channelId: bigint };

/**
 * The id 42n becomes '42' for a user, '-42' for a chat and '-10042' for a channel.
 */
export function peerIdOf(protocolId: bigint, kind: PeerKind): string {
  if (kind === 'user') return protocolId.toString();
  return kind === 'chat' ? `-${protocolId}` : `${CHANNEL_PREFIX}${protocolId}`;
}

export function peerIdOfPeer(peer: PeerLike): string {
  if ('userId' in peer) return peerIdOf(peer.userId, 'user');
  if ('chatId' in peer) return peerIdOf(peer.chatId, 'chat');
  return peerIdOf(peer.channelId, 'channel');
}

/** Returns `undefined` for peers that stand for nobody or for the account itself, since these contain no id. */
export function peerIdOfInputPeer(peer: Api.TypeInputPeer): string | undefined {
  return 'userId' in peer || 'chatId' in peer || 'channelId' in peer ? peerIdOfPeer(peer) : undefined;
}

/**
 * Empty messages yield undefined, so callers have to handle a missing peer.
 */
export function messagePeerIdOf(message: Api.TypeMessage): string | undefined {
  return message instanceof Api.MessageEmpty ? undefined : peerIdOfPeer(message.peerId);
}

/**
 * A kind that is passed in must fit the id, because for 'user' no sign is removed. Text that isn't
 * a number makes BigInt throw.
 */
export function protocolIdOf(peerId: string, kind = peerKindOf(peerId)): bigint {
  if (kind === 'user') return BigInt(peerId);
  const hasChannelPrefix =
    kind === 'channel' && peerId.length >= CHANNEL_ID_LENGTH && peerId.startsWith(CHANNEL_PREFIX);
  // Both '-1001234567890' and '-1234567890' give 1234567890n for a channel. The length check above
  // protects short ids without a prefix whose own digits begin with 100.
  return BigInt(peerId.slice(hasChannelPrefix ? CHANNEL_PREFIX.length : 1));
}
