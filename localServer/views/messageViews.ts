/*
 * Turns stored messages into what one reader gets to see. `messageView` finds the message's id in
 * the reader's box first, since a message without one doesn't exist for that reader, and then
 * gathers the parts that differ: reactions, replies, the reply header and poll results. The rows
 * are only read, so one row can serve many readers. Several of the parts are exported and can also
 * be made on their own.
 */
import { omitAbsentFields } from '../../src/shared/collections';
import { Api } from '../schema';
import { channelKey, toPeer, userKey } from '../world/peers';
import type { MessageRow, PeerKey, ReactionRow } from '../world/types';
import type { World } from '../world/world';

const RECENT_REACTIONS = 3;

/** Makes the message as this reader sees it. Ids, reactions and votes differ between readers. */
export function messageView(world: World, viewerId: bigint, message: MessageRow): Api.TypeMessage {
  const box = world.boxOf(viewerId, message.to);
  const id = message.ids.get(box);
  // The message has no id in this reader's box, so there is none to report.
  if (id === undefined) return new Api.MessageEmpty({ id: 0 });

  const group = world.group(message.to);
  const isPost = Boolean(group?.isBroadcast);
  // Messages that somebody has forwarded to themselves are not shown as their own.
  const isKept = message.forward && message.to === userKey(viewerId);
  // Shared by service messages and ordinary ones. Posts of a broadcast name no sender, but service
  // messages there do.
  const common = {
    out: message.senderId === viewerId && !isKept,
    mentioned: message.mentioned.has(viewerId),
    mediaUnread: message.unreadContent.has(viewerId) || undefined,
    silent: message.isSilent,
    post: isPost,
    id,
    fromId: isPost && !message.action ? undefined : toPeer(message.from),
    peerId: toPeer(world.peerOf(message, box)),
    replyTo: replyHeader(world, viewerId, message),
    date: message.date,
  };
  // Service messages end here, so they carry no text, media or reactions.
  if (message.action) return new Api.MessageService({ ...common, action: message.action });

  const fields = omitAbsentFields({
    fromScheduled: message.fromScheduled,
    pinned: isPinnedFor(viewerId, message),
    noForwards: group?.protectsContent,
    fwdFrom: message.forward,
    viaBotId: message.viaBotId,
    message: message.text,
    media: mediaView(viewerId, message),
    replyMarkup: message.markup,
    entities: message.entities?.length ? message.entities : undefined,
    views: message.views,
    forwards: message.forwards,
    replies: repliesView(world, viewerId, message),
    editDate: message.editDate,
    postAuthor: message.postAuthor,
    groupedId: message.groupedId,
    reactions: message.reactions.length ? reactionsView(viewerId, message) : undefined,
    // The engine is slow to add fields behind a spread, and the server makes no other object as often, so the spread
    // stands last.
    ...common,
  });
  return new Api.Message(fields);
}

/**
 * A message can be pinned for everybody, or just for the users in `pinnedAloneBy`.
 */
export function isPinnedFor(viewerId: bigint, { isPinned, pinnedAloneBy }: MessageRow): boolean {
  return Boolean(isPinned || pinnedAloneBy?.has(viewerId));
}

export function reactionsView(viewerId: bigint, message: MessageRow): Api.MessageReactions {
  const own = userKey(viewerId);
  // Grouped by name, because two equal reactions can be different objects, which a map would keep
  // apart as keys.
  const counts = new Map<string, { reaction: Api.TypeReaction; count: number; chosenOrder?: number }>();
  let chosen = 0;
  for (const { reaction, peer } of message.reactions) {
    const name = reactionName(reaction);
    const entry = counts.get(name) ?? { reaction, count: 0 };
    entry.count++;
    // Numbers the reader's own reactions from 0 in the order of the rows. If the rows are a heart
    // by the reader, a thumb by somebody else and a thumb by the reader, the heart gets 0 and the
    // thumb 1. Reactions that the reader didn't choose have no number.
    if (peer === own) entry.chosenOrder = chosen++;
    counts.set(name, entry);
  }
  // Subscribers of a channel can't see each other's names.
  const showsNames = message.views === undefined;
  // Sorting is stable, so reactions with equal counts stay in the order of their first use. The
  // recent ones are the last three rows, turned round: of five rows, the fifth, fourth and third.
  return new Api.MessageReactions({
    canSeeList: showsNames,
    results: [...counts.values()].sort((a, b) => b.count - a.count).map((entry) => new Api.ReactionCount(entry)),
    recentReactions: showsNames
      ? message.reactions
          .slice(-RECENT_REACTIONS)
          .reverse()
          .map((row) => reactionView(viewerId, message, row))
      : undefined,
  });
}

/**
 * Only the author of the message sees a reaction as unread, whoever else looks at it.
 */
export function reactionView(viewerId: bigint, message: MessageRow, row: ReactionRow): Api.MessagePeerReaction {
  return new Api.MessagePeerReaction({
    big: row.isBig,
    unread: row.isUnread && message.senderId === viewerId,
    my: row.peer === userKey(viewerId),
    peerId: toPeer(row.peer),
    date: row.date,
    reaction: row.reaction,
  });
}

/**
 * Gives the key under which `reactionsView` counts. `reactionNamed` turns it back into a reaction.
 */
export function reactionName(reaction: Api.TypeReaction): string {
  if (reaction instanceof Api.ReactionEmoji) return reaction.emoticon;
  return reaction instanceof Api.ReactionCustomEmoji ? String(reaction.documentId) : '';
}

export function reactionNamed(name: string): Api.TypeReaction {
  // Five digits or more mean the id of a custom emoji: `12345` becomes one, while `1234` is taken
  // as an emoticon. The id goes through `BigInt`, since a number would lose digits of long ids.
  if (/^-?\d{5,}$/.test(name)) return new Api.ReactionCustomEmoji({ documentId: BigInt(name) });
  return new Api.ReactionEmoji({ emoticon: name });
}

