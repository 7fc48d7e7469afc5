/*
 * Changes messages that already exist: edits text or media, closes polls, and pins or unpins. A
 * handler resolves the peer, checks what the caller may do, alters the shared rows in world, marks
 * them as changed, and only then sends updates through news. Edits of sent and scheduled messages
 * share applyEdit, and both pin handlers end in setPinned. A message can lie in several boxes
 * under a different id in each, so pin updates are built box by box.
 */
import { Api } from '../../schema';
import { isPinnedFor, messageView } from '../../views/messageViews';
import { hasAdminRight, mayAsMember } from '../../views/rights';
import { completeEntities } from '../../world/entities';
import { idOf, isChannel, isUser, toPeer, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { BoxKey, MessageRow, PeerKey } from '../../world/types';
import { badRequest, forbidden } from '../failure';
import { messageOf, peerOf } from '../inputs';
import { acceptMedia } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { previewOf } from './linkPreviews';
import { thread } from './pages';
import { checkLength } from './writingRights';

type Edit = { message?: string; media?: Api.TypeInputMedia; entities?: Api.TypeMessageEntity[]; noWebpage?: boolean };

/** Editing and pinning messages. */
export function addMessageEditingMethods(on: On): void {
  on(Api.messages.EditMessage, (request, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, request.peer);
    // Scheduled messages live in their own store with their own ids, so they must branch off
    // before messageOf looks among the sent ones. A missing or zero date goes on as an ordinary
    // edit.
    if (request.scheduleDate) return editScheduled(call, peer, request);

    const message = messageOf(call, peer, request.id);
    const group = world.group(peer);
    // Outside broadcast channels only the sender may edit; in a broadcast, an admin with the right
    // may also edit posts of others. Service messages, which carry an action, are refused even to
    // their sender.
    const mayEdit = message.senderId === userId || (group?.isBroadcast && hasAdminRight(group, userId, 'editMessages'));
    if (!mayEdit || message.action) throw forbidden('MESSAGE_AUTHOR_REQUIRED');
    applyEdit(call, message, request);
    // The check still works after applyEdit, since closing a poll leaves message.media in place.
    if (!endsPoll(message, request)) message.editDate = world.now();
    world.messages.changed(message.uid);
    news.message(message, 'edit');
    return news.answer(userId);
  });

  on(Api.messages.UpdatePinnedMessage, ({ peer: input, id, unpin, silent, pmOneside }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    checkMayPin(call, peer);
    const message = messageOf(call, peer, id);
    // The one-sided flag counts only when pinning in a private chat; for groups and for unpinning
    // it is ignored.
    const isAlone = Boolean(!unpin && pmOneside && isUser(peer));
    setPinned(call, [message], !unpin, isAlone);
    if (!unpin && !silent && !isAlone && !world.group(peer)?.isBroadcast) {
      // In a forum the notice has to go into the topic of the pinned message.
      const threadUid = world.group(peer)?.isForum ? message.threadUid : undefined;
      serviceMessage(call, peer, new Api.MessageActionPinMessage(), { replyToUid: message.uid, threadUid });
    }
    return news.answer(userId);
  });

  on(Api.messages.UnpinAllMessages, ({ peer: input, topMsgId }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    checkMayPin(call, peer);
    const box = world.boxOf(userId, peer);
    const ids = topMsgId && topMsgId > 0 ? thread(call, peer, topMsgId).ids : world.histories.idsOf(box, peer);
    const pinned = world.messagesAt(box, ids).filter((message) => isPinnedFor(userId, message));
    setPinned(call, pinned, false);
    // The pts is read after setPinned, which sends one update per box however many messages it
    // covers: five unpinned messages still count as 1, none as 0.
    return new Api.messages.AffectedHistory({ pts: world.box(box).pts, ptsCount: pinned.length ? 1 : 0, offset: 0 });
  });
}

