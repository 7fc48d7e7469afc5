/*
 * Finds the box of an update, a request or its answer, puts changes and containers in order, and
 * keeps the last known place of each box. A box id is either `COMMON_BOX_ID` or the peer id of a
 * channel, and the same id leads `readPts` and `storePts` to the right field of `localDb`. Updates
 * have to pass `hasPts` before they can be compared by place.
 */
import { Api, type TlRequest } from '../../kordex';
import { localDb } from '../localDb';
import { peerIdOf } from '../peerIds';
import type { AnsweredChange, OwnChange, PtsUpdate, ServerUpdate, UpdateContainer } from './types';

/**
 * The server numbers its updates in sequences, called boxes here. Each channel has one. Private chats, basic groups and
 * the account share this one.
 */
export const COMMON_BOX_ID = '0';

export function hasPts(update: ServerUpdate): update is PtsUpdate {
  return 'pts' in update;
}

/**
 * Some updates name their channel directly, others only in the peer of their message. Channel
 * 1234567890 gives the box `-1001234567890`; whatever names no channel belongs to the common box.
 */
export function getUpdateBoxId(update: PtsUpdate | Api.UpdateChannelTooLong): string {
  if ('channelId' in update) return peerIdOf(update.channelId, 'channel');
  if (update instanceof Api.UpdateNewChannelMessage || update instanceof Api.UpdateEditChannelMessage) {
    const { peerId } = update.message;
    if (peerId instanceof Api.PeerChannel) return peerIdOf(peerId.channelId, 'channel');
  }
  return COMMON_BOX_ID;
}

export function isOwnChange(change: AnsweredChange | PtsUpdate): change is OwnChange {
  return change instanceof Api.messages.AffectedMessages || change instanceof Api.messages.AffectedHistory;
}

/**
 * Looks at the class of the input peer, so requests about users and basic groups end up in the
 * common box.
 */
export function getRequestBoxId(request: TlRequest): string {
  if ('channel' in request && request.channel instanceof Api.InputChannel) {
    return peerIdOf(request.channel.channelId, 'channel');
  }
  if ('peer' in request && request.peer instanceof Api.InputPeerChannel) {
    return peerIdOf(request.peer.channelId, 'channel');
  }
  return COMMON_BOX_ID;
}

/**
 * A change without a count takes up no place of its own, hence 0.
 */
export function ptsCountOf(change: PtsUpdate | OwnChange) {
  return 'ptsCount' in change ? change.ptsCount : 0;
}

/**
 * At equal `pts` the larger count goes first. A change with `pts` 10 and count 2 fills the places
 * 9 and 10; one with `pts` 10 and count 0 fits only once 10 is reached, so it has to follow.
 */
export function comparePlaces(a: PtsUpdate | OwnChange, b: PtsUpdate | OwnChange) {
  return a.pts - b.pts || ptsCountOf(b) - ptsCountOf(a);
}

/**
 * A combined container covers a range from `seqStart` to `seq`, while a plain one has a single
 * number.
 */
export function firstSeqOf(container: UpdateContainer) {
  return 'seqStart' in container ? container.seqStart : container.seq;
}

export function compareContainers(a: UpdateContainer, b: UpdateContainer) {
  return firstSeqOf(a) - firstSeqOf(b);
}

/** Returns 0 for a channel whose last update isn't known. */
export function readPts(boxId: string) {
  return (boxId === COMMON_BOX_ID ? localDb.commonBoxState.pts : localDb.channelPtsById[boxId]) ?? 0;
}

export function storePts(boxId: string, pts: number) {
  if (boxId === COMMON_BOX_ID) localDb.commonBoxState.pts = pts;
  else localDb.channelPtsById[boxId] = pts;
}

/**
 * Takes over just these four fields and changes the existing object instead of replacing it.
 */
export function storeCommonBoxState({ seq, date, pts, qts }: Api.updates.State) {
  Object.assign(localDb.commonBoxState, { seq, date, pts, qts });
}

/** The keys stay, since copies in other tabs only hear of values that are set, not of deleted keys. */
export function forgetStoredPlaces() {
  // `readPts` returns 0 for all of these values, the same as for a box that was never stored.
  Object.assign(localDb.commonBoxState, { seq: undefined, date: undefined, pts: undefined, qts: undefined });
  for (const id of Object.keys(localDb.channelPtsById)) localDb.channelPtsById[id] = 0;
}
