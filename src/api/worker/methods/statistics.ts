/*
 * Requests the statistics of channels, groups, messages and stories and turns the answers into
 * records for the page. Each exported method converts the chat into the input form its request
 * needs and passes `dcId` on to `invokeRequest`, so that the request goes to the data centre that
 * has the figures. A request without an answer gives its empty result straight back to the caller.
 * The lists of public forwards come in pages, which `toPageRecords` completes.
 */
import { Api } from '../../kordex';
import { type PeerReference, toInputChannel, toInputPeer } from '../builders/input/inputPeers';
import {
  toAppChannelStatistics,
  toAppGroupStatistics,
  toAppPostStatistics,
  toAppPublicForwards,
  toGraphRecord,
} from '../builders/statistics';
import { invokeRequest } from '../client';
import { takePeers, takeUsers } from './answeredPeers';

/**
 * The limit sent for each page of forwards, for messages and stories alike.
 */
const FORWARDS_PAGE = 50;

/** The data centre that has the statistics. Its id is in the chat's full info. */
type WithDataCentre = { dcId?: number };
type MessagePlace = WithDataCentre & { chat: PeerReference; messageId: number };
type StoryPlace = WithDataCentre & { chat: PeerReference; storyId: number };

export async function fetchChannelStatistics({ chat, dcId }: WithDataCentre & { chat: PeerReference }) {
  const request = new Api.stats.GetBroadcastStats({ channel: toInputChannel(chat) });
  const answer = await invokeRequest(request, { dcId });
  // The empty `users` gives this result the same shape as that of `fetchGroupStatistics`.
  return answer && { stats: toAppChannelStatistics(answer), users: [] };
}

export async function fetchGroupStatistics({ chat, dcId }: WithDataCentre & { chat: PeerReference }) {
  const request = new Api.stats.GetMegagroupStats({ channel: toInputChannel(chat) });
  const answer = await invokeRequest(request, { dcId });
  return answer && { users: takeUsers(answer.users), stats: toAppGroupStatistics(answer) };
}

export async function fetchMessageStatistics({ chat, messageId, dcId }: MessagePlace) {
  const channel = toInputChannel(chat);
  const answer = await invokeRequest(new Api.stats.GetMessageStats({ channel, msgId: messageId }), { dcId });
  return answer && toAppPostStatistics(answer);
}

export async function fetchStoryStatistics({ chat, storyId, dcId }: StoryPlace) {
  const peer = toInputPeer(chat);
  const answer = await invokeRequest(new Api.stats.GetStoryStats({ peer, id: storyId }), { dcId });
  return answer && toAppPostStatistics(answer);
}

/** Loads a chart by its token. With `x`, loads the details of that point. */
export async function fetchStatisticsAsyncGraph({
  token,
  x,
  isPercentage,
  dcId,
}: WithDataCentre & { token: string; x?: number; isPercentage?: boolean }) {
  // The check is for `undefined` and not for a falsy value, so that 0 counts as a point too. The
  // protocol takes a bigint: 1_700_000_000_000 becomes 1_700_000_000_000n. `BigInt` throws on a
  // fraction, so `x` has to be whole.
  const request = new Api.stats.LoadAsyncGraph({ token, x: x === undefined ? undefined : BigInt(x) });
  const graph = await invokeRequest(request, { dcId });
  return graph && toGraphRecord(graph, isPercentage);
}

export async function fetchMessagePublicForwards({
  chat,
  messageId,
  dcId,
  offset = '',
}: MessagePlace & { offset?: string }) {
  const request = new Api.stats.GetMessagePublicForwards({
    channel: toInputChannel(chat),
    msgId: messageId,
    offset,
    limit: FORWARDS_PAGE,
  });
  const answer = await invokeRequest(request, { dcId });
  return answer && { forwards: toAppPublicForwards(answer), ...toPageRecords(answer) };
}

export async function fetchStoryPublicForwards({ chat, storyId, dcId, offset = '' }: StoryPlace & { offset?: string }) {
  const request = new Api.stats.GetStoryPublicForwards({
    peer: toInputPeer(chat),
    id: storyId,
    offset,
    limit: FORWARDS_PAGE,
  });
  const answer = await invokeRequest(request, { dcId });
  // The list is called `publicForwards` here but `forwards` for messages, so callers can't treat
  // the two results alike.
  return answer && { publicForwards: toAppPublicForwards(answer), ...toPageRecords(answer) };
}

/**
 * Adds the peers, the total and the position of the next page. To go on, a caller passes
 * `nextOffset` back as `offset`.
 */
function toPageRecords(answer: Api.stats.PublicForwards) {
  return { ...takePeers(answer), count: answer.count, nextOffset: answer.nextOffset };
}
