/*
 * Carries a message from the request to the answer. addressing checks the rights and builds a
 * draft with target, author and reply, sendAll posts or schedules the finished drafts, and answer
 * pairs the client's random ids with the ids the messages got. once can wrap such a run so that a
 * repeated request doesn't send twice. Drafts point to other messages by uid, while clients know
 * them by an id within a box, which message.ids holds for each box.
 */
import { Api } from '../../schema';
import { messageView } from '../../views/messageViews';
import { type BannedRight, hasAdminRight } from '../../views/rights';
import { idOf, toPeer, userKey } from '../../world/peers';
import { createMessage, type Draft, GENERAL_TOPIC_ID, post } from '../../world/posting';
import type { GroupRow, MessageRow, PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { messageOf, peerOf } from '../inputs';
import type { Call } from '../registry';
import { checkPremiumContent, noteUse } from '../stickers/usage';
import { storyOf } from '../stories/lists';
import { speakerOf } from './speakers';
import { checkMayWrite } from './writingRights';

export type Sending = {
  peer: Api.TypeInputPeer;
  replyTo?: Api.TypeInputReplyTo;
  scheduleDate?: number;
  sendAs?: Api.TypeInputPeer;
  silent?: boolean;
  clearDraft?: boolean;
  updateStickersetsOrder?: boolean;
};

const REMEMBERED_ANSWERS = 10_000;

export type SentMessage = { message: MessageRow; randomId: bigint };

/**
 * Runs a request only once. A client that has lost the answer sends the request again, and then gets the first answer.
 */
export function once(call: Call, randomId: bigint, run: () => Api.TypeUpdates): Api.TypeUpdates {
  const { sentAnswers } = call.world;
  // The caller's id is part of the key because two users may pick the same random number.
  const name = `${call.userId}/${randomId}`;
  const known = sentAnswers.get(name);
  if (known) return known;
  // If run throws, nothing is stored, so a repeated request is tried again in full.
  const result = sentAnswers.set(name, run());
  if (sentAnswers.size > REMEMBERED_ANSWERS) {
    // The first entry is taken as the oldest. Removing one is enough, as a call adds at most one.
    const [[oldest]] = sentAnswers.entries();
    sentAnswers.delete(oldest);
  }
  return result;
}

/** Finds out where a message goes and who is shown as its author. Fails if the caller may not write there. */
export function addressing(
  call: Call,
  { peer: input, replyTo, sendAs, silent, scheduleDate }: Sending,
  ...rights: BannedRight[]
): Draft {
  const { world, userId } = call;
  const to = peerOf(call, input);
  for (const right of rights) checkMayWrite(call, to, right, Boolean(scheduleDate));
  const group = world.group(to);
  // The sender is the caller in any case, but the author shown varies: the caller in a private
  // chat, the channel itself in a broadcast, and in a group whoever speakerOf settles on.
  const draft: Draft = {
    to,
    senderId: userId,
    from: !group ? userKey(userId) : group.isBroadcast ? to : speakerOf(call, group, sendAs),
    isSilent: silent || undefined,
    postAuthor:
      group?.isBroadcast && group.hasSignatures ? `${call.user.firstName} ${call.user.lastName}`.trim() : undefined,
  };
  // Must come before the topic check, which reads the thread that replyOf has put into the draft.
  if (replyTo instanceof Api.InputReplyToMessage) Object.assign(draft, replyOf(call, to, replyTo));
  if (group?.isForum) checkTopicIsOpen(call, group, draft.threadUid);
  if (replyTo instanceof Api.InputReplyToStory && replyTo.userId instanceof Api.InputUser) {
    const { storyId, userId: author } = replyTo;
    draft.storyReply = { userId: idOf(storyOf(call, userKey(author.userId), storyId).peer), storyId };
  }
  return draft;
}

/** In a closed topic, only its author and admins who manage topics can write. */
function checkTopicIsOpen({ world, userId }: Call, group: GroupRow, threadUid: number | undefined): void {
  const root = threadUid === undefined ? undefined : world.messages.get(threadUid);
  // Topics are stored under the group's id and the id that their first message has in the group. A
  // draft without a thread belongs to the general topic.
  const topic = world.topics.get(`${group.id}/${root?.ids.get(group.key) ?? GENERAL_TOPIC_ID}`);
  // A topic without an entry counts as open.
  const mayWrite = !topic?.isClosed || topic.from === userKey(userId) || hasAdminRight(group, userId, 'manageTopics');
  if (!mayWrite) throw badRequest('TOPIC_CLOSED');
}

function replyOf(call: Call, to: PeerKey, replyTo: Api.InputReplyToMessage): Partial<Draft> {
  const { replyToMsgId, topMsgId, replyToPeerId, quoteText, quoteEntities } = replyTo;
  const { world, userId } = call;
  // A reply to another chat names its peer and is looked up there. Otherwise the id is read in the
  // caller's own box, and a message that isn't found leaves the draft without a reply instead of
  // failing.
  const target = replyToPeerId
    ? messageOf(call, peerOf(call, replyToPeerId), replyToMsgId)
    : world.messageAt(world.boxOf(userId, to), replyToMsgId);
  const quote = quoteText ? { text: quoteText, entities: quoteEntities } : undefined;
  const group = world.group(to);
  // Threads exist in channels and supergroups, so other chats need just the reply and the quote.
  if (!group?.isChannel) return { replyToUid: target?.uid, quote };

  const top = topMsgId && topMsgId > 0 ? world.messageAt(to, topMsgId) : undefined;
  // A message from another chat can be answered here, but its thread must not carry over.
  const isInThread = target?.to === to;
  // A thread named by the client wins. Otherwise the reply joins the target's thread, or starts
  // one at the target: a target with uid 40 in thread 12 gives 12, and one with uid 40 outside any
  // thread gives 40.
  const threadUid = top?.uid ?? (isInThread ? (target.threadUid ?? target.uid) : undefined);
  // In a forum, a thread whose first message opened no topic belongs to the general topic, and the
  // draft then carries no thread.
  const isGeneral =
    group.isForum &&
    threadUid !== undefined &&
    !world.topics.has(`${group.id}/${world.messages.get(threadUid)?.ids.get(to)}`);
  return {
    // The general topic has no first message that its own could answer.
    replyToUid: group.isForum && replyToMsgId === GENERAL_TOPIC_ID ? undefined : target?.uid,
    threadUid: isGeneral || (group.isForum && topMsgId === 1) ? undefined : threadUid,
    quote,
  };
}

export function sendAll(
  call: Call,
  { peer: input, replyTo, scheduleDate, clearDraft, updateStickersetsOrder }: Sending,
  drafts: { draft: Draft; randomId: bigint }[],
): SentMessage[] {
  const { world, news } = call;
  const peer = peerOf(call, input);
  // All drafts are checked before the first is sent, so one that is refused keeps the whole album
  // back and leaves the saved draft alone.
  for (const { draft } of drafts) checkPremiumContent(call, draft);
  if (clearDraft) dropDraft(call, peer, replyTo instanceof Api.InputReplyToMessage ? replyTo.topMsgId : undefined);
  // A scheduled message takes the time of sending as its date.
  const sent = drafts.map(({ draft, randomId }) => ({
    message: scheduleDate ? schedule(call, peer, { ...draft, date: scheduleDate }) : post(world, news, draft),
    randomId,
  }));
  for (const { draft } of drafts) noteUse(call, draft, updateStickersetsOrder);
  // Scheduled messages haven't been sent yet, so they aren't reported here.
  if (!scheduleDate) call.server.noteSent(sent.map(({ message }) => message));
  return sent;
}

function dropDraft({ world, news, userId }: Call, peer: PeerKey, topMsgId: number | undefined): void {
  const dialog = world.openDialog(userId, peer);
  // Without a saved draft there is nothing to clear, and clients are spared an update.
  if (!(topMsgId ? dialog.topicDrafts.get(topMsgId) : dialog.draft)) return;
  if (topMsgId) dialog.topicDrafts.delete(topMsgId);
  else dialog.draft = undefined;
  world.dialogChanged(dialog);
  const draft = new Api.DraftMessageEmpty({ date: world.now() });
  news.tell(userId, new Api.UpdateDraftMessage({ peer: toPeer(peer), topMsgId, draft }));
}

function schedule(call: Call, peer: PeerKey, draft: Draft): MessageRow {
  const { world, news, userId } = call;
  const message = createMessage(world, draft);
  // Scheduled messages are numbered per user across all chats, apart from the ids of posted
  // messages.
  const id = world.nextNumber(`scheduled/${userId}`);
  // Just the caller's box gets an id. It has to be set before the function returns, because answer
  // looks it up there.
  message.ids.set(world.boxOf(userId, peer), id);
  const row = { id, userId, message, sendAt: message.date };
  world.scheduled.set(`${userId}/${id}`, row);
  call.server.armScheduled(row);
  news.tell(userId, new Api.UpdateNewScheduledMessage({ message: messageView(world, userId, message) }));
  return message;
}

/** Clients learn first which of their local messages got which id, and then get the messages. */
export function answer(call: Call, sent: SentMessage[]): Api.Updates {
  const ids = sent.map(({ message, randomId }) => {
    // Read from the caller's own box, since the same message can have other ids in the boxes of
    // others.
    const id = message.ids.get(call.world.boxOf(call.userId, message.to));
    return new Api.UpdateMessageID({ id, randomId });
  });
  return call.news.answer(call.userId, ...ids);
}
