import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { selectChat } from '../../global/selectors';

/** Chats that the user was not in before. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    joinChannel: { chatId: string; tabId?: number };
  }
}

addActionHandler('joinChannel', async (global, actions, { chatId, tabId }) => {
  const { id: channelId, accessHash } = selectChat(global, chatId) ?? {};
  if (!channelId || !accessHash) return;

  try {
    await callApi('joinChannel', { channelId, accessHash });
  } catch (error) {
    const { message } = error as Error;
    if (message === 'CHANNELS_TOO_MUCH') actions.openLimitReachedModal({ limit: 'channels', tabId });
    else actions.showDialog({ data: { message, hasErrorKey: true }, tabId });
  }
});
