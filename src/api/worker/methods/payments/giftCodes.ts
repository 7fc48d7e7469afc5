/*
 * Looks up giveaways and gift codes and redeems a code. Both lookups pass an empty answer straight
 * through `answer &&`, so nothing is converted unless the server sent something.
 */
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toAppGiftCodeInfo, toAppGiveawayInfo } from '../../builders/premium';
import { invokeRequest } from '../../client';
import { takePeers } from '../answeredPeers';

export async function fetchGiveawayInfo({ peer, messageId }: { peer: PeerReference; messageId: number }) {
  const request = new Api.payments.GetGiveawayInfo({ peer: toInputPeer(peer), msgId: messageId });
  const answer = await invokeRequest(request, { isAskedFor: true });
  return answer && toAppGiveawayInfo(answer);
}

export async function checkGiftCode({ slug }: { slug: string }) {
  // An unknown code, such as a mistyped one, ends as `undefined`, which the caller has to handle.
  const answer = await invokeRequest(new Api.payments.CheckGiftCode({ slug }), { shouldIgnoreErrors: true });
  return answer && { code: toAppGiftCodeInfo(answer), ...takePeers(answer) };
}

export function applyGiftCode({ slug }: { slug: string }) {
  return invokeRequest(new Api.payments.ApplyGiftCode({ slug }), { shouldReturnTrue: true });
}
