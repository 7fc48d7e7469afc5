/*
 * Handles what can happen to a message once it is sent: editing, deleting, pinning, reading,
 * translating and transcribing, along with typing notices. Handlers resolve the peer or channel,
 * check rights where the action needs them, and leave the work on rows to shared helpers such as
 * applyEdit, deleteCopies, setPinned and noteHeard. State lives in world; news carries updates to
 * the users concerned. A channel has one box for everybody, while other chats use the boxes of
 * their users, with separate ids and a separate pts counter, which is why the helpers group ids by
 * box before they send.
 */
import { Api } from '../../schema';
import { topicIds, unreadMentions } from '../../views/dialogViews';
import { messageView } from '../../views/messageViews';
import { hasAdminRight, mayAsMember } from '../../views/rights';
import { completeEntities } from '../../world/entities';
import { idOf, isChannel, isUser, toPeer, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { BoxKey, MessageRow, PeerKey } from '../../world/types';
import { topicsOf } from '../chats/topics';
import { badRequest, forbidden } from '../failure';
import { channelOf, messageOf, peerOf } from '../inputs';
import { acceptMedia } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { previewOf } from './linkPreviews';

/** What happens to messages after they were sent. */
export function addMessageChangeMethods(on: On): void {
  on(Api.messages.EditMessage, (request, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, request.peer);
    // A scheduled message is found in another store, so this must come before messageOf. A date of
    // 0 counts as none.
    if (request.scheduleDate) return editScheduled(call, peer, request);

    const message = messageOf(call, peer, request.id);
    const group = world.group(peer);
    // The second half lets admins of a broadcast edit posts they did not send; in other groups
    // being an admin is not enough.
    const mayEdit = message.senderId === userId || (group?.isBroadcast && hasAdminRight(group, userId, 'editMessages'));
    if (!mayEdit || message.action) throw forbidden('MESSAGE_AUTHOR_REQUIRED');
    applyEdit(call, message, request);
    // Closing a poll must leave editDate alone. The poll is still in message.media after
    // applyEdit, so the same test can be asked again.
    if (!endsPoll(message, request)) message.editDate = world.now();
    world.messages.changed(message.uid);
    news.message(message, 'edit');
    return news.answer(userId);
  });

  on(Api.messages.DeleteMessages, ({ id, revoke }, call) => {
    const { world, userId } = call;
    const box = userKey(userId);
    const messages = world.messagesAt(box, id);
    const removed = deleteCopies(call, messages, (message) => {
      // With revoke, either side of a private chat may delete for both. In a group that takes the
      // sender or an admin with the delete right. Otherwise only the caller's copy goes, without
      // an error.
      const isForAll = revoke && (isUser(message.to) || message.senderId === userId || isGroupAdmin(call, message.to));
      return isForAll ? [...message.ids.keys()] : [box];
    });
    // Here pts must be read after the deletion, and ptsCount covers the caller's box alone,
    // whatever was removed from others.
    return new Api.messages.AffectedMessages({ pts: world.box(box).pts, ptsCount: removed });
  });

  on(Api.channels.DeleteMessages, ({ channel, id }, call) => {
    const { world, userId } = call;
    const group = channelOf(call, channel);
    const messages = world.messagesAt(group.key, id);
    const mayDeleteAll = hasAdminRight(group, userId, 'deleteMessages');
    // One message of somebody else is enough to refuse the whole request, and this happens before
    // anything is deleted.
    if (!mayDeleteAll && messages.some(({ senderId }) => senderId !== userId))
      throw forbidden('MESSAGE_DELETE_FORBIDDEN');
    // The channel's box is shared, so removing this one copy removes the message for everybody.
    const ptsCount = deleteCopies(call, messages, () => [group.key]);
    return new Api.messages.AffectedMessages({ pts: world.box(group.key).pts, ptsCount });
  });

  on(Api.messages.DeleteHistory, ({ peer: input, revoke }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const box = userKey(userId);
    const messages = world.messagesAt(box, world.histories.idsOf(box, peer));
    // In a group, revoke has no effect here: the caller clears only their own copies, and the
    // other members keep theirs.
    const ptsCount = deleteCopies(call, messages, (message) =>
      revoke && isUser(peer) ? [...message.ids.keys()] : [box],
    );
    world.closeDialog(userId, peer);
    return new Api.messages.AffectedHistory({ pts: world.box(box).pts, ptsCount, offset: 0 });
  });

  on(Api.channels.DeleteHistory, ({ channel }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'deleteMessages')) throw forbidden('CHAT_ADMIN_REQUIRED');
    // For a channel the same key names both the box and the chat in it.
    const messages = call.world.messagesAt(group.key, call.world.histories.idsOf(group.key, group.key));
    deleteCopies(call, messages, () => [group.key]);
    return call.news.answer(call.userId);
  });

  on(Api.channels.DeleteTopicHistory, ({ channel, topMsgId }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'deleteMessages')) throw forbidden('CHAT_ADMIN_REQUIRED');
    const topic = call.world.topics.get(`${group.id}/${topMsgId}`);
    if (!topic) throw badRequest('TOPIC_ID_INVALID');
    // The ids are collected through the topic row, so the row is deleted only after its messages.
    const messages = call.world.messagesAt(group.key, topicIds(call.world, topic));
    const ptsCount = deleteCopies(call, messages, () => [group.key]);
    call.world.topics.delete(`${group.id}/${topMsgId}`);
    return new Api.messages.AffectedHistory({ pts: call.world.box(group.key).pts, ptsCount, offset: 0 });
  });

  on(Api.messages.UpdatePinnedMessage, ({ peer: input, id, unpin, silent }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    checkMayPin(call, peer);
    const message = messageOf(call, peer, id);
    setPinned(call, [message], !unpin);
    // The notice in the chat is a reply to the pinned message; unpinning, silent pins and
    // broadcasts go without it.
    if (!unpin && !silent && !world.group(peer)?.isBroadcast) {
      serviceMessage(call, peer, new Api.MessageActionPinMessage(), { replyToUid: message.uid });
    }
    return news.answer(userId);
  });

  on(Api.messages.UnpinAllMessages, ({ peer: input, topMsgId }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    checkMayPin(call, peer);
    const box = world.boxOf(userId, peer);
    // Rows store their thread as a uid, which is the same in every box, so the id from the request
    // is translated first. A missing or zero topMsgId means the whole chat.
    const thread = topMsgId && topMsgId > 0 ? world.histories.uidOf(box, topMsgId) : undefined;
    const pinned = world
      .messagesAt(box, world.histories.idsOf(box, peer))
      .filter((message) => message.isPinned && (thread === undefined || message.threadUid === thread));
    setPinned(call, pinned, false);
    // One update covers all the messages unpinned in a box, so the count is 1 or 0 and not the
    // number of messages.
    return new Api.messages.AffectedHistory({ pts: world.box(box).pts, ptsCount: pinned.length ? 1 : 0, offset: 0 });
  });

  on(Api.messages.ReadMessageContents, ({ id }, call) => {
    const box = userKey(call.userId);
    const messages = call.world.messagesAt(box, id);
    // Taken before noteHeard, which sends an update only for messages that really change. The
    // difference gives the true count: 50 before and 52 after make 2, even if five ids were sent.
    const before = call.world.box(box).pts;
    noteHeard(call, messages);
    const { pts } = call.world.box(box);
    return new Api.messages.AffectedMessages({ pts, ptsCount: pts - before });
  });

  on(Api.channels.ReadMessageContents, ({ channel, id }, call) => {
    const { key } = channelOf(call, channel);
    // No pts is returned here, as noteHeard tells readers of channel messages outside the
    // sequence.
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
      // Read marks are compared within the reader's own box, because the same message can have
      // another id there.
      const id = message.ids.get(world.boxOf(readerId, peer));
      // The date comes from the first reading that reached the message: with readings up to 10 and
      // 20, message 15 takes the date of the second. This relies on the readings being in
      // ascending order.
      const dialog = world.dialog(readerId, peer);
      // Leaves out the caller, readers without a copy or a dialog, and those whose mark is still
      // below the message: a mark of 20 does not cover id 21.
      if (readerId === userId || id === undefined || !dialog || dialog.readInbox < id) return [];
      // Of the past of a new world nobody knows more than that it was read.
      const date = dialog.readings?.find(({ maxId }) => maxId >= id)?.date ?? message.date;
      return new Api.ReadParticipantDate({ userId: readerId, date });
    });
  });

  on(Api.messages.ReadDiscussion, ({ peer: input, msgId, readMaxId }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    const dialog = world.openDialog(userId, peer);
    // The mark only moves forward, so a late request with a lower id cannot make messages unread
    // again.
    dialog.topicReads.set(msgId, Math.max(readMaxId, dialog.topicReads.get(msgId) ?? 0));
    const group = world.group(peer);
    if (group?.isForum) {
      // A forum as a whole is read only as far as its least read topic, and a topic without a mark
      // counts as 0. Marks of 40, 25 and 31 give 25, which is taken only if readInbox is lower.
      const readIds = topicsOf(world, group).map(({ id }) => dialog.topicReads.get(id) ?? 0);
      dialog.readInbox = Math.max(dialog.readInbox, Math.min(...readIds));
    }
    world.dialogChanged(dialog);
    if (isChannel(peer)) {
      news.tell(
        userId,
        new Api.UpdateReadChannelDiscussionInbox({ channelId: idOf(peer), topMsgId: msgId, readMaxId }),
      );
    }
    return true;
  });

  on(Api.messages.GetWebPagePreview, ({ message }) => previewOf(message) ?? new Api.MessageMediaEmpty());

  on(Api.messages.GetExtendedMedia, (_request, call) => call.news.answer(call.userId));

  on(Api.messages.SetTyping, ({ peer: input, topMsgId, action }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    // The audience can include the caller, who needs no notice of their own typing. The kind of
    // chat decides the update, and only the one for channels carries the topic.
    for (const readerId of world.audience(peer, userId)) {
      if (readerId === userId) continue;
      const fromId = toPeer(userKey(userId));
      if (isUser(peer)) news.tell(readerId, new Api.UpdateUserTyping({ userId, action }));
      else if (!isChannel(peer))
        news.tell(readerId, new Api.UpdateChatUserTyping({ chatId: idOf(peer), fromId, action }));
      else news.tell(readerId, new Api.UpdateChannelUserTyping({ channelId: idOf(peer), topMsgId, fromId, action }));
    }
    return true;
  });

  on(Api.messages.TranslateText, ({ peer: input, id, text }, call) => {
    const peer = input && peerOf(call, input);
    // With a peer, the ids name stored messages, and one that messageOf refuses fails the whole
    // request; without it, the given text is used. Results keep the order of the sources. Entities
    // are left out, as the added bracket would move their offsets by one.
    const sources = peer
      ? (id ?? []).map((one) => {
          const { text: source, entities = [] } = messageOf(call, peer, one);
          return new Api.TextWithEntities({ text: source, entities });
        })
      : (text ?? []);
    // No dictionary is at hand; the words come back marked, so that a translation can be seen.
    const result = sources.map((source) => new Api.TextWithEntities({ text: `[${source.text}]`, entities: [] }));
    return new Api.messages.TranslateResult({ result });
  });

  // The recording is not looked at: the text is fixed, and only the id differs from call to call.
  on(Api.messages.TranscribeAudio, (_request, call) => {
    const transcriptionId = call.world.randomLong();
    return new Api.messages.TranscribedAudio({ transcriptionId, text: 'This is what the voice message says.' });
  });
}

