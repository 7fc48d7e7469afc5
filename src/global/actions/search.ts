import { callApi } from '../../app/callApi';
import { addActionHandler } from '..';
import { selectCurrentChat } from '../selectors';

export interface SearchActions {
  /** Goes to the first message of the open chat that is not older than the time, which is in seconds. */
  searchMessagesByDate: { timestamp: number; tabId?: number };
}

addActionHandler('searchMessagesByDate', async (global, actions, { timestamp, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  const messageId = chat && (await callApi('findFirstMessageIdAfterDate', { chat, timestamp }));
  if (messageId) actions.focusMessage({ chatId: chat.id, messageId, tabId });
});
