import { Api } from '../../schema';
import { topicIds, unreadMentions, unreadReactions } from '../../views/dialogViews';
import { messageView, repliesView } from '../../views/messageViews';
import { withPeers } from '../../views/peerViews';
import { channelKey, isChannel, isUser, userKey } from '../../world/peers';
import type { MessageRow, PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { channelOf, messageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';
import { matchesFilter } from './messageFilters';

type Page = { offsetId: number; addOffset: number; limit: number; maxId: number; minId: number; offsetDate?: number };

const MAX_PAGE = 100;

/** Everything that finds messages: pages of a chat, threads, search. */
export function addHistoryMethods(on: On): void {
  on(Api.messages.GetHistory, (request, call) => {
    const peer = peerOf(call, request.peer);
    return answerPage(call, peer, idsIn(call, peer), request);
  });

  on(Api.messages.GetReplies, (request, call) => {
    const peer = peerOf(call, request.peer);
    const { box, ids } = thread(call, peer, request.msgId);
    return answerPage(call, box, ids, request);
  });

  on(Api.messages.GetMessages, ({ id }, call) => {
    const box = userKey(call.userId);
    return new Api.messages.Messages(contentsAt(call, box, id));
  });

  on(Api.channels.GetMessages, ({ channel, id }, call) => {
    const { key } = channelOf(call, channel);
    return new Api.messages.ChannelMessages({
      pts: call.world.box(key).pts,
      count: id.length,
      ...contentsAt(call, key, id),
    });
  });

  on(Api.messages.GetDiscussionMessage, ({ peer: input, msgId }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const asked = messageOf(call, peer, msgId);
    const root = asked.discussionUid === undefined ? asked : world.messages.get(asked.discussionUid);
    if (!root) throw badRequest('MSG_ID_INVALID');

    const { box, ids } = thread(call, peer, msgId);
    const rootId = root.ids.get(box)!;
    const readId = world.dialog(userId, box)?.topicReads.get(rootId) ?? 0;
    const messages = [messageView(world, userId, root)];
    return new Api.messages.DiscussionMessage({
      messages,
      maxId: ids.at(-1),
      readInboxMaxId: readId || undefined,
      unreadCount: ids.filter((id) => id > readId).length,
      ...withPeers(world, userId, messages, [box, peer]),
    });
  });

  on(Api.messages.Search, (request, call) => {
    const { peer: input, q, filter, topMsgId, minDate, maxDate } = request;
    const peer = peerOf(call, input);
    const hasThread = topMsgId !== undefined && topMsgId > 0;
    const { box, ids } = hasThread ? thread(call, peer, topMsgId) : { box: boxOf(call, peer), ids: idsIn(call, peer) };
    const found = ids.filter((id) => {
      const message = call.world.messageAt(box, id);
      if (!message || !matchesText(message, q) || !matchesFilter(message, filter)) return false;
      return (!minDate || message.date >= minDate) && (!maxDate || message.date <= maxDate);
    });
    return answerPage(call, hasThread ? box : peer, found, request);
  });

  on(Api.messages.SearchGlobal, ({ q, filter, offsetRate, limit, minDate, maxDate, folderId }, call) => {
    const { world, userId } = call;
    const found = world
      .dialogsOf(userId)
      .filter((dialog) => folderId === undefined || dialog.folderId === folderId)
      .flatMap(({ peer }) => {
        const box = world.boxOf(userId, peer);
        return world.messagesAt(box, world.histories.idsOf(box, peer));
      })
      .filter((message) => matchesText(message, q) && matchesFilter(message, filter))
      .filter(({ date }) => (!minDate || date >= minDate) && (!maxDate || date <= maxDate))
      .sort((a, b) => b.date - a.date || b.uid - a.uid);
    // The rate is a position in this order: dates repeat.
    const page = found.slice(offsetRate, offsetRate + Math.min(limit, MAX_PAGE));
    const next = offsetRate + page.length;
    return new Api.messages.MessagesSlice({
      count: found.length,
      nextRate: next < found.length ? next : undefined,
      ...contentsOf(call, page),
    });
  });

  on(Api.messages.GetUnreadMentions, (request, call) => {
    const peer = peerOf(call, request.peer);
    return answerPage(call, peer, idsOf(call, peer, unreadMentions(call.world, call.userId, peer)), request);
  });

  on(Api.messages.GetUnreadReactions, (request, call) => {
    const peer = peerOf(call, request.peer);
    return answerPage(call, peer, idsOf(call, peer, unreadReactions(call.world, call.userId, peer)), request);
  });

  on(Api.messages.GetMessagesViews, ({ peer: input, id, increment }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const views = id.map((messageId) => {
      const message = world.messageAt(boxOf(call, peer), messageId);
      if (!message) return new Api.MessageViews();
      if (increment && message.views !== undefined) {
        message.views++;
        world.messages.changed(message.uid);
      }
      return new Api.MessageViews({
        views: message.views,
        forwards: message.forwards,
        replies: repliesView(world, userId, message),
      });
    });
    return new Api.messages.MessageViews({ views, ...withPeers(world, userId, views) });
  });
}

/** In the asked order; what is gone is told by its id alone. */
function contentsAt({ world, userId }: Call, box: PeerKey, inputs: Api.TypeInputMessage[]) {
  const messages = inputs.map(({ id }) => {
    const message = world.messageAt(box, id);
    return message ? messageView(world, userId, message) : new Api.MessageEmpty({ id });
  });
  return { messages, ...withPeers(world, userId, messages) };
}

export function contentsOf({ world, userId }: Call, rows: MessageRow[]) {
  const messages = rows.map((row) => messageView(world, userId, row));
  return { messages, ...withPeers(world, userId, messages) };
}

/** Newest first; the page begins at the offset message, moved by `addOffset` in either direction. */
function answerPage(call: Call, peer: PeerKey, found: readonly number[], page: Page): Api.messages.TypeMessages {
  const { world } = call;
  const box = boxOf(call, peer);
  const { offsetId, addOffset, limit, maxId, minId, offsetDate = 0 } = page;
  const ids = maxId || minId ? found.filter((id) => (!maxId || id < maxId) && id > minId) : found;
  const newer = (id: number) =>
    (offsetId > 0 && id >= offsetId) ||
    (!offsetId && offsetDate > 0 && (world.messageAt(box, id)?.date ?? 0) >= offsetDate);
  const start = ids.filter(newer).length + addOffset;
  const end = start + Math.min(limit, MAX_PAGE);
  const rows = world.messagesAt(box, ids.toReversed().slice(Math.max(start, 0), Math.max(end, 0)));
  const contents = contentsOf(call, rows);

  if (isChannel(box)) {
    return new Api.messages.ChannelMessages({ pts: world.box(box).pts, count: ids.length, ...contents });
  }
  if (rows.length === ids.length) return new Api.messages.Messages(contents);
  return new Api.messages.MessagesSlice({ count: ids.length, ...contents });
}

/** The answers below a message; those to a channel post stand in the discussion group. */
export function thread(call: Call, peer: PeerKey, msgId: number): { box: PeerKey; ids: number[] } {
  const { world } = call;
  const group = world.group(peer);
  const asked = messageOf(call, peer, msgId);
  const box = group?.isBroadcast && group.linkedId ? channelKey(group.linkedId) : boxOf(call, peer);
  const topic = group?.isForum && world.topics.get(`${group.id}/${msgId}`);
  if (topic) return { box, ids: topicIds(world, topic).filter((id) => id !== msgId) };
  const replies = world.histories.threadOf(asked.discussionUid ?? asked.uid);
  return { box, ids: replies.flatMap((uid) => world.messages.get(uid)?.ids.get(box) ?? []) };
}

function boxOf({ world, userId }: Call, peer: PeerKey): PeerKey {
  return world.boxOf(userId, peer);
}

function idsIn(call: Call, peer: PeerKey): readonly number[] {
  const ids = call.world.histories.idsOf(boxOf(call, peer), peer);
  const group = call.world.group(peer);
  const member = group?.members.get(call.userId);
  if (!group?.hidesPrehistory || isUser(peer) || !member || group.creatorId === call.userId) return ids;
  return ids.filter((id) => (call.world.messageAt(peer, id)?.date ?? 0) >= member.date);
}

function idsOf(call: Call, peer: PeerKey, messages: MessageRow[]): number[] {
  return messages.flatMap((message) => message.ids.get(boxOf(call, peer)) ?? []);
}

function matchesText({ text }: MessageRow, query: string): boolean {
  return !query || text.toLowerCase().includes(query.toLowerCase());
}
