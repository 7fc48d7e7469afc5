import { Api, type TlRequest } from '../../kordex';
import { invokeRequest } from '../client';
import { processUpdate } from '../updates/manager';

/**
 * Sends a message that the page doesn't show beforehand, and returns its id. The server's update with the id is left
 * out: it would mark the message as known, and the page would never get it.
 */
export async function sendNewMessage(request: TlRequest<Api.TypeUpdates>) {
  const answer = await invokeRequest(request, { shouldIgnoreUpdates: true });
  if (!answer) return undefined;

  let id: number | undefined;
  if ('updates' in answer) {
    id = answer.updates.find((update) => update instanceof Api.UpdateMessageID)?.id;
    answer.updates = answer.updates.filter((update) => !(update instanceof Api.UpdateMessageID));
  }
  processUpdate(answer);
  return id;
}
