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
 * Messages must reach a chat in the order in which they were written, also when one is tried again or the line breaks
 * between them, and of two edits the later must win. So each names the last one that has not come to its end, and the
 * server waits for that.
 *
 * In the same way chats wait for the state from which updates are taken: nobody would tell what came between the two.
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