/**
 * The part of an edit that sent and scheduled messages have in common. A missing message leaves
 * the text alone, while an empty one asks for it to be cleared.
 */
type Edit = { message?: string; media?: Api.TypeInputMedia; entities?: Api.TypeMessageEntity[]; noWebpage?: boolean };

/** The question stays as it was asked, so that nobody takes the message for an edited one. */
function endsPoll(message: MessageRow, { media }: Edit): message is MessageRow & { media: Api.MessageMediaPoll } {
  // Both sides must be polls, and the type guard then lets applyEdit write to the stored poll
  // without a cast.
  const isPoll = media instanceof Api.InputMediaPoll && message.media instanceof Api.MessageMediaPoll;
  return isPoll && Boolean(media.poll.closed);
}

function applyEdit(call: Call, message: MessageRow, edit: Edit): void {
  if (endsPoll(message, edit)) {
    // Only the flag is set; any text or entities in the same request are ignored.
    message.media.poll.closed = true;
    return;
  }
  const { message: text, media, entities, noWebpage } = edit;
  if (text !== undefined) {
    // An empty caption is fine on a message with media. This check and the next throw before the
    // text is written.
    if (!text.trim() && !message.media) throw badRequest('MESSAGE_EMPTY');
    // Formatting on either side counts as a possible change, so bold text sent again unchanged is
    // accepted.
    if (text === message.text && !media && !entities?.length && !message.entities?.length)
      throw badRequest('MESSAGE_NOT_MODIFIED');
    message.text = text;
    message.entities = completeEntities(text, entities);
    // A preview follows the text, so it is worked out anew or removed; a photo, file or poll must
    // survive a change of its caption.
    if (!message.media || message.media instanceof Api.MessageMediaWebPage)
      message.media = noWebpage ? undefined : previewOf(text);
  }
  // The fields of the accepted media are laid over the row last, and so win over a preview.
  if (media) Object.assign(message, acceptMedia(call, media));
}

