/*
 * Registers the calls that list, create, edit, pin and delete the topics of a forum group. Topics
 * are rows in `world.topics` under the key "group id/topic id". Apart from the general topic, a
 * topic's id is the id of the service message that opened it, so `createTopic` posts that message
 * first and stores the row afterwards. Handlers with checks run them before they change anything,
 * then mark what changed and send the news. Both listing calls end in `answerTopics`, which adds
 * top messages and peers.
 */
import { Api } from '../schema';
import { topicIds, topicView } from '../views/dialogViews';
import { messageView } from '../views/messageViews';
import { withPeers } from '../views/peerViews';
import { hasAdminRight, mayAsMember } from '../views/rights';
import { userKey } from '../world/peers';
import { GENERAL_TOPIC_ID, serviceMessage } from '../world/posting';
import { dropScheduled } from '../world/scheduling';
import type { GroupRow, TopicRow } from '../world/types';
import type { World } from '../world/world';
import { badRequest, forbidden } from './failure';
import { channelOf } from './inputs';
import { MAX_PINNED_TOPICS } from './limits';
import { once } from './messages/delivery';
import { deleteCopies } from './messages/moderation';
import type { Call, On } from './registry';

const DEFAULT_COLOR = 0x6fb9f0;

export function addTopicMethods(on: On): void {
  on(Api.channels.GetForumTopics, ({ channel, q, offsetTopic, limit }, call) => {
    const group = channelOf(call, channel);
    const all = topicsOf(call.world, group).filter(({ title }) => !q || title.toLowerCase().includes(q.toLowerCase()));
    // The views are sorted rather than the rows because `topMessage` is read from the view. Topics
    // that aren't pinned share one place, so `||` falls through to the newest top message.
    const views = all
      .map((topic) => topicView(call.world, call.userId, topic))
      .sort((a, b) => pinPlace(group, a.id) - pinPlace(group, b.id) || b.topMessage - a.topMessage);
    // The page starts after `offsetTopic`. With ids 9, 4, 2 and an offset of 4, `findIndex` gives
    // 1 and the start is 2. An id that isn't in the list gives -1 + 1 = 0, which starts at the top
    // again.
    const start = offsetTopic ? views.findIndex(({ id }) => id === offsetTopic) + 1 : 0;
    const count = views.filter(({ id }) => id !== GENERAL_TOPIC_ID).length;
    return answerTopics(call, group, views.slice(start, start + limit), count);
  });

  on(Api.channels.GetForumTopicsByID, ({ channel, topics }, call) => {
    const group = channelOf(call, channel);
    // The answer keeps the order of the request and has one entry for each id, with a deleted
    // marker where no row exists.
    const found = topics.map((id) => {
      const topic = call.world.topics.get(`${group.id}/${id}`);
      return topic ? topicView(call.world, call.userId, topic) : new Api.ForumTopicDeleted({ id });
    });
    return answerTopics(call, group, found, found.length);
  });

  on(Api.channels.CreateForumTopic, ({ channel, title, iconColor = DEFAULT_COLOR, iconEmojiId, randomId }, call) => {
    const { world, news, userId } = call;
    const group = channelOf(call, channel);
    if (!group.isForum) throw badRequest('CHANNEL_FORUM_MISSING');
    if (!mayAsMember(group, userId, 'manageTopics', world.now())) throw forbidden('CHAT_ADMIN_REQUIRED');
    if (!title.trim()) throw badRequest('TOPIC_TITLE_EMPTY');
    // The id exists only once the opening message is posted. `UpdateMessageID` then ties it to the
    // `randomId` that the client chose.
    return once(call, randomId, () => {
      const id = createTopic(call, group, title.trim(), iconColor, iconEmojiId);
      return news.answer(userId, new Api.UpdateMessageID({ id, randomId }));
    });
  });

  on(Api.channels.EditForumTopic, ({ channel, topicId, title, iconEmojiId, closed, hidden }, call) => {
    const { world, news, userId } = call;
    const group = channelOf(call, channel);
    const topic = world.topics.get(`${group.id}/${topicId}`);
    if (!topic) throw badRequest('TOPIC_ID_INVALID');
    // Whoever opened a topic may edit it without being an admin. `from` holds a peer key, so the
    // user id is converted before it is compared.
    if (topic.from !== userKey(userId) && !hasAdminRight(group, userId, 'manageTopics'))
      throw forbidden('CHAT_ADMIN_REQUIRED');
    // This check comes before the first assignment, so a refused request leaves the row untouched.
    // A field that is undefined keeps its old value.
    if (title !== undefined && !title.trim()) throw badRequest('TOPIC_TITLE_EMPTY');
    if (title !== undefined) topic.title = title.trim();
    // Undefined means no change, while an id of zero removes the icon, because `||` turns it into
    // undefined.
    if (iconEmojiId !== undefined) topic.iconEmojiId = iconEmojiId || undefined;
    if (closed !== undefined) topic.isClosed = closed;
    if (hidden !== undefined) topic.isHidden = hidden;
    world.topics.changed(`${group.id}/${topicId}`);
    // A topic id doubles as the message id of its opening message, which gives the thread. The
    // general topic has no such message, so its notice is posted without a thread.
    const threadUid = topicId === GENERAL_TOPIC_ID ? undefined : world.histories.uidOf(group.key, topicId);
    serviceMessage(call, group.key, new Api.MessageActionTopicEdit({ title, iconEmojiId, closed, hidden }), {
      threadUid,
    });
    return news.answer(userId);
  });

  on(Api.channels.UpdatePinnedForumTopic, ({ channel, topicId, pinned }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'manageTopics')) throw forbidden('CHAT_ADMIN_REQUIRED');
    if (!call.world.topics.has(`${group.id}/${topicId}`)) throw badRequest('TOPIC_ID_INVALID');
    // Taking the topic out first means that pinning it again moves it to the top and doesn't count
    // towards the limit. With [4, 9], pinning 9 gives [9, 4], and unpinning 4 gives [9].
    const others = group.pinnedTopics.filter((id) => id !== topicId);
    if (pinned && others.length >= MAX_PINNED_TOPICS) throw badRequest('PINNED_TOO_MUCH');
    group.pinnedTopics = [...(pinned ? [topicId] : []), ...others];
    call.world.groups.changed(group.key);
    call.news.tellAll(group.members.keys(), new Api.UpdateChannelPinnedTopic({ pinned, channelId: group.id, topicId }));
    return call.news.answer(call.userId);
  });

  on(Api.channels.ToggleViewForumAsMessages, ({ channel, enabled }, call) => {
    const group = channelOf(call, channel);
    // The choice is kept in the caller's own dialog and not in the group, so no other member is
    // told.
    const dialog = call.world.openDialog(call.userId, group.key);
    dialog.showsForumAsMessages = enabled;
    call.world.dialogChanged(dialog);
    call.news.tell(call.userId, new Api.UpdateChannelViewForumAsMessages({ channelId: group.id, enabled }));
    return call.news.answer(call.userId);
  });

  on(Api.channels.DeleteTopicHistory, ({ channel, topMsgId }, call) => {
    const group = channelOf(call, channel);
    const topic = call.world.topics.get(`${group.id}/${topMsgId}`);
    // The general topic can be cleared by no one through this call, since it is refused like an
    // unknown id.
    if (!topic || topMsgId === GENERAL_TOPIC_ID) throw badRequest('TOPIC_ID_INVALID');
    const messages = call.world.messagesAt(group.key, topicIds(call.world, topic));
    // `every` is true for an empty list, so a topic without messages needs no admin right here.
    // One message by somebody else is enough to require it.
    const isAllOwn = messages.every(({ senderId }) => senderId === call.userId);
    if (!isAllOwn && !hasAdminRight(group, call.userId, 'deleteMessages')) throw forbidden('CHAT_ADMIN_REQUIRED');
    // Scheduled messages refer to the thread by the uid of the opening message, so the uid is
    // looked up before the messages are deleted.
    const opening = call.world.histories.uidOf(group.key, topMsgId);
    const scheduled = [...call.world.scheduled.values()].filter(({ message }) => message.threadUid === opening);
    dropScheduled(call.world, call.news, scheduled);
    // The callback names the group's box as the one place to delete from.
    const ptsCount = deleteCopies(call, messages, () => [group.key]);
    call.world.topics.delete(`${group.id}/${topMsgId}`);
    // A deleted topic must leave the pinned list as well, or it would go on taking up one of the
    // limited places.
    group.pinnedTopics = group.pinnedTopics.filter((id) => id !== topMsgId);
    call.world.groups.changed(group.key);
    // `pts` is read after the deletion, so it includes the steps that `ptsCount` reports. An
    // offset of 0 tells the client that it needn't repeat the request.
    return new Api.messages.AffectedHistory({ pts: call.world.box(group.key).pts, ptsCount, offset: 0 });
  });
}

