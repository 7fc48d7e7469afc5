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
import { withWaitNotice } from '../ui/waitNotice';
import { isSameInvoice, toInvoiceReference } from './invoiceReference';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows what has to be paid, from a message or by the name that a link gives. */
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

  // From here on what was asked for another invoice comes too late.
  setGlobal(updatePayment(clearPayment(global, tabId), { inputInvoice: payload }, tabId));
  const request = callApi('getPaymentForm', reference);
  // The button of a message shows by itself that it is at work.
  const answer = await (payload.slug ? withWaitNotice(request, tabId) : request);
  let newGlobal = getGlobal();
  // The window may be at another invoice by now. Who clicked twice gets the form that came first.
  const isAwaited = isSameInvoice(selectPaymentInputInvoice(newGlobal, tabId), payload);
  if (!isAwaited || selectPaymentFormId(newGlobal, tabId)) return;
  if (!answer) {
    // A web app may be waiting for how it ends.
    setGlobal(updatePayment(clearPayment(newGlobal, tabId), { status: 'failed' }, tabId));
    return;
  }

  const { form, invoice, users } = answer;
  newGlobal = setPaymentForm(addUsers(newGlobal, indexByKey(users, 'id')), form, tabId);
  newGlobal = replacePaymentStep(setInvoiceInfo(newGlobal, invoice, tabId), PaymentStep.Checkout, tabId);
  setGlobal(updatePayment(newGlobal, { isPaymentModalOpen: true, status: 'cancelled', isExtendedMedia }, tabId));
});

addActionHandler('closePaymentModal', (global, _actions, payload) => {
  const { tabId } = payload ?? {};
  // Whoever opened the invoice reads from the status how it ended.
  const { status, formId, runningRequest } = selectTabRecord(global, tabId)?.payment ?? {};
  // Without a line it would be paid much later, when nobody thinks of it any more.
  if (formId && runningRequest === 'payment') void callApi('cancelPayment', formId);
  return updatePayment(clearPayment(global, tabId), { status }, tabId);
});

addActionHandler('setPaymentStep', (global, _actions, { step = PaymentStep.Checkout, tabId }) =>
  // The page of a bank belongs to one payment.
  updatePayment(global, { step, confirmPaymentUrl: undefined }, tabId),
);

addActionHandler('addPaymentError', (global, _actions, { error, tabId }) =>
  updatePayment(global, { status: 'failed', error }, tabId),
);

addActionHandler('clearPaymentError', (global, _actions, payload) =>
  updatePayment(global, { error: undefined }, payload?.tabId),
);
