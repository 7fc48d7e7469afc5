/*
 * Loads a receipt together with its users and shows it in one tab, unless the wait for it was
 * given up, and removes it again on request.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addUsers, setReceipt, updatePayment } from '../../global/reducers';
import { selectChat, selectChatMessage } from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { beginWaiting } from '../ui/beginWaiting';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the receipt for the invoice in this message. */
    getReceipt: { receiptMessageId: number; chatId: string; messageId: number; tabId?: number };
    clearReceipt: { tabId?: number } | undefined;
  }
}

addActionHandler('getReceipt', async (global, _actions, { receiptMessageId, chatId, messageId, tabId }) => {
  const chat = selectChat(global, chatId);
  const isWanted = beginWaiting(tabId);
  // For an unknown chat, no request is sent and the action ends below.
  const answer = chat && (await callApi('getReceipt', chat, receiptMessageId));
  if (!answer || !(await isWanted())) return;

  // The state is read again because it may have changed during the request. Building on the old
  // `global` would undo those changes.
  const newGlobal = addUsers(getGlobal(), indexByKey(answer.users, 'id'));
  setGlobal(setReceipt(newGlobal, answer.receipt, selectChatMessage(newGlobal, chatId, messageId), tabId));
});

addActionHandler('clearReceipt', (global, _actions, payload) =>
  updatePayment(global, { receipt: undefined }, payload?.tabId),
);
