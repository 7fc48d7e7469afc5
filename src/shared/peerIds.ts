import { CHANNEL_ID_LENGTH } from './constants';

export type PeerKind = 'user' | 'chat' | 'channel';

const SHORTEST_CHANNEL_ID_LENGTH = 11;

export function isUserId(peerId: string) {
  return !peerId.startsWith('-');
}

export function toChannelId(bareId: string) {
  return `-100${bareId}`;
}

/** Ids of channels start with "-100", those of basic groups with "-". */
export function peerKindOf(peerId: string): PeerKind {
  if (isUserId(peerId)) return 'user';
  if (peerId.length >= CHANNEL_ID_LENGTH) return peerId.startsWith('-100') ? 'channel' : 'chat';
  if (peerId.length < SHORTEST_CHANNEL_ID_LENGTH) return 'chat';
  // Some basic groups have ids of ten digits, too. So far, all of these start with a 4.
  return peerId.length === SHORTEST_CHANNEL_ID_LENGTH && peerId.startsWith('-4') ? 'chat' : 'channel';
}