/** A poll is closed by an edit that changes nothing else, and must not be shown as edited. */
function endsPoll(message: MessageRow, { media }: Edit): message is MessageRow & { media: Api.MessageMediaPoll } {
  const isPoll = media instanceof Api.InputMediaPoll && message.media instanceof Api.MessageMediaPoll;
  return isPoll && Boolean(media.poll.closed);
}

function applyEdit(call: Call, message: MessageRow, edit: Edit): void {
  if (endsPoll(message, edit)) {
    message.media.poll.closed = true;
    return;
  }
  const { message: text, media, entities, noWebpage } = edit;
  if (text !== undefined) {
    // Blank text is allowed only as the caption of a message that has media. The checks come
    // before the first assignment, so a refused text leaves the row untouched.
    if (!text.trim() && !message.media) throw badRequest('MESSAGE_EMPTY');
    checkLength(call, text, message.media);
    // Equal text is refused only if neither side has entities; with formatting on either side the
    // edit goes through without a comparison.
    if (text === message.text && !media && !entities?.length && !message.entities?.length)
      throw badRequest('MESSAGE_NOT_MODIFIED');
    message.text = text;
    message.entities = completeEntities(text, entities);
    if (!message.media || message.media instanceof Api.MessageMediaWebPage)
      message.media = noWebpage ? undefined : previewOf(call.world, text);
  }
  // Runs last, so that new media replaces a link preview set just above.
  if (media) Object.assign(message, acceptMedia(call, media));
}

function editScheduled(call: Call, peer: PeerKey, request: Api.messages.EditMessage): Api.Updates {
  const { world, news, userId } = call;
  const row = world.scheduled.get(`${userId}/${request.id}`);
  // Covers both an unknown id, where row is undefined, and an id that belongs to another chat.
  if (row?.message.to !== peer) throw badRequest('MESSAGE_ID_INVALID');
  applyEdit(call, row.message, request);
  row.sendAt = row.message.date = request.scheduleDate!;
  world.scheduled.changed(`${userId}/${request.id}`);
  call.server.armScheduled(row);
  news.tell(userId, new Api.UpdateNewScheduledMessage({ message: messageView(world, userId, row.message) }));
  return news.answer(userId);
}

/** With `isAlone`, a message of a private chat is pinned only for the caller. */
function setPinned(call: Call, messages: MessageRow[], isPinned: boolean, isAlone = false): void {
  const { world, news, userId } = call;
  const idsByBox = new Map<BoxKey, { peer: PeerKey; ids: number[] }>();
  for (const message of messages) {
    if (!isAlone) message.isPinned = isPinned || undefined;
    // Pinning or unpinning for everyone also drops the one-sided pins. A new Set is made, so the
    // old one is not altered.
    message.pinnedAloneBy = isAlone ? new Set(message.pinnedAloneBy).add(userId) : undefined;
    world.messages.changed(message.uid);
    for (const [box, id] of message.ids) {
      // A one-sided pin must not reach the other person's box.
      if (isAlone && box !== userKey(userId)) continue;
      const entry = idsByBox.get(box) ?? { peer: world.peerOf(message, box), ids: [] };
      entry.ids.push(id);
      idsByBox.set(box, entry);
    }
  }
  for (const [box, { peer, ids }] of idsByBox) {
    news.sequenced(box, 1, (pts) => {
      const fields = { pinned: isPinned, messages: ids, pts, ptsCount: 1 };
      if (isChannel(box)) return new Api.UpdatePinnedChannelMessages({ ...fields, channelId: idOf(box) });
      return new Api.UpdatePinnedMessages({ ...fields, peer: toPeer(peer) });
    });
  }
}

function checkMayPin(call: Call, peer: PeerKey): void {
  const group = call.world.group(peer);
  // Private chats have no group row, and so no right to check.
  if (!group) return;
  const mayPin = group.isBroadcast
    ? hasAdminRight(group, call.userId, 'editMessages')
    : mayAsMember(group, call.userId, 'pinMessages', call.world.now());
  if (!mayPin) throw badRequest('CHAT_ADMIN_REQUIRED');
}
