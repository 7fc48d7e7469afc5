/*
 * Handles votes, lists of voters and the closing of polls. Votes are kept in the message's
 * `ballot`, which maps a user id to the chosen options and their date, while the poll itself is in
 * the message's media. A vote and a timed closing both end in `pollChanged`, which marks the
 * stored messages as changed and sends fresh results to their readers. It must therefore run after
 * the ballot or the `closed` flag has been updated.
 */
import type { Messenger } from '../../messenger';
import { Api } from '../../schema';
import { pollResultsView } from '../../views/messageViews';
import { withPeers } from '../../views/peerViews';
import { toPeer, userKey } from '../../world/peers';
import type { News } from '../../world/sequence';
import type { MessageRow } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest } from '../failure';
import { messageOf, pageOf, peerOf } from '../inputs';
import type { On } from '../registry';

export function addPollMethods(on: On): void {
  on(Api.messages.SendVote, ({ peer: input, msgId, options }, call) => {
    const { world, news, userId } = call;
    const message = messageOf(call, peerOf(call, input), msgId);
    const { media, ballot } = message;
    if (!(media instanceof Api.MessageMediaPoll) || !ballot) throw badRequest('MESSAGE_POLL_INVALID');
    const { poll } = media;
    if (poll.closed) throw badRequest('MESSAGE_POLL_CLOSED');
    // A quiz vote is final. This also stops its withdrawal, because a request without options
    // passes through here too.
    if (poll.quiz && ballot.votes.has(userId)) throw badRequest('REVOTE_NOT_ALLOWED');
    if (options.length > 1 && !poll.multipleChoice) throw badRequest('OPTIONS_TOO_MUCH');
    // Options are byte arrays, so they are compared by content; `===` would only compare object
    // identity.
    const isKnown = (choice: Uint8Array) => poll.answers.some(({ option }) => Buffer.from(option).equals(choice));
    if (!options.every(isKnown)) throw badRequest('OPTION_INVALID');

    // An empty list passes the checks above, since `every` is true for it, and withdraws the vote.
    // Otherwise the new choice replaces the former one completely.
    if (options.length) ballot.votes.set(userId, { options, date: world.now() });
    else ballot.votes.delete(userId);
    pollChanged(world, news, message);
    return news.answer(userId);
  });

  on(Api.messages.GetPollVotes, ({ peer: input, id, option, offset, limit }, call) => {
    const { world, userId } = call;
    const { media, ballot } = messageOf(call, peerOf(call, input), id);
    if (!(media instanceof Api.MessageMediaPoll) || !ballot) throw badRequest('MESSAGE_POLL_INVALID');
    if (!media.poll.publicVoters) throw badRequest('POLL_VOTE_REQUIRED');
    // Without an option all voters are listed. A voter with several choices still makes one row,
    // and `count` below is the number of rows before paging.
    const rows = [...ballot.votes].filter(
      ([, { options }]) => !option || options.some((choice) => Buffer.from(choice).equals(option)),
    );
    const { page, nextOffset } = pageOf(rows, offset, limit);
    const votes = page.map(([voterId, { date }]) => new Api.MessagePeerVote({ peer: toPeer(userKey(voterId)), date }));
    return new Api.messages.VotesList({
      count: rows.length,
      votes,
      nextOffset,
      ...withPeers(world, userId, votes),
    });
  });
}

/** Sets a timer for polls that have a closing date. */
export function closePollInTime(server: Messenger, message: MessageRow): void {
  const { media } = message;
  if (!(media instanceof Api.MessageMediaPoll) || !media.poll.closeDate || media.poll.closed) return;
  const { poll } = media;
  server.runAt(media.poll.closeDate, () => {
    // The poll may have been closed, or its message deleted, while the timer was waiting, so both
    // are checked again.
    if (poll.closed || !server.world.messages.has(message.uid)) return;
    poll.closed = true;
    server.act((news) => pollChanged(server.world, news, message));
  });
}

function pollChanged(world: World, news: News, message: MessageRow): void {
  if (!(message.media instanceof Api.MessageMediaPoll)) return;
  const { poll } = message.media;
  // A channel post and its copy in the discussion group share their votes, so both have changed.
  const copy = world.messages.get(message.discussionUid ?? message.postUid ?? message.uid) ?? message;
  for (const { uid } of [message, copy]) world.messages.changed(uid);
  const readers = [message, copy].flatMap(({ to, senderId }) => world.audience(to, senderId));
  // Somebody can read both the channel and its discussion group, and for an ordinary message
  // `copy` is the message itself. The set makes sure that each reader gets a single update, with
  // results worked out for that reader.
  for (const readerId of new Set(readers)) {
    const results = pollResultsView(readerId, message);
    news.tell(readerId, new Api.UpdateMessagePoll({ pollId: poll.id, poll, results }));
  }
}
