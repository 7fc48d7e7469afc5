import { selectChat } from '../../global/selectors';
import type { GlobalState, InputInvoice } from '../../global/types';

/** Returns the invoice in the form that requests need, or nothing if its chat no longer exists. */
export function toInvoiceReference(global: GlobalState, { slug, chatId, messageId }: InputInvoice) {
  if (slug !== undefined) return { slug };
  const chat = selectChat(global, chatId);
  return chat && { chat, messageId };
}

type InvoiceName = { slug?: string; chatId?: string; messageId?: number };

export function isSameInvoice(one: InvoiceName | undefined, { slug, chatId, messageId }: InvoiceName) {
  if (!one) return false;
  const isSameMessage = Boolean(messageId) && one.chatId === chatId && one.messageId === messageId;
  return isSameMessage || (Boolean(slug) && one.slug === slug);
}
