/*
 * Sends bot commands as plain text messages through the outbox. Both actions need an open message
 * list and do nothing without one, even if a chat is given.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { removeBlockedUser } from '../../global/reducers';
import {
  selectBot,
  selectChat,
  selectCurrentMessageList,
  selectDraft,
  selectSendAsPeer,
  selectThreadReplyInfo,
} from '../../global/selectors';
import type { AppChat, AppInputReplyInfo } from '../../shared/types';
import { queueMessages } from '../messages/outbox';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Sends the command to the bots of the open chat, or of the given one. */
    sendBotCommand: { command: string; chatId?: string; tabId?: number };
    /** Unblocks the bot and sends the start command again. */
    restartBot: { chatId: string; tabId?: number };
  }
}

addActionHandler('sendBotCommand', (global, actions, { command, chatId, tabId }) => {
  const current = selectCurrentMessageList(global, tabId);
  const chat = current && selectChat(global, chatId ?? current.chatId);
  if (!chat) return;

  const draft = selectDraft(global, chat.id, current.threadId);
  const replyInfo = selectThreadReplyInfo(global, chat.id, current.threadId, draft?.replyInfo);
  // `replyInfo` has been read already, so the command keeps the reply while the input loses it.
  actions.resetDraftReplyInfo({ tabId });
  actions.clearWebPagePreview({ tabId });
  sendText(chat, command, replyInfo);
});

addActionHandler('restartBot', async (global, _actions, { chatId, tabId }) => {
  const current = selectCurrentMessageList(global, tabId);
  const chat = current && selectChat(global, current.chatId);
  const bot = selectBot(global, chatId);
  // The call comes last in the condition, so nothing is unblocked unless both the open chat and
  // the bot are known.
  if (!chat || !bot || !(await callApi('unblockUser', { user: bot }))) return;

  // The `global` passed to the handler is outdated after the wait. Writing it back would undo
  // changes made in the meantime.
  setGlobal(removeBlockedUser(getGlobal(), bot.id));
  sendText(chat, '/start');
});

/**
 * The text doesn't come from the input, so `shouldKeepDraft` protects what the user has typed
 * there.
 */
function sendText(chat: AppChat, text: string, replyInfo?: AppInputReplyInfo) {
  queueMessages([{ chat, text, replyInfo, sendAs: selectSendAsPeer(getGlobal(), chat.id), shouldKeepDraft: true }]);
}