/**
 * Posts the opening message, stores the topic under that message's id and returns the id. Rights
 * and the title are not checked here, so callers do that first. It needs just three fields of a
 * call.
 */
export function createTopic(
  call: Pick<Call, 'world' | 'news' | 'userId'>,
  group: GroupRow,
  title: string,
  iconColor: number,
  iconEmojiId?: bigint,
): number {
  const action = new Api.MessageActionTopicCreate({ title, iconColor, iconEmojiId });
  const opening = serviceMessage(call, group.key, action);
  // A message can have a different id in each box, and a topic uses the one from the group's box.
  const id = opening.ids.get(group.key)!;
  call.world.topics.set(`${group.id}/${id}`, {
    id,
    channelId: group.id,
    title,
    iconColor,
    iconEmojiId,
    date: opening.date,
    from: userKey(call.userId),
  });
  return id;
}

export function topicsOf(world: World, group: GroupRow): TopicRow[] {
  return [...world.topics.values()].filter(({ channelId }) => channelId === group.id);
}

/** Pinned topics come first, with the most recently pinned one at the top. */
function pinPlace({ pinnedTopics }: GroupRow, id: number): number {
  // Topics that aren't pinned get the place after the last pinned one. With [7, 3] pinned, 7 gets
  // 0, 3 gets 1 and any other topic gets 2.
  return pinnedTopics.includes(id) ? pinnedTopics.indexOf(id) : pinnedTopics.length;
}

