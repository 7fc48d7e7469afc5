/*
 * Loads the sponsored messages of a channel and reports to the server when one of them is seen or
 * clicked. Both reports name the message by its `random` string, which is turned into the bytes
 * that the protocol expects.
 */
import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel } from '../../builders/input/inputPeers';
import { toAppSponsoredMessage } from '../../builders/messages/sponsoredMessages';
import { textToBytes } from '../../bytes';
import { invokeRequest } from '../../client';
import { takePeers } from '../answeredPeers';

export async function fetchSponsoredMessages({ chat }: { chat: PeerReference }) {
  const answer = await invokeRequest(new Api.channels.GetSponsoredMessages({ channel: toInputChannel(chat) }));
  // The class check also covers a missing answer and the protocol's separate type for an empty
  // one. Callers get undefined in all these cases and never an empty list.
  if (!(answer instanceof Api.messages.SponsoredMessages) || !answer.messages.length) return undefined;

  return { messages: answer.messages.map(toAppSponsoredMessage), ...takePeers(answer) };
}

export async function viewSponsoredMessage({ chat, random }: { chat: PeerReference; random: string }) {
  const channel = toInputChannel(chat);
  const request = new Api.channels.ViewSponsoredMessage({ channel, randomId: textToBytes(random) });
  // A failed report stays silent, and the caller learns nothing about the outcome.
  await invokeRequest(request, { shouldIgnoreErrors: true });
}

export async function clickSponsoredMessage({ chat, random }: { chat: PeerReference; random: string }) {
  const channel = toInputChannel(chat);
  const request = new Api.channels.ClickSponsoredMessage({ channel, randomId: textToBytes(random) });
  return invokeRequest(request, { shouldIgnoreErrors: true });
}
