/*
 * Loads and applies the boosts with which users support a chat, and converts the answers for the
 * page. Results that refer to peers bring those along, so that the page can show them. A request
 * without an answer gives undefined throughout.
 */
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toAppBoostStatus, toAppMyBoost } from '../../builders/premium';
import { invokeRequest } from '../../client';
import { peerIdOf } from '../../peerIds';
import { takePeers, takeUsers } from '../answeredPeers';

const BOOSTERS_PAGE = 20;

export async function fetchMyBoosts() {
  return toMyBoosts(await invokeRequest(new Api.premium.GetMyBoosts()));
}

export async function applyBoost({ chat, slots }: { chat: PeerReference; slots: number[] }) {
  const request = new Api.premium.ApplyBoost({ peer: toInputPeer(chat), slots });
  return toMyBoosts(await invokeRequest(request));
}

/**
 * Loading and applying boosts have the same type of answer, so the list after `applyBoost` can
 * replace the earlier one.
 */
function toMyBoosts(answer: Api.premium.MyBoosts | undefined) {
  return answer && { ...takePeers(answer), boosts: answer.boosts.map(toAppMyBoost) };
}

export async function fetchBoostsStatus({ chat }: { chat: PeerReference }) {
  const request = new Api.premium.GetBoostsStatus({ peer: toInputPeer(chat) });
  const answer = await invokeRequest(request, { isAskedFor: true });
  return answer && toAppBoostStatus(answer);
}

/**
 * Loads one page of boosters. To get the next one, pass the returned `nextOffset` as `offset`.
 */
export async function fetchBoostsList({
  chat,
  offset = '',
  limit = BOOSTERS_PAGE,
}: {
  chat: PeerReference;
  offset?: string;
  limit?: number;
}) {
  const answer = await invokeRequest(new Api.premium.GetBoostsList({ peer: toInputPeer(chat), offset, limit }));
  if (!answer) return undefined;

  // A boost without a user belongs to a gift code that has not been used yet.
  const boosts = answer.boosts.flatMap(({ userId, expires }) =>
    userId === undefined ? [] : [{ boosterId: peerIdOf(userId, 'user'), expires }],
  );
  // `count` comes from the server and also covers boosts that were left out above, so it can be
  // greater than the length of `boosterIds`.
  return {
    count: answer.count,
    users: takeUsers(answer.users),
    boosters: Object.fromEntries(boosts.map(({ boosterId, expires }) => [boosterId, expires])),
    boosterIds: boosts.map(({ boosterId }) => boosterId),
    nextOffset: answer.nextOffset,
  };
}
