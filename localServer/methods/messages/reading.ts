/*
 * Records what a user has read, heard or seen, and tells the people concerned. Reading positions
 * are kept in the dialog, in `readInbox` for the chat and in `topicReads` for single threads,
 * while viewers and unheard contents are kept on the message. Three handlers note the box's `pts`,
 * do their work and answer with the difference, so the first reading of `pts` must stay ahead of
 * the work. `noteHeard` serves the requests about contents and mentions, and `tellAuthors` follows
 * the reading of a channel thread.
 */
import { Api } from '../../schema';
import { unreadMentions, unreadReactions } from '../../views/dialogViews';
import { repliesView } from '../../views/messageViews';
import { withPeers } from '../../views/peerViews';
import { idOf, isChannel, userKey } from '../../world/peers';
import { readUpTo, threadIdOf } from '../../world/posting';
import { noteReactionsSeen } from '../../world/reacting';
import type { MessageRow, PeerKey } from '../../world/types';
import { channelOf, messageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';
import { topicsOf } from '../topics';
import { boxOf } from './pages';

/** Marking messages as read, heard or seen, and telling who has read them. */
export function addReadingMethods(on: On): void {
  on(Api.messages.ReadHistory, ({ peer: input, maxId }, call) => {
    const peer = peerOf(call, input);
    const { world, news, userId } = call;
    const lastId = world.histories.idsOf(world.boxOf(userId, peer), peer).at(-1) ?? 0;
    const before = world.box(userKey(userId)).pts;
    // A `maxId` of 0 means everything. Larger values are cut to the last message, so with a last
    // id of 40 a request for 2000 reads up to 40 and doesn't cover messages still to come. An
    // empty history gives 0.
    readUpTo(world, news, userId, peer, maxId ? Math.min(maxId, lastId) : lastId);
    const { pts } = world.box(userKey(userId));
    return new Api.messages.AffectedMessages({ pts, ptsCount: pts - before });
  });

  on(Api.channels.ReadHistory, ({ channel, maxId }, call) => {
    const peer = channelOf(call, channel).key;
    const { world, news, userId } = call;
    const lastId = world.histories.idsOf(peer, peer).at(-1) ?? 0;
    readUpTo(world, news, userId, peer, maxId ? Math.min(maxId, lastId) : lastId);
    return true;
  });

  on(Api.messages.GetMessagesViews, ({ peer: input, id, increment }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const views = id.map((messageId) => {
      const message = world.messageAt(boxOf(call, peer), messageId);
      // An unknown id still gets an empty entry, because the client matches the answers to its ids
      // by position.
      if (!message) return new Api.MessageViews();
      // Each user counts once, however often the message is shown. Messages without a `views`
      // counter don't start one here.
      if (increment && message.views !== undefined && !message.viewers?.has(userId)) {
        message.viewers = new Set(message.viewers).add(userId);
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

  on(Api.messages.ReadMessageContents, ({ id }, call) => {
    const box = userKey(call.userId);
    const messages = call.world.messagesAt(box, id);
    const before = call.world.box(box).pts;
    noteHeard(call, messages);
    const { pts } = call.world.box(box);
    return new Api.messages.AffectedMessages({ pts, ptsCount: pts - before });
  });

  on(Api.channels.ReadMessageContents, ({ channel, id }, call) => {
    const { key } = channelOf(call, channel);
    noteHeard(call, call.world.messagesAt(key, id));
    return true;
  });

  on(Api.messages.ReadMentions, ({ peer: input }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const box = world.boxOf(userId, peer);
    const before = world.box(box).pts;
    noteHeard(call, unreadMentions(world, userId, peer));
    const { pts } = world.box(box);
    return new Api.messages.AffectedHistory({ pts, ptsCount: pts - before, offset: 0 });
  });

  on(Api.messages.GetMessageReadParticipants, ({ peer: input, msgId }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const message = messageOf(call, peer, msgId);
    return world.audience(peer, userId).flatMap((readerId) => {
      // A message can have another id in each reader's box, so the position in a reader's dialog
      // must be compared with that reader's own id.
      const id = message.ids.get(world.boxOf(readerId, peer));
      const dialog = world.dialog(readerId, peer);
      if (readerId === userId || id === undefined || !dialog) return [];
      // The further of the two positions decides. With `readInbox` at 20 and the thread read up to
      // 35, a message with id 30 counts as read.
      if (Math.max(dialog.readInbox, dialog.topicReads.get(threadIdOf(world, peer, message)) ?? 0) < id) return [];
      // Readings from before the first start have no date, so the date of the message is used.
      const date = dialog.readings?.find(({ maxId }) => maxId >= id)?.date ?? message.date;
      return new Api.ReadParticipantDate({ userId: readerId, date });
    });
  });

  on(Api.messages.ReadDiscussion, ({ peer: input, msgId, readMaxId }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    const dialog = world.openDialog(userId, peer);
    // The old position must be taken before it is overwritten, because the range of newly read
    // messages is worked out from it below.
    const formerId = dialog.topicReads.get(msgId) ?? 0;
    // The position only moves forward, so a late request with a lower id changes nothing.
    dialog.topicReads.set(msgId, Math.max(readMaxId, formerId));
    const group = world.group(peer);
    if (group?.isForum) {
      const readIds = topicsOf(world, group).map(({ id }) => dialog.topicReads.get(id) ?? 0);
      // A forum as a whole is read only as far as its least read topic. Topics read up to 50, 30
      // and 0 give 0, which leaves `readInbox` where it was.
      dialog.readInbox = Math.max(dialog.readInbox, Math.min(...readIds));
    }
    world.dialogChanged(dialog);
    if (isChannel(peer)) {
      news.tell(
        userId,
        new Api.UpdateReadChannelDiscussionInbox({ channelId: idOf(peer), topMsgId: msgId, readMaxId }),
      );
      // Going from 10 to 14 selects ids 11 to 14. Repeating the same request selects none, so no
      // author is told again.
      const readIds = world.histories.idsOf(peer, peer).filter((id) => id > formerId && id <= readMaxId);
      const read = world.messagesAt(peer, readIds).filter((message) => threadIdOf(world, peer, message) === msgId);
      tellAuthors(call, peer, msgId, read);
    }
    return true;
  });

  on(Api.messages.ReadReactions, ({ peer: input }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    for (const message of unreadReactions(world, userId, peer)) noteReactionsSeen(world, news, message);
    return new Api.messages.AffectedHistory({ pts: world.box(world.boxOf(userId, peer)).pts, ptsCount: 0, offset: 0 });
  });
}

/** Tells the authors how far anybody else has read the thread. */
function tellAuthors({ world, news, userId }: Call, peer: PeerKey, topMsgId: number, read: MessageRow[]): void {
  for (const authorId of new Set(read.map(({ senderId }) => senderId))) {
    if (authorId === userId) continue;
    // An author's own reading says nothing about others, so it is left out. The caller is always
    // in the list, which therefore can't be empty.
    const readers = [userId, ...world.audience(peer, authorId)].filter((id) => id !== authorId);
    // The furthest reader counts: positions 12, 30 and 0 give 30. The caller's new position is
    // already in the dialog, so it takes part.
    const readMaxId = Math.max(...readers.map((id) => world.dialog(id, peer)?.topicReads.get(topMsgId) ?? 0));
    const update = new Api.UpdateReadChannelDiscussionOutbox({ channelId: idOf(peer), topMsgId, readMaxId });
    news.tell(authorId, update);
  }
}

function noteHeard({ world, news, userId }: Call, messages: MessageRow[]): void {
  for (const message of messages) {
    if (message.senderId === userId) noteReactionsSeen(world, news, message);
    // `delete` returns false if the user had nothing unheard in this message, so a repeated
    // request sends no second update.
    if (!message.unreadContent.delete(userId)) continue;
    world.messages.changed(message.uid);

    // The author's devices also show that the message was played.
    const readers = [userId, message.senderId].filter((id, i, all) => all.indexOf(id) === i);
    for (const readerId of readers) {
      // The user and the author may keep the message in different boxes under different ids, so
      // both are looked up for each of them.
      const box = world.boxOf(readerId, message.to);
      const id = message.ids.get(box);
      if (id === undefined) continue;
      // In a channel the box is shared, so the update goes to this reader alone and isn't counted
      // in the channel's `pts`. In any other box it takes one step of the sequence.
      if (isChannel(box)) {
        news.tell(readerId, new Api.UpdateChannelReadMessagesContents({ channelId: idOf(box), messages: [id] }));
      } else {
        news.sequenced(box, 1, (pts) => new Api.UpdateReadMessagesContents({ messages: [id], pts, ptsCount: 1 }));
      }
    }
  }
}
