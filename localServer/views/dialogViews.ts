/*
 * Computes what one user sees of a chat in the chat list and of a topic in a forum, from the rows
 * of the world and without state of its own. Messages are found by uid and then translated into
 * their ids in a box, which are the numbers that views and read marks use. A topic's view starts
 * from the list of its message ids, and its unread numbers follow from that list and the user's
 * read marks. Both views take their notification settings from the same lookup.
 */
import { Api } from '../schema';
import { channelKey, isChannel, toPeer, userKey } from '../world/peers';
import { GENERAL_TOPIC_ID, isNews, unreadCount } from '../world/posting';
import type { DialogRow, MessageRow, PeerKey, TopicRow } from '../world/types';
import type { World } from '../world/world';

export function dialogView(world: World, dialog: DialogRow): Api.Dialog {
  const { userId, peer } = dialog;
  const box = world.boxOf(userId, peer);
  const group = world.group(peer);
  // People who only visit a group have no unread messages there.
  const isGuest = group?.isChannel && !group.members.has(userId);
  // A guest's read mark is the last id in the box, or 0 if the box has none, to agree with the
  // unread count of 0.
  return new Api.Dialog({
    pinned: dialog.isPinned,
    unreadMark: dialog.isMarkedUnread,
    viewForumAsMessages: dialog.showsForumAsMessages,
    peer: toPeer(peer),
    topMessage: world.topMessage(dialog)?.ids.get(box) ?? 0,
    readInboxMaxId: isGuest ? (world.histories.idsOf(box, peer).at(-1) ?? 0) : dialog.readInbox,
    readOutboxMaxId: dialog.readOutbox,
    unreadCount: isGuest ? 0 : unreadCount(world, userId, peer),
    unreadMentionsCount: unreadMentions(world, userId, peer).length,
    unreadReactionsCount: unreadReactions(world, userId, peer).length,
    notifySettings: notifySettingsOf(world, userId, peer),
    pts: isChannel(peer) ? world.box(peer).pts : undefined,
    draft: dialog.draft,
    folderId: dialog.folderId || undefined,
  });
}

export function notifySettingsOf(world: World, userId: bigint, name: string): Api.PeerNotifySettings {
  const known = world.account(userId).notify.get(name);
  // This is the stored object itself, so callers must not change it.
  if (known) return known;
  // Clients need all settings for a whole kind of chats, but for a single chat only those that differ.
  const isKind = !name.includes(':');
  return new Api.PeerNotifySettings(isKind ? { showPreviews: true, silent: false, muteUntil: 0 } : {});
}

/**
 * Being in `mentioned` doesn't tell whether the user has seen the message, so `unreadContent` has
 * to name the user too.
 */
export function unreadMentions(world: World, userId: bigint, peer: PeerKey): MessageRow[] {
  return listConcerning(world, userId, peer).filter(
    (message) => message.mentioned.has(userId) && message.unreadContent.has(userId),
  );
}

/**
 * Lists the user's own messages, not the reactions: three unread reactions to one message yield it
 * once.
 */
export function unreadReactions(world: World, userId: bigint, peer: PeerKey): MessageRow[] {
  return listConcerning(world, userId, peer).filter(
    (message) => message.senderId === userId && message.reactions.some(({ isUnread }) => isUnread),
  );
}

function listConcerning(world: World, userId: bigint, peer: PeerKey): MessageRow[] {
  const box = world.boxOf(userId, peer);
  // Uids without a message row drop out here. The filter below then removes messages that have no
  // id in this user's box.
  const messages = world.histories.concerningIn(userId, peer).flatMap((uid) => world.messages.get(uid) ?? []);
  return messages.filter(({ ids }) => ids.has(box));
}

/** Returns the ids of a topic's messages in rising order. Messages without a topic belong to the general one. */
export function topicIds(world: World, topic: TopicRow): number[] {
  const box = channelKey(topic.channelId);
  const root = world.histories.uidOf(box, topic.id);
  if (topic.id !== GENERAL_TOPIC_ID) {
    const replies = root === undefined ? [] : world.histories.threadOf(root);
    // The topic's own id comes first even if no root was found, so this list is never empty.
    return [topic.id, ...replies.flatMap((uid) => world.messages.get(uid)?.ids.get(box) ?? [])];
  }
  // If message 7 opened a topic, the key with id 7 exists and the message is left out. Its replies
  // are left out because they have a `threadUid`.
  return world.histories.idsOf(box, box).filter((id) => {
    const opensAnother = id !== GENERAL_TOPIC_ID && world.topics.get(`${topic.channelId}/${id}`);
    return !opensAnother && world.messageAt(box, id)?.threadUid === undefined;
  });
}

export function topicView(world: World, userId: bigint, topic: TopicRow): Api.ForumTopic {
  const box = channelKey(topic.channelId);
  const dialog = world.dialog(userId, box);
  const ids = topicIds(world, topic);
  // A message counts as read if it was read in its topic or in the group as a whole.
  const readId = Math.max(dialog?.topicReads.get(topic.id) ?? 0, dialog?.readInbox ?? 0);
  // With ids 5, 8 and 9 in topic 5 and a read mark of 8, only 9 is unread. With a mark of 0, 8 and
  // 9 are, since the opening message doesn't count.
  const unreadIds = ids.filter((id) => id > readId && id !== topic.id);
  const unread = world.messagesAt(box, unreadIds);
  return new Api.ForumTopic({
    my: topic.from === userKey(userId),
    closed: topic.isClosed,
    pinned: world.group(box)?.pinnedTopics.includes(topic.id),
    hidden: topic.isHidden,
    id: topic.id,
    date: topic.date,
    title: topic.title,
    iconColor: topic.iconColor,
    iconEmojiId: topic.iconEmojiId,
    topMessage: ids.at(-1) ?? topic.id,
    readInboxMaxId: readId,
    unreadCount: unread.filter((message) => isNews(message, userId)).length,
    unreadMentionsCount: unread.filter((message) => message.mentioned.has(userId) && message.unreadContent.has(userId))
      .length,
    unreadReactionsCount: 0,
    fromId: toPeer(topic.from),
    notifySettings: notifySettingsOf(world, userId, `${box}/${topic.id}`),
    draft: dialog?.topicDrafts.get(topic.id),
  });
}