function editScheduled(call: Call, peer: PeerKey, request: Api.messages.EditMessage): Api.Updates {
  const { world, news, userId } = call;
  const row = world.scheduled.get(`${userId}/${request.id}`);
  // An unknown id gives undefined, which differs from any peer, so this one test also covers
  // missing rows.
  if (row?.message.to !== peer) throw badRequest('MESSAGE_ID_INVALID');
  applyEdit(call, row.message, request);
  // The time of sending and the date shown on the message must stay equal, and both have to be set
  // before the row is armed again.
  row.sendAt = row.message.date = request.scheduleDate!;
  world.scheduled.changed(`${userId}/${request.id}`);
  call.server.armScheduled(row);
  news.tell(userId, new Api.UpdateNewScheduledMessage({ message: messageView(world, userId, row.message) }));
  return news.answer(userId);
}

/** Takes messages out of the given boxes and tells the boxes' owners; gives the count for the caller's own. */
function deleteCopies(call: Call, messages: MessageRow[], boxesOf: (message: MessageRow) => BoxKey[]): number {
  const { world, news, userId } = call;
  const idsByBox = new Map<BoxKey, number[]>();
  for (const message of messages) {
    for (const box of boxesOf(message)) {
      // The id has to be read before removeCopy, because the update must name it. Boxes without a
      // copy are passed over.
      const id = message.ids.get(box);
      if (id === undefined) continue;
      idsByBox.set(box, [...(idsByBox.get(box) ?? []), id]);
      world.removeCopy(message, box);
    }
  }
  // Updates go out once all copies are gone, one for each box, and the sequence moves by the
  // number of messages in it.
  for (const [box, ids] of idsByBox) {
    const ptsCount = ids.length;
    news.sequenced(box, ptsCount, (pts) =>
      isChannel(box)
        ? new Api.UpdateDeleteChannelMessages({ channelId: idOf(box), messages: ids, pts, ptsCount })
        : new Api.UpdateDeleteMessages({ messages: ids, pts, ptsCount }),
    );
  }
  // Picks the channel's box or the caller's own. If three copies leave the caller's box and two
  // another's, the result is 3; if nothing was removed, it is 0.
  return [...idsByBox].find(([box]) => isChannel(box) || box === userKey(userId))?.[1].length ?? 0;
}

