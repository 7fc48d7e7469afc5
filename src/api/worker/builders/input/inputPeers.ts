import type { AppPeer } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { findAccessHash } from '../../localDb';
import { peerKindOf, protocolIdOf } from '../../peerIds';

/** The fields of a user or chat that requests need. */
export type PeerReference = Pick<AppPeer, 'id' | 'accessHash'>;

export function toPeer(peerId: string): Api.TypePeer {
  const kind = peerKindOf(peerId);
  const protocolId = protocolIdOf(peerId, kind);
  if (kind === 'user') return new Api.PeerUser({ userId: protocolId });
  return kind === 'channel' ? new Api.PeerChannel({ channelId: protocolId }) : new Api.PeerChat({ chatId: protocolId });
}

export function toInputPeer({ id, accessHash }: PeerReference): Api.TypeInputPeer {
  const kind = peerKindOf(id);
  const protocolId = protocolIdOf(id, kind);
  if (kind === 'chat') return new Api.InputPeerChat({ chatId: protocolId });
  return kind === 'user'
    ? new Api.InputPeerUser({ userId: protocolId, accessHash: toAccessHash(accessHash) })
    : new Api.InputPeerChannel({ channelId: protocolId, accessHash: toAccessHash(accessHash) });
}

/** Names an entry of the chat list in a request. */
export function toInputDialogPeer(chat: PeerReference) {
  return new Api.InputDialogPeer({ peer: toInputPeer(chat) });
}

/** Finds the access hash in the worker's own records, for calls in which the page only gives the id of the peer. */
export function toInputPeerFromStore(peerId: string): Api.TypeInputPeer | undefined {
  const accessHash = findAccessHash(peerId);
  return accessHash || peerKindOf(peerId) === 'chat' ? toInputPeer({ id: peerId, accessHash }) : undefined;
}

export function toInputUser({ id, accessHash }: PeerReference) {
  return new Api.InputUser({ userId: protocolIdOf(id, 'user'), accessHash: toAccessHash(accessHash) });
}

export function toInputChannel({ id, accessHash }: PeerReference) {
  return new Api.InputChannel({ channelId: protocolIdOf(id, 'channel'), accessHash: toAccessHash(accessHash) });
}

function toAccessHash(accessHash: string | undefined) {
  return BigInt(accessHash ?? 0);
}

/** Makes a message for the record store when the server's answer contained only the media. */
export function toStoredMediaMessage(messageId: number, chatId: string, { media }: { media?: Api.TypeMessageMedia }) {
  const peer = toPeer(chatId);
  return new Api.Message({ id: messageId, peerId: peer, fromId: peer, message: '', media });
}
