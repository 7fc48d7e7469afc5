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
    /** Lets the server check the delivery details, and loads the shipping options. */
    validateRequestedInfo: { requestInfo: AppPaymentRequestedInfo; saveInfo?: boolean; tabId?: number };
    /** Confirms the identity of the user, so that a saved card can be used for a minute. */
    validatePaymentPassword: { password: string; tabId?: number };
    /** Pays with the saved card, or with the card whose token is in the global. */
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

  // The `requestId` of the previous delivery details must not be used for the new ones.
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
        // Providers accept each token only once, even if the payment fails.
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

  // Without an answer, the result is still open: the bank may require a
  // confirmation, or the connection was lost. An update will contain the result.
  if (isPaid === undefined) return;
  if (isPaid) {
    finishRequest(order, tabId, { status: 'paid', isPaymentModalOpen: undefined, isExtendedMedia: undefined });
    return;
  }
  // Most errors have already been shown in a dialog.
  const isExplained = Boolean(selectTabRecord(getGlobal(), tabId)?.dialogs.length);
  finishRequest(order, tabId, { status: 'failed', error: isExplained ? undefined : {} });
});

/**
 * Returns the order if no request is running in this window. This also ignores double
 * clicks, since components show the running request only after the next render.
 */
export function selectIdleOrder(global: GlobalState, tabId?: number) {
  const payment = selectTabRecord(global, tabId)?.payment;
  const { inputInvoice, runningRequest } = payment ?? {};
  const reference = inputInvoice && !runningRequest && toInvoiceReference(global, inputInvoice);
  return reference ? { ...payment, inputInvoice, reference } : undefined;
}

/**
 * Ignores answers for another form. The id of the form is compared,
 * because the same invoice may have been closed and opened again.
 */
export function finishRequest(
  { formId }: Pick<PaymentState, 'formId'>,
  tabId: number | undefined,
  changes: Partial<PaymentState>,
) {
  const global = getGlobal();
  if (selectPaymentFormId(global, tabId) !== formId) return;
  setGlobal(updatePayment(global, { runningRequest: undefined, ...changes }, tabId));
}
