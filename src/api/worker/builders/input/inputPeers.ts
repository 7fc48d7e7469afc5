import type { AppPeer } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { localDb } from '../../localDb';
import { peerKindOf, protocolIdOf } from '../../peerIds';

/** What requests need of the page's record of a user or chat. */
export type PeerReference = Pick<AppPeer, 'id' | 'accessHash'>;

export function toPeer(peerId: string): Api.TypePeer {
  const kind = peerKindOf(peerId);
  const protocolId = protocolIdOf(peerId, kind);
  if (kind === 'user') return new Api.PeerUser({ userId: protocolId });
  return kind === 'channel' ? new Api.PeerChannel({ channelId: protocolId }) : new Api.PeerChat({ chatId: protocolId });
}

export function toInputPeer(peerId: string, accessHash: string | undefined): Api.TypeInputPeer {
  const kind = peerKindOf(peerId);
  const protocolId = protocolIdOf(peerId, kind);
  if (kind === 'chat') return new Api.InputPeerChat({ chatId: protocolId });
  return kind === 'user'
    ? new Api.InputPeerUser({ userId: protocolId, accessHash: toAccessHash(accessHash) })
    : new Api.InputPeerChannel({ channelId: protocolId, accessHash: toAccessHash(accessHash) });
}

/** For peers that the page names by id alone. */
export function toInputPeerFromStore(peerId: string): Api.TypeInputPeer | undefined {
  const kind = peerKindOf(peerId);
  if (kind === 'chat') return toInputPeer(peerId, undefined);

  const entity = kind === 'user' ? localDb.users[peerId] : localDb.chats[peerId];
  return entity && 'accessHash' in entity && entity.accessHash !== undefined
    ? toInputPeer(peerId, entity.accessHash.toString())
    : undefined;
}

export function toInputUser(userId: string, accessHash: string | undefined) {
  return new Api.InputUser({ userId: protocolIdOf(userId, 'user'), accessHash: toAccessHash(accessHash) });
}

export function toInputChannel(chatId: string, accessHash: string | undefined) {
  return new Api.InputChannel({ channelId: protocolIdOf(chatId, 'channel'), accessHash: toAccessHash(accessHash) });
}

function toAccessHash(accessHash: string | undefined) {
  return BigInt(accessHash ?? 0);
}

/** Keeps the media of a message whose answer brought nothing else. */
export function toStoredMediaMessage(messageId: number, chatId: string, { media }: { media?: Api.TypeMessageMedia }) {
  const peer = toPeer(chatId);
  return new Api.Message({ id: messageId, peerId: peer, fromId: peer, message: '', media });
}
