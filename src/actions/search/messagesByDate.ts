import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal } from '../../global';
import { selectCurrentChat, selectCurrentMessageList, selectIsCurrentMessageList } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Jumps to the first message of the open chat or topic that isn't older than `timestamp` (in seconds). */
    searchMessagesByDate: { timestamp: number; tabId?: number };
  }
}

addActionHandler('searchMessagesByDate', async (global, actions, { timestamp, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  const list = selectCurrentMessageList(global, tabId);
  if (!chat || !list) return;

  const { threadId } = list;
  const messageId = await callApi('findFirstMessageIdAfterDate', { chat, threadId, timestamp });
  // The user may have opened another chat or topic in the meantime.
  if (messageId && selectIsCurrentMessageList(getGlobal(), list, tabId)) {
    actions.focusMessage({ chatId: chat.id, threadId, messageId, tabId });
  }
});
