/*
 * Applies updates from the server to the payment windows of all tabs that they concern. Each kind
 * of update has its own function, which selects the windows, starts notifications or other actions
 * for them, and returns the new global. A completed payment is matched by its invoice, whereas
 * bank confirmations and errors are matched by the request that is running. An address that can't
 * be used for the bank's page is handled like a declined payment.
 */
import { getPaymentFieldError, isPaymentFailureError } from '../../app/errors/apiErrorTexts';
import { toOutsideAddress } from '../../app/links/toOutsideAddress';
import { getTranslateFunction, translate } from '../../app/localization';
import { IS_ON_WEB_APP_HOST } from '../../framework';
import type { AppActions } from '../../global/actionPayloads';
import { clearPayment, closeInvoice, updatePayment } from '../../global/reducers';
import type { GlobalState, PaymentState } from '../../global/types';
import { PaymentStep } from '../../shared/enums';
import { formatCurrency } from '../../shared/formats/numberFormats';
import type { AppError, AppUpdateOf } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';
import { isSameInvoice } from './invoiceReference';

/** Updates about payments don't contain the window to which they belong, so it is found by its running request. */
addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updatePaymentStateCompleted':
      return completePayment(global, actions, update);
    case 'updatePaymentVerificationNeeded':
      return askBank(global, actions, update.url);
    case 'error':
      return tellError(global, actions, update.error);
    default:
      return undefined;
  }
});

function completePayment(global: GlobalState, actions: AppActions, paid: AppUpdateOf<'updatePaymentStateCompleted'>) {
  const translate = getTranslateFunction();
  let newGlobal = global;
  // The windows and their invoices are read from the original `global`, while the changes collect
  // in `newGlobal`, so closing one window doesn't affect the search.
  for (const tabId of findWindows(global, ({ inputInvoice }) => isSameInvoice(inputInvoice, paid))) {
    const { invoice } = global.byTabId[tabId].payment;
    if (invoice) {
      // The invoice's own amount is only the fallback for an update without one.
      const amount = formatCurrency(paid.amount ?? invoice.amount, invoice.currency, translate.code);
      actions.showNotification({ message: translate('PaymentInfoHint', [amount, invoice.title]), tabId });
    }
    // On the web app host the window stays open and only gets the new status.
    if (!IS_ON_WEB_APP_HOST) newGlobal = closeInvoice(newGlobal, tabId);
    newGlobal = updatePayment(newGlobal, { status: 'paid' }, tabId);
  }
  return newGlobal;
}

function askBank(global: GlobalState, actions: AppActions, url: string) {
  const confirmPaymentUrl = toOutsideAddress(url);
  if (!confirmPaymentUrl) return failPayments(global, actions);

  // Without a running request, the order is idle again and later errors no longer find this
  // window. The completed payment still does, through its invoice.
  const changes = { confirmPaymentUrl, step: PaymentStep.ConfirmPayment, runningRequest: undefined };
  return findPayingWindows(global).reduce((newGlobal, tabId) => updatePayment(newGlobal, changes, tabId), global);
}

function tellError(global: GlobalState, actions: AppActions, error: AppError) {
  // 'ADDRESS_CITY_INVALID', for example, leads to the field 'city'.
  const fieldError = getPaymentFieldError(error);
  if (fieldError) {
    for (const tabId of findWindows(global, ({ runningRequest }) => runningRequest === 'orderInfo')) {
      // Always a new object, so that the form also notices a repeated error.
      actions.addPaymentError({ error: { ...fieldError }, tabId });
      // The field with the error may be on another screen than the button that was pressed.
      actions.setPaymentStep({ step: PaymentStep.ShippingInfo, tabId });
    }
  }
  return isPaymentFailureError(error) ? failPayments(global, actions) : undefined;
}

function failPayments(global: GlobalState, actions: AppActions) {
  // Passing the global from window to window keeps the changes of all of them. If no window is
  // paying, it is returned unchanged.
  return findPayingWindows(global).reduce((newGlobal, tabId) => {
    actions.showNotification({ message: translate('The payment was declined'), tabId });
    // The code that has opened the invoice, such as a web app, reads the result from `status`.
    return updatePayment(clearPayment(newGlobal, tabId), { status: 'failed' }, tabId);
  }, global);
}

const findPayingWindows = (global: GlobalState) =>
  findWindows(global, ({ runningRequest }) => runningRequest === 'payment');

function findWindows({ byTabId }: GlobalState, isConcerned: (payment: PaymentState) => boolean) {
  // `flatMap` drops the empty arrays, which leaves just the ids of the matching tabs.
  return Object.values(byTabId).flatMap(({ id, payment }) => (isConcerned(payment) ? id : []));
}