/** `count` leaves out the general topic, although it is in the list. */
function answerTopics(
  call: Call,
  group: GroupRow,
  topics: Api.TypeForumTopic[],
  count: number,
): Api.messages.ForumTopics {
  const { world, userId } = call;
  const messages = topics.flatMap((topic) => {
    // Deleted topics have no top message, and a message that isn't found is left out, so there can
    // be fewer messages than topics.
    const top = topic instanceof Api.ForumTopic ? world.messageAt(group.key, topic.topMessage) : undefined;
    return top ? [messageView(world, userId, top)] : [];
  });
  return new Api.messages.ForumTopics({
    count,
    topics,
    messages,
    ...withPeers(world, userId, [topics, messages], [group.key]),
  });
}

/** Adds the general topic, which holds all messages from before the group became a forum. */
export function addToTopics(world: World, group: GroupRow): void {
  const name = `${group.id}/${GENERAL_TOPIC_ID}`;
  // Calling this again is harmless: an existing row is kept, along with any title or state it was
  // given by an edit.
  if (world.topics.has(name)) return;
  world.topics.set(name, {
    id: GENERAL_TOPIC_ID,
    channelId: group.id,
    title: 'General',
    iconColor: DEFAULT_COLOR,
    date: group.date,
    from: userKey(group.creatorId),
  });
}
