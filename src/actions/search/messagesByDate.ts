import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal } from '../../global';
import { selectCurrentChat } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Goes to the first message of the open chat that is not older than the time, which is in seconds. */
    searchMessagesByDate: { timestamp: number; tabId?: number };
  }
}

addActionHandler('searchMessagesByDate', async (global, actions, { timestamp, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  const messageId = chat && (await callApi('findFirstMessageIdAfterDate', { chat, timestamp }));
  // Whoever has opened another chat meanwhile stays there.
  if (messageId && selectCurrentChat(getGlobal(), tabId)?.id === chat.id) {
    actions.focusMessage({ chatId: chat.id, messageId, tabId });
  }
});
