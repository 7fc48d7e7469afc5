import type { TlObject } from '../tl';
import type { PendingRequest } from './pendingRequest';

const ORDERED_REQUESTS = new Set([
  'messages.SendMessage',
  'messages.SendMedia',
  'messages.SendMultiMedia',
  'messages.ForwardMessages',
  'messages.SendInlineBotResult',
  'messages.EditMessage',
]);

/**
 * Keeps messages to a chat in the order in which they were written, and edits too, also when one of them is
 * sent again or the connection breaks in between. Each request names the last unfinished one, and the server
 * runs it after that. In the same way, requests for chats wait for the one for the account's state.
 * Otherwise, updates between the two could get lost.
 */
export class SendingOrder {
  readonly #lastByChat = new Map<string, PendingRequest>();

  #lastState?: PendingRequest;

  join(pending: PendingRequest) {
    const { request } = pending;
    if (request.className === 'updates.GetState') this.#lastState = pending;
    if (request.className === 'messages.GetDialogs') pending.after = this.#lastState;
    if (!ORDERED_REQUESTS.has(request.className)) return;

    const chat = describeDestination(request);
    pending.after = this.#lastByChat.get(chat);
    this.#lastByChat.set(chat, pending);
    void pending.finished.promise.then(() => {
      if (this.#lastByChat.get(chat) === pending) this.#lastByChat.delete(chat);
    });
  }
}

function describeDestination(request: TlObject) {
  const { peer, toPeer = peer } = request as { peer?: TlObject; toPeer?: TlObject };
  return String(toPeer?.getBytes());
}
