/*
 * Creates messages, records how far people have read and counts what is unread. A draft passes
 * through createMessage, gets its ids, is added to the world and opens the dialogs; post then
 * spreads the news and may post a copy in a linked group. A message has one uid in the whole world
 * but a separate id in each box, so reading starts from ids in the reader's box and crosses over
 * by uid to the author's. Stored rows and dialogs are changed in place and then reported through
 * changed or dialogChanged.
 */
import { Api } from '../schema';
import { completeEntities, textOf } from './entities';
import { channelKey, idOf, isChannel, isUser, toPeer, userKey } from './peers';
import type { News } from './sequence';
import type { BoxKey, MessageRow, PeerKey } from './types';
import type { World } from './world';

/**
 * The uid and the ids are left out because they are assigned here. The chat and the sender have no
 * default, so a draft must name them.
 */
export type Draft = Partial<Omit<MessageRow, 'uid' | 'ids' | 'to' | 'senderId'>> & { to: PeerKey; senderId: bigint };

export const GENERAL_TOPIC_ID = 1;
const REMEMBERED_READINGS = 100;

/** Adds a message to the boxes of everybody who can see it, and tells them. */
export function post(world: World, news: News, draft: Draft): MessageRow {
  const message = place(world, draft);
  news.message(message);
  copyToDiscussion(world, news, message);
  return message;
}

/** Adds a message without telling anybody, for messages from before the first start. */
export function place(world: World, draft: Draft): MessageRow {
  const message = createMessage(world, draft);
  // Each box numbers its messages itself, so the two sides of a private chat can know one message
  // by different ids. The ids must be set before the message is added, since Histories.add indexes
  // a message by going through them.
  for (const box of boxesFor(world, message)) message.ids.set(box, world.nextMessageId(box));
  world.addMessage(message);
  openDialogs(world, message);
  return message;
}

/**
 * Builds the row without storing it, and leaves ids empty for place to fill. Mentions and unread
 * content are worked out afterwards, because they need the completed entities.
 */
export function createMessage(world: World, draft: Draft): MessageRow {
  const text = draft.text ?? '';
  const group = world.group(draft.to);
  // Fields above the spread are defaults that the draft can replace, while those below it win over
  // the draft. sendScheduled passes a whole former row as the draft, so uid, ids and both sets
  // have to be made anew here. A post in a broadcast channel starts with 1 view unless the draft
  // brings a number.
  const message: MessageRow = {
    from: userKey(draft.senderId),
    date: world.now(),
    reactions: [],
    ...draft,
    uid: world.nextNumber('message'),
    text,
    entities: draft.action ? undefined : completeEntities(text, draft.entities),
    views: group?.isBroadcast && !draft.action ? (draft.views ?? 1) : draft.views,
    mentioned: new Set(),
    unreadContent: new Set(),
    ids: new Map(),
  };
  if (!isUser(message.to)) message.mentioned = findMentioned(world, message);
  for (const userId of message.mentioned) message.unreadContent.add(userId);
  // Everybody but the sender still has to play a voice message or round video. The sender is
  // included only in the chat with themselves, where they are also the recipient.
  if (isHeard(message.media)) {
    for (const userId of world.audience(message.to, message.senderId)) {
      if (userId !== message.senderId || message.to === userKey(userId)) message.unreadContent.add(userId);
    }
  }
  return message;
}

/** Writes into the chat what the user has done there. */
export function serviceMessage(
  { world, news, userId }: { world: World; news: News; userId: bigint },
  to: PeerKey,
  action: Api.TypeMessageAction,
  more: Partial<Draft> = {},
): MessageRow {
  // In a broadcast channel the channel itself appears as the author, while senderId still records
  // the user who acted.
  const from = world.group(to)?.isBroadcast ? to : userKey(userId);
  return post(world, news, { to, senderId: userId, from, action, ...more });
}

