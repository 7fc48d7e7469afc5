import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal } from '../../global';
import { selectCurrentChat } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Jumps to the first message of the open chat that isn't older than `timestamp` (in seconds). */
    searchMessagesByDate: { timestamp: number; tabId?: number };
  }
}

addActionHandler('searchMessagesByDate', async (global, actions, { timestamp, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  const messageId = chat && (await callApi('findFirstMessageIdAfterDate', { chat, timestamp }));
  // The user may have opened another chat in the meantime.
  if (messageId && selectCurrentChat(getGlobal(), tabId)?.id === chat.id) {
    actions.focusMessage({ chatId: chat.id, messageId, tabId });
  }
});