/** The number of comments on a channel post, or of replies in a group. */
export function repliesView(world: World, viewerId: bigint, message: MessageRow): Api.MessageReplies | undefined {
  const group = world.group(message.to);
  if (!group?.isChannel) return undefined;
  const hasComments = group.isBroadcast;
  // Comments on a post are messages of the linked group, not of the channel.
  const linked = hasComments && group.linkedId ? world.group(channelKey(group.linkedId)) : undefined;
  if (hasComments && (!linked || message.discussionUid === undefined)) return undefined;

  // From here on, ids must come from the chat that holds the replies: the linked group for a post,
  // otherwise the message's own chat.
  const box = linked?.key ?? message.to;
  const thread = world.histories
    .threadOf(message.discussionUid ?? message.uid)
    .map((uid) => world.messages.get(uid))
    .filter((reply) => reply?.ids.has(box));
  // A group message without replies gets no field. A post that can be commented on gets one with a
  // count of 0.
  if (!hasComments && !thread.length) return undefined;

  // A set keeps the place of an author's first reply. Replies by A, B, A, C and D give A, B, C, D,
  // and so the result D, C, B.
  const authors = [...new Set<PeerKey>(thread.map((reply) => reply!.from))].slice(-3).reverse();
  // Read marks of threads are kept under the id that the root has in this box, hence the lookup.
  const root = world.messages.get(message.discussionUid ?? message.uid)?.ids.get(box) ?? 0;
  return new Api.MessageReplies({
    comments: hasComments,
    replies: thread.length,
    recentRepliers: hasComments && authors.length ? authors.map(toPeer) : undefined,
    channelId: linked?.id,
    maxId: thread.at(-1)?.ids.get(box),
    readMaxId: world.dialog(viewerId, box)?.topicReads.get(root),
  });
}

function replyHeader(world: World, viewerId: bigint, message: MessageRow): Api.TypeMessageReplyHeader | undefined {
  // A reply to a story takes precedence, and needs no message ids.
  if (message.storyReply) return new Api.MessageReplyStoryHeader(message.storyReply);
  if (message.replyToUid === undefined && message.threadUid === undefined) return undefined;

  const box = world.boxOf(viewerId, message.to);
  // The check above ensures that one of the two uids is set. A message that is in a thread but
  // answers nothing in particular counts as a reply to the root.
  const target = world.placesOf(message.replyToUid ?? message.threadUid!);
  const root = message.threadUid === undefined ? undefined : world.placesOf(message.threadUid);
  const rootId = root?.ids.get(box);
  const isTopic = Boolean(world.group(message.to)?.isForum && rootId);
  // If the target has no id in this box, the header points to the root of the thread instead.
  const replyToMsgId = target?.ids.get(box) ?? rootId;
  if (target && replyToMsgId === undefined && target.to !== message.to) {
    // The message answers one in another chat.
    return new Api.MessageReplyHeader({
      forumTopic: isTopic,
      quote: Boolean(message.quote),
      replyToMsgId: [...target.ids.values()][0],
      replyToTopId: rootId,
      replyToPeerId: toPeer(target.to),
      quoteText: message.quote?.text,
      quoteEntities: message.quote?.entities,
    });
  }
  // The root is named only if it isn't the target itself: a reply to 40 in thread 12 has both ids,
  // a reply to 12 just that one.
  return new Api.MessageReplyHeader({
    forumTopic: isTopic,
    quote: Boolean(message.quote),
    replyToMsgId,
    replyToTopId: rootId !== replyToMsgId ? rootId : undefined,
    quoteText: message.quote?.text,
    quoteEntities: message.quote?.entities,
  });
}

/** Shows readers their own vote in a poll. */
function mediaView(viewerId: bigint, message: MessageRow): Api.TypeMessageMedia | undefined {
  // The stored poll is shared by its readers, so the results go into a new object. Other media are
  // passed on as they are.
  const { media } = message;
  if (!(media instanceof Api.MessageMediaPoll)) return media;
  return new Api.MessageMediaPoll({ poll: media.poll, results: pollResultsView(viewerId, message) });
}

/** Results are hidden until the reader has voted or the poll is closed. */
export function pollResultsView(viewerId: bigint, { media, ballot }: MessageRow): Api.PollResults {
  if (!(media instanceof Api.MessageMediaPoll) || !ballot) return new Api.PollResults();
  const { poll } = media;
  const own = ballot.votes.get(viewerId)?.options ?? [];
  // A vote without options doesn't count as having voted.
  const mayKnow = own.length > 0 || Boolean(poll.closed);
  // Options are byte arrays, and `===` would only tell whether they are the same object.
  const includes = (options: Uint8Array[], option: Uint8Array) =>
    options.some((choice) => Buffer.from(choice).equals(option));
  const votes = [...ballot.votes];

  // The number of voters is visible to everybody, even while the results are hidden. Someone who
  // chose two answers counts once in it but under both answers, so the answers can add up to more
  // than the total.
  return new Api.PollResults({
    totalVoters: votes.length,
    recentVoters: poll.publicVoters ? votes.slice(-3).map(([userId]) => toPeer(userKey(userId))) : undefined,
    solution: mayKnow ? ballot.solution : undefined,
    solutionEntities: mayKnow ? ballot.solutionEntities : undefined,
    results: mayKnow
      ? poll.answers.map(
          ({ option }) =>
            new Api.PollAnswerVoters({
              option,
              chosen: includes(own, option),
              correct: includes(ballot.correct, option),
              voters: votes.filter(([, { options }]) => includes(options, option)).length,
            }),
        )
      : undefined,
  });
}