/** Marks messages as read up to `maxId`, and shows their authors that they were read. */
export function readUpTo(world: World, news: News, userId: bigint, peer: PeerKey, maxId: number): number {
  const dialog = world.openDialog(userId, peer);
  const box = world.boxOf(userId, peer);
  // Takes the ids after the old mark, up to and including maxId. With readInbox 5, ids 4, 6, 7 and
  // 9 and maxId 8, this gives 6 and 7: the result is 2 and the mark moves to 8. The user's own
  // messages are among these ids.
  const unread = world.histories.idsOf(box, peer).filter((id) => id > dialog.readInbox && id <= maxId);
  // Without unread ids the work still goes on if maxId lies beyond the mark, so that the mark can
  // advance.
  if (!unread.length && dialog.readInbox >= maxId) return 0;

  const authors = new Set(unread.map((id) => world.messageAt(box, id)?.senderId));
  // The uid leads to the same message in the authors' boxes, where its id may be another one.
  const lastUid = world.histories.uidOf(box, unread.at(-1) ?? maxId);
  dialog.readInbox = Math.max(dialog.readInbox, maxId);
  if (!isUser(peer)) {
    // Groups and channels remember when each mark was reached. Only the latest 100 entries stay,
    // so the list can't grow without end.
    dialog.readings = [...(dialog.readings ?? []), { maxId, date: world.now() }].slice(-REMEMBERED_READINGS);
  }
  if (dialog.isMarkedUnread) {
    dialog.isMarkedUnread = false;
    news.tell(userId, new Api.UpdateDialogUnreadMark({ peer: new Api.DialogPeer({ peer: toPeer(peer) }) }));
  }
  world.dialogChanged(dialog);
  tellUnread(world, news, userId, peer, maxId);
  const last = lastUid === undefined ? undefined : world.messages.get(lastUid);
  if (last)
    for (const authorId of authors) if (authorId && authorId !== userId) noteRead(world, news, authorId, userId, last);
  return unread.length;
}

/** Tells the user's devices how far the chat was read, and how many messages are still unread. */
export function tellUnread(world: World, news: News, userId: bigint, peer: PeerKey, maxId: number): void {
  const stillUnreadCount = unreadCount(world, userId, peer);
  // A channel has a pts of its own, which is only read here and not advanced. For other chats the
  // update takes one step in the sequence of the user's own box.
  if (isChannel(peer)) {
    const pts = world.box(peer).pts;
    news.tell(userId, new Api.UpdateReadChannelInbox({ channelId: idOf(peer), maxId, stillUnreadCount, pts }));
  } else {
    news.sequenced(
      userKey(userId),
      1,
      (pts) => new Api.UpdateReadHistoryInbox({ peer: toPeer(peer), maxId, stillUnreadCount, pts, ptsCount: 1 }),
    );
  }
}

/** In a forum, counts the topics with unread messages in place of the messages. */
export function unreadCount(world: World, userId: bigint, peer: PeerKey): number {
  const unread = unreadMessages(world, userId, peer);
  const group = world.group(peer);
  if (!group?.isForum) return unread.length;

  // Each topic has its own mark, 0 if it was never read. Suppose 12 and 13 are unread in topic 5,
  // read up to 12, and 14 is unread in topic 9, never read: 13 and 14 count, so the result is 2
  // topics.
  const topicReads = world.dialog(userId, peer)?.topicReads;
  const topicIds = new Set<number>();
  for (const message of unread) {
    const id = message.ids.get(peer) ?? 0;
    const topicId = threadIdOf(world, peer, message);
    // A message that opens a topic doesn't make that topic unread by itself.
    const opensTopic = world.topics.has(`${group.id}/${id}`);
    if (!opensTopic && id > (topicReads?.get(topicId) ?? 0)) topicIds.add(topicId);
  }
  return topicIds.size;
}

/** Messages outside of threads are in the general topic, if the group has topics. */
export function threadIdOf(world: World, peer: PeerKey, { threadUid }: MessageRow): number {
  // The id of a topic is the id of its first message. The lookup uses the chat as the box, which
  // fits channels, as they have one box for all members. Without a root the general topic is the
  // result.
  const root = threadUid === undefined ? undefined : world.messages.get(threadUid);
  return root?.ids.get(peer) ?? GENERAL_TOPIC_ID;
}

function unreadMessages(world: World, userId: bigint, peer: PeerKey): MessageRow[] {
  const box = world.boxOf(userId, peer);
  const ids = world.histories.idsOf(box, peer);
  const readInbox = world.dialog(userId, peer)?.readInbox ?? 0;
  // The ids are in ascending order, so the search runs back from the end and stops at the first
  // one read. With ids 3, 5, 8, 9 and a mark of 5, it leaves 8 and 9. Without a dialog the mark is
  // 0 and all ids pass.
  let start = ids.length;
  while (start > 0 && ids[start - 1] > readInbox) start--;
  return world.messagesAt(box, ids.slice(start)).filter((message) => isNews(message, userId));
}

/**
 * A scheduled message also counts as new for its author, who may be away when it is sent. People know of the calls that
 * they have answered or declined.
 */
export function isNews({ senderId, fromScheduled, action }: MessageRow, userId: bigint): boolean {
  // This check comes first, so an answered or declined call isn't news to anybody. Missed and busy
  // calls go on to the test of the sender.
  if (action instanceof Api.MessageActionPhoneCall && !isMissed(action)) return false;
  return senderId !== userId || Boolean(fromScheduled);
}

function isMissed({ reason }: Api.MessageActionPhoneCall): boolean {
  return reason instanceof Api.PhoneCallDiscardReasonMissed || reason instanceof Api.PhoneCallDiscardReasonBusy;
}

