import { selectChat, selectPaymentInputInvoice } from '../../global/selectors';
import type { GlobalState, InputInvoice } from '../../global/types';

/** The invoice as the server knows it. Nothing when its chat is gone. */
export function toInvoiceReference(global: GlobalState, { slug, chatId, messageId }: InputInvoice) {
  if (slug !== undefined) return { slug };
  const chat = selectChat(global, chatId);
  return chat && { chat, messageId };
}

/** Whether the answer to something asked for this invoice still concerns the window: it may be at another one by now. */
export function isStillAtInvoice(global: GlobalState, invoice: InputInvoice, tabId?: number) {
  return isSameInvoice(selectPaymentInputInvoice(global, tabId), invoice);
}

type InvoiceName = { slug?: string; chatId?: string; messageId?: number };

export function isSameInvoice(one: InvoiceName | undefined, { slug, chatId, messageId }: InvoiceName) {
  if (!one) return false;
  return slug ? one.slug === slug : Boolean(messageId) && one.chatId === chatId && one.messageId === messageId;
}
