import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { getMainUsername } from '../../global/helpers';
import { selectChatMessage, selectCurrentChat, selectCurrentMessageList, selectUser } from '../../global/selectors';
import type { AppAttachMenuPeerType, AppKeyboardButton } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Presses a button that a bot has put below its message, or in place of the keyboard. */
    clickBotInlineButton: { messageId: number; button: AppKeyboardButton; tabId?: number };
    /** Lets the user write to the bot in another chat, or in the open one. */
    switchBotInline: {
      query: string;
      isSamePeer?: boolean;
      /** Tells the bot where it is not named. */
      messageId?: number;
      botId?: string;
      /** The kinds of chats to choose from. */
      filter?: AppAttachMenuPeerType[];
      tabId?: number;
    };
  }
}

addActionHandler('clickBotInlineButton', async (global, actions, { messageId, button, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  switch (button.type) {
    case 'command':
      actions.sendBotCommand({ command: button.text, tabId });
      break;
    case 'url':
      actions.openUrl({ url: button.url, tabId });
      break;
    case 'requestPoll':
      actions.openPollModal({ isQuiz: button.isQuiz, tabId });
      break;
    case 'switchBotInline':
      actions.switchBotInline({ query: button.query, isSamePeer: button.isSamePeer, messageId, tabId });
      break;
    case 'userProfile':
      actions.openChatWithInfo({ id: button.userId, tabId });
      break;
    case 'buy':
      if (chat) actions.openInvoice({ chatId: chat.id, messageId, tabId });
      break;
    case 'receipt': {
      const { receiptMessageId } = button;
      if (chat) actions.getReceipt({ receiptMessageId, chatId: chat.id, messageId, tabId });
      break;
    }
    case 'callback': {
      if (!chat) return;

      const { id: chatId, accessHash } = chat;
      const answer = await callApi('answerCallbackButton', { chatId, accessHash, messageId, data: button.data });
      if (answer?.alert) actions.showDialog({ data: { message: answer.message || 'Error' }, tabId });
      else if (answer?.message) actions.showNotification({ message: answer.message, tabId });
      else if (answer?.url) actions.openUrl({ url: answer.url, tabId });
      break;
    }
  }
});

addActionHandler('switchBotInline', (global, actions, { query, isSamePeer, messageId, filter, tabId, ...payload }) => {
  const current = selectCurrentMessageList(global, tabId);
  if (!current) return;

  const { chatId, threadId } = current;
  const message = messageId ? selectChatMessage(global, chatId, messageId) : undefined;
  const botId = payload.botId ?? message?.viaBotId ?? message?.senderId;
  const bot = botId ? selectUser(global, botId) : undefined;
  const username = bot && getMainUsername(bot);
  if (!username) return;

  const target = isSamePeer ? { chatId, threadId } : undefined;
  actions.openChatWithDraft({ ...target, text: `@${username} ${query}`, filter, tabId });
});