function noteRead(world: World, news: News, authorId: bigint, readerId: bigint, last: MessageRow): void {
  // The author of a private message sees the reader as the chat, whereas a group is the same chat
  // for both.
  const peer = isUser(last.to) ? userKey(readerId) : last.to;
  const maxId = last.ids.get(world.boxOf(authorId, peer));
  const dialog = world.dialog(authorId, peer);
  // The mark for the author only moves forward. When a second member of a group reads no further
  // than the first, nothing is sent.
  if (!dialog || maxId === undefined || dialog.readOutbox >= maxId) return;

  dialog.readOutbox = maxId;
  world.dialogChanged(dialog);
  if (isChannel(peer)) {
    news.tell(authorId, new Api.UpdateReadChannelOutbox({ channelId: idOf(peer), maxId }));
  } else {
    news.sequenced(
      userKey(authorId),
      1,
      (pts) => new Api.UpdateReadHistoryOutbox({ peer: toPeer(peer), maxId, pts, ptsCount: 1 }),
    );
  }
}

function boxesFor(world: World, { to, senderId }: MessageRow): BoxKey[] {
  // Members of a channel share one box, while in other chats each person in the audience has a box
  // of their own.
  return isChannel(to) ? [to] : world.audience(to, senderId).map(userKey);
}

function openDialogs(world: World, message: MessageRow): void {
  for (const userId of world.audience(message.to, message.senderId)) {
    const box = world.boxOf(userId, message.to);
    const dialog = world.openDialog(userId, world.peerOf(message, box));
    // Messages that users send to themselves are read at once.
    if (message.to !== userKey(message.senderId)) continue;
    // The id exists because place has filled ids for the same audience before it calls
    // openDialogs.
    dialog.readInbox = dialog.readOutbox = message.ids.get(box)!;
    world.dialogChanged(dialog);
  }
}

/** Copies a channel post to the discussion group, where people comment on the copy. */
function copyToDiscussion(world: World, news: News, message: MessageRow): void {
  const channel = world.group(message.to);
  // Service messages aren't copied. The copy goes through post as well, and this check ends the
  // recursion there when the discussion isn't a broadcast channel.
  if (!channel?.isBroadcast || !channel.linkedId || message.action) return;
  const discussion = world.group(channelKey(channel.linkedId));
  if (!discussion) return;

  const postId = message.ids.get(channel.key)!;
  const { text, entities, media, ballot, markup, groupedId, date } = message;
  // The entities are completed a second time, but links and mentions that are already marked count
  // as taken and aren't doubled. Mentions are looked up again among the members of the discussion
  // group.
  const copy = post(world, news, {
    to: discussion.key,
    senderId: message.senderId,
    from: channel.key,
    text,
    entities,
    media,
    ballot,
    markup,
    groupedId,
    date,
    isPinned: true,
    postUid: message.uid,
    forward: new Api.MessageFwdHeader({
      fromId: toPeer(channel.key),
      date,
      channelPost: postId,
      savedFromPeer: toPeer(channel.key),
      savedFromMsgId: postId,
    }),
  });
  // The copy points to the post by postUid, and this is the way back. It can only be set once the
  // copy has its uid, so the stored post is changed afterwards.
  message.discussionUid = copy.uid;
  world.messages.changed(message.uid);
}

function findMentioned(world: World, message: MessageRow): Set<bigint> {
  const group = world.group(message.to);
  const found = new Set<bigint>();
  for (const entity of message.entities ?? []) {
    if (entity instanceof Api.MessageEntityMentionName) found.add(entity.userId);
    if (!(entity instanceof Api.MessageEntityMention)) continue;
    const named = world.findByUsername(textOf(message.text, entity).slice(1));
    if (named && isUser(named)) found.add(idOf(named));
  }
  const target = message.replyToUid === undefined ? undefined : world.messages.get(message.replyToUid);
  // A reply counts as a mention of the author, unless the message was written in the name of a
  // channel or group.
  if (target && isUser(target.from)) found.add(target.senderId);
  found.delete(message.senderId);
  // People outside the group are dropped, so an id from the client can't mark a stranger as
  // mentioned.
  return new Set([...found].filter((userId) => group?.members.has(userId)));
}

/** Tells whether the message is a voice message or a round video, which stay marked until they were played. */
export function isHeard(media?: Api.TypeMessageMedia): boolean {
  if (!(media instanceof Api.MessageMediaDocument) || !(media.document instanceof Api.Document)) return false;
  return media.document.attributes.some(
    (attribute) =>
      (attribute instanceof Api.DocumentAttributeAudio && attribute.voice) ||
      (attribute instanceof Api.DocumentAttributeVideo && attribute.roundMessage),
  );
}
