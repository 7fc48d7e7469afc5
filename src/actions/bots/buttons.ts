import { callApi } from '../../app/callApi';
import { isDeepLink } from '../../app/links/parseDeepLink';
import { translate } from '../../app/localization';
import { addActionHandler } from '../../global';
import type { AppActions } from '../../global/actionPayloads';
import { getMainUsername } from '../../global/helpers';
import { selectChatMessage, selectCurrentChat, selectCurrentMessageList, selectUser } from '../../global/selectors';
import { GAME_PRIZE_URL_PREFIX } from '../../shared/constants';
import type { AppAttachMenuPeerType, AppChat, AppKeyboardButton } from '../../shared/types';
import { beginWaiting } from '../ui/beginWaiting';
import { PopupManager } from './popupManager';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Handles a press on a button that a bot has added below a message or to its keyboard. */
    clickBotInlineButton: { messageId: number; button: AppKeyboardButton; tabId?: number };
    /** Starts an inline query to the bot in another chat, or in the open one. */
    switchBotInline: {
      query: string;
      isSamePeer?: boolean;
      /** Identifies the bot if `botId` is missing. */
      messageId?: number;
      botId?: string;
      /** The types of chats that the user can choose from. */
      filter?: AppAttachMenuPeerType[];
      /** A page starts the query, without a press of the user in the client. */
      isFromOutside?: boolean;
      tabId?: number;
    };
  }
}

const GAME_WINDOW_FEATURES = 'popup,width=800,height=600';
let popupManager: PopupManager | undefined;

addActionHandler('clickBotInlineButton', (global, actions, { messageId, button, tabId }) => {
  const messageList = selectCurrentMessageList(global, tabId);
  const chat = selectCurrentChat(global, tabId);
  const message = chat && selectChatMessage(global, chat.id, messageId);
  switch (button.type) {
    case 'command':
      actions.sendBotCommand({ command: button.text, tabId });
      break;
    case 'url':
      // Links to places in the messenger open without a question, because the user has pressed the button for that.
      // Only other websites need a confirmation.
      if (isDeepLink(button.url)) actions.openParlevoxLink({ url: button.url, tabId });
      else actions.openUrl({ url: button.url, tabId });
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
    case 'callback':
      if (chat) void handleCallbackButton(actions, { chat, messageId, data: button.data, tabId });
      break;
    case 'game':
      if (chat) void handleCallbackButton(actions, { chat, messageId, isGame: true, tabId });
      break;
    case 'requestPhone': {
      const user = global.currentUserId ? selectUser(global, global.currentUserId) : undefined;
      if (!user || !messageList) return;
      const { id: userId, phoneNumber = '', firstName = '', lastName = '' } = user;
      actions.showDialog({ data: { phoneNumber, firstName, lastName, userId, messageList }, tabId });
      break;
    }
    case 'simpleWebView':
      if (message?.senderId) {
        const { url, text: buttonText } = button;
        actions.requestSimpleWebView({ url, botId: message.senderId, buttonText, tabId });
      }
      break;
    case 'webView': {
      const botId = message?.viaBotId ?? message?.senderId;
      if (!botId) return;
      const { url, text: buttonText } = button;
      const { chatId: peerId, threadId } = messageList!;
      actions.requestWebView({ url, botId, peerId, threadId, buttonText, tabId });
      break;
    }
    case 'urlAuth': {
      const { url, buttonId } = button;
      if (chat) actions.requestBotUrlAuth({ chatId: chat.id, messageId, buttonId, url, tabId });
      break;
    }
  }
});

type Callback = { chat: AppChat; messageId: number; data?: string; isGame?: boolean; tabId?: number };

async function handleCallbackButton(actions: AppActions, { chat, messageId, data, isGame = false, tabId }: Callback) {
  const { id: chatId, accessHash } = chat;
  if (isGame) {
    popupManager ??= new PopupManager(GAME_WINDOW_FEATURES, () =>
      actions.showNotification({ message: translate('Allow browser to open popup window'), tabId }),
    );
    popupManager.preOpenIfNeeded();
  }

  const isWanted = beginWaiting(tabId);
  const answer = await callApi('answerCallbackButton', { chatId, accessHash, messageId, data, isGame });
  const { alert, message, url } = answer ?? {};
  const isPrize = Boolean(isGame && !alert && !message && url?.startsWith(GAME_PRIZE_URL_PREFIX));
  if (isGame && !isPrize) popupManager!.cancelPreOpen();
  if (message && !alert) {
    actions.showNotification({ message, tabId });
    return;
  }

  if (!(alert || url) || !(await isWanted())) {
    if (isPrize) popupManager!.cancelPreOpen();
    return;
  }
  if (alert) actions.showDialog({ data: { message: message || translate('Error') }, tabId });
  else if (isPrize) popupManager!.open(url!);
  else if (isGame) actions.openGame({ url: url!, chatId, messageId, tabId });
  // Nobody could read this address before pressing, so the user is asked if others would notice what it does.
  else actions.openUrl({ url: url!, tabId });
}

addActionHandler('switchBotInline', (global, actions, payload) => {
  const { query, isSamePeer, messageId, filter, isFromOutside, tabId } = payload;
  const current = selectCurrentMessageList(global, tabId);
  const message = current && messageId ? selectChatMessage(global, current.chatId, messageId) : undefined;
  const botId = payload.botId ?? message?.viaBotId ?? message?.senderId;
  const bot = botId ? selectUser(global, botId) : undefined;
  const username = bot && getMainUsername(bot);
  if (!username) return;

  // The web app may be open while there is no open chat. Then the user has to choose one.
  const target = isSamePeer && current ? { chatId: current.chatId, threadId: current.threadId } : undefined;
  const text = `@${username} ${query}`;
  actions.openChatWithDraft({ ...target, text, isInlineQuery: true, isFromOutside, filter, tabId });
});