function setPinned(call: Call, messages: MessageRow[], isPinned: boolean): void {
  const { world, news } = call;
  const idsByBox = new Map<BoxKey, { peer: PeerKey; ids: number[] }>();
  for (const message of messages) {
    // An unpinned message has no flag at all, so undefined is stored in place of false.
    message.isPinned = isPinned || undefined;
    world.messages.changed(message.uid);
    for (const [box, id] of message.ids) {
      // The chat is looked up for each box, since the two sides of a private chat see a different
      // peer.
      const entry = idsByBox.get(box) ?? { peer: world.peerOf(message, box), ids: [] };
      entry.ids.push(id);
      idsByBox.set(box, entry);
    }
  }
  for (const [box, { peer, ids }] of idsByBox) {
    // All ids of a box share one update and one step of pts, unlike deletions, which take a step
    // for each message.
    news.sequenced(box, 1, (pts) => {
      const fields = { pinned: isPinned, messages: ids, pts, ptsCount: 1 };
      if (isChannel(box)) return new Api.UpdatePinnedChannelMessages({ ...fields, channelId: idOf(box) });
      return new Api.UpdatePinnedMessages({ ...fields, peer: toPeer(peer) });
    });
  }
}

function checkMayPin(call: Call, peer: PeerKey): void {
  const group = call.world.group(peer);
  // Without a group row this is a private chat, where both sides may pin.
  if (!group) return;
  const mayPin = group.isBroadcast
    ? hasAdminRight(group, call.userId, 'editMessages')
    : mayAsMember(group, call.userId, 'pinMessages', call.world.now());
  if (!mayPin) throw badRequest('CHAT_ADMIN_REQUIRED');
}

