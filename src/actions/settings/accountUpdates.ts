/*
 * Applies server updates about sticker sets, notification settings, two-factor setup and payments
 * to the global state. Each case passes the incoming state through a reducer and returns the
 * result, and updates of other types return undefined. Only a completed payment also calls an
 * action, to notify the tabs. The two helpers with several steps thread one state through them, so
 * that no step loses the change before it.
 */
import { getTranslateFunction } from '../../app/localization';
import { IS_ON_WEB_APP_HOST } from '../../framework';
import type { AppActions } from '../../global/actionPayloads';
import {
  addNotifyException,
  closeInvoice,
  mergeTwoFaSettings,
  updateChatEntry,
  updateNotifyDefaults,
  updatePayment,
  updateStickerSetEntry,
  updateTopicEntry,
} from '../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectNotifyExceptions,
  selectPaymentInputInvoice,
} from '../../global/selectors';
import type { GlobalState, InputInvoice } from '../../global/types';
import { formatCurrency } from '../../shared/formats/numberFormats';
import type { AppUpdateOf } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateStickerSet':
      return updateStickerSetEntry(global, update.id, update.stickerSet);
    case 'updateNotifySettings':
      return updateNotifyDefaults(global, update.peerType, update.isSilent, update.shouldShowPreviews);
    case 'updateNotifyExceptions':
      return applyNotifyException(global, update);
    case 'updateTopicNotifyExceptions':
      return updateTopicEntry(global, update.chatId, update.topicId, { isMuted: update.isMuted });
    case 'updateTwoFaStateWaitCode':
      return mergeTwoFaSettings(global, { isLoading: false, waitingEmailCodeLength: update.length });
    case 'updateTwoFaError':
      return mergeTwoFaSettings(global, { error: update.message });
    case 'updatePaymentStateCompleted':
      return applyCompletedPayment(global, actions, update.slug);
    default:
      return undefined;
  }
});

function applyNotifyException(global: GlobalState, update: AppUpdateOf<'updateNotifyExceptions'>) {
  // The type tag and the chat id are taken out here, so that only the settings themselves end up
  // in the stored exception.
  const { '@type': _name, chatId, ...exception } = update;
  // The exception is stored even for a chat that isn't in the state. Only the chat's own `isMuted`
  // is skipped then.
  const newGlobal = selectChat(global, chatId)
    ? updateChatEntry(global, chatId, { isMuted: exception.isMuted })
    : global;
  // Only the chat's whole settings name the end of the mute. Muting alone leaves previews as hidden as they were.
  const stored = 'muteUntil' in exception ? undefined : selectNotifyExceptions(global)[chatId];
  return addNotifyException(newGlobal, chatId, { ...stored, ...exception });
}

function applyCompletedPayment(global: GlobalState, actions: AppActions, slug: string | undefined) {
  const translate = getTranslateFunction();
  let newGlobal = global;
  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    // Reads from `global`, not `newGlobal`, so that closing the invoice below can't affect which
    // invoice a tab had.
    const inputInvoice = selectPaymentInputInvoice(global, tabId);
    const invoice = inputInvoice && selectMessageInvoice(global, inputInvoice);
    if (invoice) {
      const amount = formatCurrency(invoice.amount, invoice.currency, translate.code);
      actions.showNotification({ message: translate('PaymentInfoHint', [amount, invoice.title]), tabId });
    }

    if (!IS_ON_WEB_APP_HOST) newGlobal = closeInvoice(newGlobal, tabId);
    // Tabs count as paying something else only if both slugs are known and differ. With `a` paid,
    // a tab on `b` keeps its status, while a tab without a slug is set to paid.
    const isOther = slug && inputInvoice?.slug && inputInvoice.slug !== slug;
    if (!isOther) newGlobal = updatePayment(newGlobal, { status: 'paid' }, tabId);
  }
  return newGlobal;
}

/**
 * Gives undefined for invoices that don't come from a message, so these get no notification.
 */
function selectMessageInvoice(global: GlobalState, { chatId, messageId }: InputInvoice) {
  return chatId && messageId ? selectChatMessage(global, chatId, messageId)?.content.invoice : undefined;
}
