/*
 * Votes in polls, closes them and loads who has voted, with one request to the server for each
 * call. Option ids are strings in the page but bytes in a vote and in the request for voters, so
 * `textToBytes` converts them on the way out.
 */
import type { AppPoll } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toInputMediaPoll } from '../../builders/input/inputText';
import { textToBytes } from '../../bytes';
import { invokeRequest } from '../../client';
import { peerIdOfPeer } from '../../peerIds';
import { takePeers } from '../answeredPeers';

/** Votes in a poll. Without options, the vote is withdrawn. */
export async function sendPollVote({
  chat,
  messageId,
  options,
}: {
  chat: PeerReference;
  messageId: number;
  options: string[];
}) {
  const answer = await invokeRequest(
    new Api.messages.SendVote({
      peer: toInputPeer(chat),
      msgId: messageId,
      options: options.map(textToBytes),
    }),
  );
  return Boolean(answer);
}

/**
 * A poll is closed by an edit that sends it again with the flag `true`. The answer isn't passed
 * on, so the caller can't tell whether it worked.
 */
export async function closePoll({ chat, messageId, poll }: { chat: PeerReference; messageId: number; poll: AppPoll }) {
  await invokeRequest(
    new Api.messages.EditMessage({
      peer: toInputPeer(chat),
      id: messageId,
      media: toInputMediaPoll(poll, true),
    }),
  );
}

/**
 * Loads one page of voters; `nextOffset` is the `offset` for the following one. An empty `option`
 * or `offset` is sent as undefined. `shouldResetVoters` doesn't go to the server but is handed
 * back unchanged.
 */
export async function loadPollOptionResults({
  chat,
  messageId,
  option,
  offset,
  limit,
  shouldResetVoters,
}: {
  chat: PeerReference;
  messageId: number;
  option?: string;
  offset?: string;
  limit?: number;
  shouldResetVoters?: boolean;
}) {
  const answer = await invokeRequest(
    new Api.messages.GetPollVotes({
      peer: toInputPeer(chat),
      id: messageId,
      option: option ? textToBytes(option) : undefined,
      offset: offset || undefined,
      limit,
    }),
  );
  if (!answer) return undefined;

  const { count, votes, nextOffset } = answer;
  return {
    count,
    votes: votes.map(({ peer, date }) => ({ peerId: peerIdOfPeer(peer), date })),
    ...takePeers(answer),
    nextOffset,
    shouldResetVoters,
  };
}
