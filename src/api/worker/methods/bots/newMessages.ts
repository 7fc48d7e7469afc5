import { Api } from '../../../kordex';
import { invokeRequest } from '../../client';
import { processUpdate } from '../../updates/manager';

/**
 * For messages that the page does not show before they are sent. The confirmation that it has them already, with which
 * the answer begins, would keep them out of the chat.
 */
export async function sendNewMessage(request: Api.messages.StartBot | Api.messages.SendInlineBotResult) {
  const answer = await invokeRequest(request, { shouldIgnoreUpdates: true });
  if (!answer) return;

  if ('updates' in answer) {
    answer.updates = answer.updates.filter((update) => !(update instanceof Api.UpdateMessageID));
  }
  processUpdate(answer);
}
