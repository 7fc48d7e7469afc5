/*
 * Turns lists of message ids into the pages that clients receive. A caller takes ids from `idsIn`
 * or `thread`, may filter them, and hands them to `answerPage`, which cuts out a page, loads its
 * rows and lets `contentsOf` add views and peers. Ids have a meaning only within one box, so they
 * must come from the box of the peer that is passed along.
 */
import { Api } from '../../schema';
import { topicIds } from '../../views/dialogViews';
import { messageView } from '../../views/messageViews';
import { withPeers } from '../../views/peerViews';
import { channelKey, isChannel, isUser } from '../../world/peers';
import type { MessageRow, PeerKey } from '../../world/types';
import { messageOf } from '../inputs';
import type { Call } from '../registry';

type Page = { offsetId: number; addOffset: number; limit: number; maxId: number; minId: number; offsetDate?: number };

export const MAX_PAGE = 100;

export function contentsOf({ world, userId }: Call, rows: MessageRow[]) {
  const messages = rows.map((row) => messageView(world, userId, row));
  return { messages, ...withPeers(world, userId, messages) };
}

/**
 * Returns a page of messages, newest first. It begins at the offset message, or `addOffset` messages before or after
 * it.
 */
export function answerPage(call: Call, peer: PeerKey, found: readonly number[], page: Page): Api.messages.TypeMessages {
  const { world } = call;
  const box = boxOf(call, peer);
  const { offsetId, addOffset, limit, maxId, minId, offsetDate = 0 } = page;
  // Both bounds are exclusive and zero means no bound: `maxId` 10 with `minId` 5 leaves 6 to 9.
  const ids = maxId || minId ? found.filter((id) => (!maxId || id < maxId) && id > minId) : found;
  const newer = (id: number) =>
    (offsetId > 0 && id >= offsetId) ||
    (!offsetId && offsetDate > 0 && (world.messageAt(box, id)?.date ?? 0) >= offsetDate);
  // Counts the messages to skip from the newest end. With ids 1 to 10, `offsetId` 6 and
  // `addOffset` -2, five ids are at or above the offset, so `start` is 3. A limit of 4 then gives
  // 7, 6, 5 and 4.
  const start = ids.filter(newer).length + addOffset;
  const end = start + Math.min(limit, MAX_PAGE);
  // `slice` would count negative positions from the far end, so both are raised to 0. A start of
  // -2 with a limit of 4 gives just the two newest.
  const rows = world.messagesAt(box, ids.toReversed().slice(Math.max(start, 0), Math.max(end, 0)));
  const contents = contentsOf(call, rows);

  if (isChannel(box)) {
    return new Api.messages.ChannelMessages({ pts: world.box(box).pts, count: ids.length, ...contents });
  }
  if (rows.length === ids.length) return new Api.messages.Messages(contents);
  return new Api.messages.MessagesSlice({ count: ids.length, ...contents });
}

/** Finds the replies to a message. Comments on a channel post are in the discussion group. */
export function thread(call: Call, peer: PeerKey, msgId: number): { box: PeerKey; ids: number[] } {
  const { world } = call;
  const group = world.group(peer);
  const asked = messageOf(call, peer, msgId);
  const box = group?.isBroadcast && group.linkedId ? channelKey(group.linkedId) : boxOf(call, peer);
  const topic = group?.isForum && world.topics.get(`${group.id}/${msgId}`);
  if (topic) return { box, ids: topicIds(world, topic).filter((id) => id !== msgId) };
  // The uid names a message across boxes. Replies without a copy in `box` drop out below.
  const replies = world.histories.threadOf(asked.discussionUid ?? asked.uid);
  return { box, ids: replies.flatMap((uid) => world.messages.get(uid)?.ids.get(box) ?? []) };
}

export function boxOf({ world, userId }: Call, peer: PeerKey): PeerKey {
  return world.boxOf(userId, peer);
}

export function idsIn(call: Call, peer: PeerKey): readonly number[] {
  const ids = call.world.histories.idsOf(boxOf(call, peer), peer);
  const group = call.world.group(peer);
  const member = group?.members.get(call.userId);
  // The creator sees the whole history even where it is hidden from newcomers. Other members get
  // messages from their membership date onwards.
  if (!group?.hidesPrehistory || isUser(peer) || !member || group.creatorId === call.userId) return ids;
  return ids.filter((id) => (call.world.messageAt(peer, id)?.date ?? 0) >= member.date);
}

export function idsOf(call: Call, peer: PeerKey, messages: MessageRow[]): number[] {
  return messages.flatMap((message) => message.ids.get(boxOf(call, peer)) ?? []);
}
