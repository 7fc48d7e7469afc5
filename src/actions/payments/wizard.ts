import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import {
  addUsers,
  clearPayment,
  replacePaymentStep,
  setInvoiceInfo,
  setPaymentForm,
  updatePayment,
} from '../../global/reducers';
import { selectPaymentFormId, selectPaymentInputInvoice, selectTabRecord } from '../../global/selectors';
import type { InputInvoice, PaymentError } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { PaymentStep } from '../../shared/enums';
import { beginWaiting } from '../ui/beginWaiting';
import { withWaitNotice } from '../ui/waitNotice';
import { isSameInvoice, toInvoiceReference } from './invoiceReference';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens an invoice from a message, or from a link by its slug. */
    openInvoice: InputInvoice & { tabId?: number };
    closePaymentModal: { tabId?: number } | undefined;
    setPaymentStep: { step?: PaymentStep; tabId?: number };
    addPaymentError: { error: PaymentError; tabId?: number };
    clearPaymentError: { tabId?: number } | undefined;
  }
}

addActionHandler('openInvoice', async (global, _actions, payload) => {
  const { tabId, isExtendedMedia } = payload;
  const reference = toInvoiceReference(global, payload);
  if (!reference) return;

  // Answers for earlier invoices are ignored from now on.
  setGlobal(updatePayment(clearPayment(global, tabId), { inputInvoice: payload }, tabId));
  const isWanted = beginWaiting(tabId);
  const request = callApi('getPaymentForm', reference);
  // Buttons of messages have their own loading state, so only links need a notice.
  const answer = await (payload.slug ? withWaitNotice(request, tabId) : request);
  const isRefused = Boolean(answer) && !(await isWanted());
  let newGlobal = getGlobal();
  // The window may show another invoice by now. After a double click, the first form stays.
  const isAwaited = isSameInvoice(selectPaymentInputInvoice(newGlobal, tabId), payload);
  if (!isAwaited || selectPaymentFormId(newGlobal, tabId)) return;
  if (!answer || isRefused) {
    // The code that has opened the invoice, such as a web app, may be waiting for the result.
    const status = isRefused ? 'cancelled' : 'failed';
    setGlobal(updatePayment(clearPayment(newGlobal, tabId), { status }, tabId));
    return;
  }

  const { form, invoice, users } = answer;
  newGlobal = setPaymentForm(addUsers(newGlobal, indexByKey(users, 'id')), form, tabId);
  newGlobal = replacePaymentStep(setInvoiceInfo(newGlobal, invoice, tabId), PaymentStep.Checkout, tabId);
  setGlobal(updatePayment(newGlobal, { isPaymentModalOpen: true, status: 'cancelled', isExtendedMedia }, tabId));
});

addActionHandler('closePaymentModal', (global, _actions, payload) => {
  const { tabId } = payload ?? {};
  // `status` is kept, because the code that has opened the invoice reads the result from it.
  const { status, formId, runningRequest } = selectTabRecord(global, tabId)?.payment ?? {};
  // Without a connection, the payment would be sent much later, when the user no longer expects it.
  if (formId && runningRequest === 'payment') void callApi('cancelPayment', formId);
  return updatePayment(clearPayment(global, tabId), { status }, tabId);
});

addActionHandler('setPaymentStep', (global, _actions, { step = PaymentStep.Checkout, tabId }) =>
  // The confirmation page of the bank is only valid for one payment.
  updatePayment(global, { step, confirmPaymentUrl: undefined }, tabId),
);

addActionHandler('addPaymentError', (global, _actions, { error, tabId }) =>
  updatePayment(global, { status: 'failed', error }, tabId),
);

addActionHandler('clearPaymentError', (global, _actions, payload) =>
  updatePayment(global, { error: undefined }, payload?.tabId),
);
