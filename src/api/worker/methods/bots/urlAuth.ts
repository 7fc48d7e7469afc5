/*
 * Signs the user in to a website with their account, from a button in a message or from a plain
 * link. Either way has two steps, a request and then an acceptance, and all four functions pass
 * their answer through takeResult. The request steps ignore errors, the acceptances don't.
 */
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toAppUrlAuthResult } from '../../builders/settings';
import { invokeRequest } from '../../client';
import { queueUpdate } from '../../updates/queue';

/**
 * Identifies the button for both steps, so the acceptance has to name the same chat, message and
 * button as the request.
 */
type LoginButton = { chat: PeerReference; messageId: number; buttonId: number };

function toButtonFields({ chat, messageId, buttonId }: LoginButton) {
  return { peer: toInputPeer(chat), msgId: messageId, buttonId };
}

export async function requestBotUrlAuth(button: LoginButton) {
  return takeResult(
    await invokeRequest(new Api.messages.RequestUrlAuth(toButtonFields(button)), { shouldIgnoreErrors: true }),
  );
}

export async function acceptBotUrlAuth({ isWriteAllowed, ...button }: LoginButton & { isWriteAllowed?: boolean }) {
  const request = new Api.messages.AcceptUrlAuth({ ...toButtonFields(button), writeAllowed: isWriteAllowed });
  return takeResult(await invokeRequest(request));
}

export async function requestLinkUrlAuth({ url }: { url: string }) {
  return takeResult(await invokeRequest(new Api.messages.RequestUrlAuth({ url }), { shouldIgnoreErrors: true }));
}

export async function acceptLinkUrlAuth({ url, isWriteAllowed }: { url: string; isWriteAllowed?: boolean }) {
  return takeResult(await invokeRequest(new Api.messages.AcceptUrlAuth({ url, writeAllowed: isWriteAllowed })));
}

/**
 * No answer stays undefined. Only a result of the type "request" queues an update, because it is
 * the one in which the user is still to be asked.
 */
function takeResult(answer: Api.TypeUrlAuthResult | undefined) {
  const result = answer && toAppUrlAuthResult(answer);
  // The page asks the user by the bot's name, so it needs the bot's record first.
  if (result?.type === 'request') queueUpdate({ '@type': 'updateUser', id: result.bot.id, user: result.bot });
  return result;
}