function noteHeard({ world, news, userId }: Call, messages: MessageRow[]): void {
  for (const message of messages) {
    // Gives true only if the caller still had this content unread.
    let isChanged = message.unreadContent.delete(userId);
    // Reactions are news to the author alone, so only the author's visit marks them as seen. Every
    // reaction is cleared, while isChanged remembers whether one was unread.
    if (message.senderId === userId) {
      for (const reaction of message.reactions) {
        isChanged ||= reaction.isUnread;
        reaction.isUnread = false;
      }
    }
    // Repeating a request therefore sends nothing and leaves pts where it is.
    if (!isChanged) continue;
    world.messages.changed(message.uid);

    // The author sees that the message was played.
    const readers = [userId, message.senderId].filter((id, i, all) => all.indexOf(id) === i);
    // Caller and author are told once each, or just once if they are the same person.
    for (const readerId of readers) {
      const box = world.boxOf(readerId, message.to);
      const id = message.ids.get(box);
      if (id === undefined) continue;
      // The channel's sequence is shared by all its members, so what one person has read is told
      // to that reader directly. In other boxes it takes one step of pts for each message.
      if (isChannel(box)) {
        news.tell(readerId, new Api.UpdateChannelReadMessagesContents({ channelId: idOf(box), messages: [id] }));
      } else {
        news.sequenced(box, 1, (pts) => new Api.UpdateReadMessagesContents({ messages: [id], pts, ptsCount: 1 }));
      }
    }
  }
}

function isGroupAdmin({ world, userId }: Call, peer: PeerKey): boolean {
  const group = world.group(peer);
  // A private chat has no group and gives false.
  return Boolean(group && hasAdminRight(group, userId, 'deleteMessages'));
}
