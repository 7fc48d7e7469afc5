import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { updatePayment } from '../../global/reducers';
import { selectPaymentFormId, selectTabRecord } from '../../global/selectors';
import type { GlobalState, PaymentState } from '../../global/types';
import { PaymentStep } from '../../shared/enums';
import type { AppPaymentRequestedInfo } from '../../shared/types';
import { toInvoiceReference } from './invoiceReference';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Has the server check where the order goes, and learns how it can get there. */
    validateRequestedInfo: { requestInfo: AppPaymentRequestedInfo; saveInfo?: boolean; tabId?: number };
    /** Proves for a minute that the owner of a saved card is there. */
    validatePaymentPassword: { password: string; tabId?: number };
    /** Pays with the saved card, or with the one whose token the window holds. */
    sendPaymentForm: {
      shippingOptionId?: string;
      saveCredentials?: boolean;
      savedCredentialId?: string;
      tipAmount?: number;
      tabId?: number;
    };
  }
}

const UNEXPLAINED_ERROR = 'Unknown Error';

addActionHandler('validateRequestedInfo', async (global, _actions, { requestInfo, saveInfo, tabId }) => {
  const order = selectIdleOrder(global, tabId);
  if (!order) return;

  // An id stands for the data that it was given for.
  const noAnswer = { isOrderInfoChecked: undefined, requestId: undefined, error: undefined };
  setGlobal(updatePayment(global, { runningRequest: 'orderInfo', ...noAnswer }, tabId));
  const answer = await callApi('validateRequestedInfo', {
    inputInvoice: order.reference,
    requestInfo,
    shouldSave: saveInfo,
  });
  finishRequest(order, tabId, {
    shippingOptions: answer?.shippingOptions,
    ...(answer && {
      isOrderInfoChecked: true,
      requestId: answer.id,
      step: answer.shippingOptions?.length ? PaymentStep.Shipping : PaymentStep.Checkout,
    }),
  });
});

addActionHandler('validatePaymentPassword', async (global, _actions, { password, tabId }) => {
  const order = selectIdleOrder(global, tabId);
  if (!order) return;

  setGlobal(updatePayment(global, { runningRequest: 'password', error: undefined }, tabId));
  const answer = await callApi('fetchTemporaryPaymentPassword', password).catch(() => undefined);
  if (answer && 'value' in answer) {
    finishRequest(order, tabId, { temporaryPassword: answer, step: PaymentStep.Checkout });
  } else {
    finishRequest(order, tabId, { error: { message: answer?.error ?? UNEXPLAINED_ERROR, field: 'password' } });
  }
});

addActionHandler('sendPaymentForm', async (global, _actions, { tabId, saveCredentials, ...choice }) => {
  const order = selectIdleOrder(global, tabId);
  if (!order?.formId) return;

  const { reference, formId, requestId, nativeProvider, temporaryPassword } = order;
  const data = nativeProvider === 'stripe' ? order.stripeCredentials : order.smartGlocalCredentials;
  setGlobal(
    updatePayment(
      global,
      {
        runningRequest: 'payment',
        status: 'pending',
        error: undefined,
        // Providers take each token only once, however the payment ends.
        stripeCredentials: undefined,
        smartGlocalCredentials: undefined,
      },
      tabId,
    ),
  );
  const isPaid = await callApi('sendPaymentForm', {
    inputInvoice: reference,
    formId,
    requestedInfoId: requestId,
    credentials: { save: saveCredentials, data },
    temporaryPassword: temporaryPassword?.value,
    ...choice,
  });

  // Without an answer the bank wants to confirm the payment, or nobody knows yet how it ended: the servers will tell.
  if (isPaid === undefined) return;
  if (isPaid) {
    finishRequest(order, tabId, { status: 'paid', isPaymentModalOpen: undefined, isExtendedMedia: undefined });
    return;
  }
  // Most failures have been told in a dialog already.
  const isExplained = Boolean(selectTabRecord(getGlobal(), tabId)?.dialogs.length);
  finishRequest(order, tabId, { status: 'failed', error: isExplained ? undefined : {} });
});

/** The order of a window that waits for nothing. A second click comes before the first has changed anything on the page. */
export function selectIdleOrder(global: GlobalState, tabId?: number) {
  const payment = selectTabRecord(global, tabId)?.payment;
  const { inputInvoice, runningRequest } = payment ?? {};
  const reference = inputInvoice && !runningRequest && toInvoiceReference(global, inputInvoice);
  return reference ? { ...payment, inputInvoice, reference } : undefined;
}

/** An answer counts only for the form from which it was asked: the same invoice may have been closed and opened again. */
export function finishRequest(
  { formId }: Pick<PaymentState, 'formId'>,
  tabId: number | undefined,
  changes: Partial<PaymentState>,
) {
  const global = getGlobal();
  if (selectPaymentFormId(global, tabId) !== formId) return;
  setGlobal(updatePayment(global, { runningRequest: undefined, ...changes }, tabId));
}
