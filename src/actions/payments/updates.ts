import { getTranslateFunction } from '../../app/localization';
import { IS_ON_WEB_APP_HOST } from '../../framework';
import { closeInvoice, updatePayment } from '../../global/reducers';
import { selectChatMessage, selectPaymentInputInvoice } from '../../global/selectors';
import type { GlobalState, InputInvoice } from '../../global/types';
import { formatCurrency } from '../../shared/formats/numberFormats';
import { addUpdateHandler } from '../addUpdateHandler';

addUpdateHandler((global, actions, update) => {
  if (update['@type'] !== 'updatePaymentStateCompleted') return undefined;

  const { slug } = update;
  const translate = getTranslateFunction();
  let newGlobal = global;
  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    const inputInvoice = selectPaymentInputInvoice(global, tabId);
    const invoice = inputInvoice && selectMessageInvoice(global, inputInvoice);
    if (invoice) {
      const amount = formatCurrency(invoice.amount, invoice.currency, translate.code);
      actions.showNotification({ message: translate('PaymentInfoHint', [amount, invoice.title]), tabId });
    }

    if (!IS_ON_WEB_APP_HOST) newGlobal = closeInvoice(newGlobal, tabId);
    const isOther = slug && inputInvoice?.slug && inputInvoice.slug !== slug;
    if (!isOther) newGlobal = updatePayment(newGlobal, { status: 'paid' }, tabId);
  }
  return newGlobal;
});

function selectMessageInvoice(global: GlobalState, { chatId, messageId }: InputInvoice) {
  return chatId && messageId ? selectChatMessage(global, chatId, messageId)?.content.invoice : undefined;
}
