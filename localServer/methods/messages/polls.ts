import { Api } from '../../schema';
import { pollResultsView } from '../../views/messageViews';
import { withPeers } from '../../views/peerViews';
import { toPeer, userKey } from '../../world/peers';
import { badRequest } from '../failure';
import { messageOf, pageOf, peerOf } from '../inputs';
import type { On } from '../registry';

/** The votes in polls. */
export function addPollMethods(on: On): void {
  on(Api.messages.SendVote, ({ peer: input, msgId, options }, call) => {
    const { world, news, userId } = call;
    const message = messageOf(call, peerOf(call, input), msgId);
    const { media, ballot } = message;
    if (!(media instanceof Api.MessageMediaPoll) || !ballot) throw badRequest('MESSAGE_POLL_INVALID');
    if (media.poll.closed) throw badRequest('MESSAGE_POLL_CLOSED');
    if (media.poll.quiz && ballot.votes.has(userId)) throw badRequest('REVOTE_NOT_ALLOWED');
    if (options.length > 1 && !media.poll.multipleChoice) throw badRequest('OPTIONS_TOO_MUCH');

    if (options.length) ballot.votes.set(userId, { options, date: world.now() });
    else ballot.votes.delete(userId);
    world.messages.changed(message.uid);
    for (const readerId of world.audience(message.to, message.senderId)) {
      const results = pollResultsView(readerId, message);
      news.tell(readerId, new Api.UpdateMessagePoll({ pollId: media.poll.id, poll: media.poll, results }));
    }
    return news.answer(userId);
  });

  on(Api.messages.GetPollVotes, ({ peer: input, id, option, offset, limit }, call) => {
    const { world, userId } = call;
    const { ballot } = messageOf(call, peerOf(call, input), id);
    const rows = [...(ballot?.votes ?? [])].filter(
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
