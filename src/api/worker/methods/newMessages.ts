import { Api, type TlRequest } from '../../kordex';
import { invokeRequest } from '../client';
import { processUpdate } from '../updates/manager';

/**
 * For messages that the page does not show before they are sent; gives the id. The confirmation that the page has the
 * message already would keep it out of its chat, and those with the same id out of theirs.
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
