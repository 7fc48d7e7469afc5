/*
 * Keeps the payment state of a single tab, by default the current one. All reducers except
 * `clearPayment` go through `updatePayment`, which merges the given fields into what is stored, so
 * the steps of a payment can add their data one after another. Nested values such as the invoice
 * or the receipt are replaced as a whole.
 */
import type { PaymentStep } from '../../shared/enums';
import type {
  AppMessage,
  AppPaymentForm,
  AppPaymentInvoice,
  AppPaymentReceipt,
  AppShippingOption,
} from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { selectTabRecord } from '../selectors/tabs';
import type { GlobalState, PaymentState } from '../types';
import { patch } from './patch';
import { writeTabState } from './tabs';

export function updatePayment(
  global: GlobalState,
  changes: Partial<PaymentState>,
  tabId = readCurrentTabId(),
): GlobalState {
  // The merge is one level deep, and a tab without a payment starts from an empty one. If every
  // given field already has the stored value, `patch` returns the same payment object.
  return writeTabState(global, { payment: patch(selectTabRecord(global, tabId)?.payment, changes) }, tabId);
}

export function updateShippingOptions(
  global: GlobalState,
  shippingOptions: AppShippingOption[],
  tabId = readCurrentTabId(),
): GlobalState {
  return updatePayment(global, { shippingOptions }, tabId);
}

export function setRequestInfoId(global: GlobalState, requestId: string, tabId = readCurrentTabId()): GlobalState {
  return updatePayment(global, { requestId }, tabId);
}

export function replacePaymentStep(global: GlobalState, step: PaymentStep, tabId = readCurrentTabId()): GlobalState {
  return updatePayment(global, { step }, tabId);
}

export function setInvoiceInfo(
  global: GlobalState,
  invoice: AppPaymentInvoice,
  tabId = readCurrentTabId(),
): GlobalState {
  // Copies only these fields, so anything else on the invoice stays out of the state.
  const { title, text, photo, amount, currency, isTest, isRecurring, termsUrl, maxTipAmount, suggestedTipAmounts } =
    invoice;
  return updatePayment(
    global,
    {
      invoice: {
        title,
        text,
        photo,
        amount,
        currency,
        isTest,
        isRecurring,
        termsUrl,
        maxTipAmount,
        suggestedTipAmounts,
      },
    },
    tabId,
  );
}

export function replaceStripeCredentials(
  global: GlobalState,
  credentials: NonNullable<PaymentState['stripeCredentials']>,
  tabId = readCurrentTabId(),
): GlobalState {
  return updatePayment(global, { stripeCredentials: { ...credentials } }, tabId);
}

export function replaceSmartGlocalCredentials(
  global: GlobalState,
  credentials: NonNullable<PaymentState['smartGlocalCredentials']>,
  tabId = readCurrentTabId(),
): GlobalState {
  return updatePayment(global, { smartGlocalCredentials: { ...credentials } }, tabId);
}

export function setPaymentForm(global: GlobalState, form: AppPaymentForm, tabId = readCurrentTabId()): GlobalState {
  // The fields of the form go directly into the payment, not under a key of their own. Fields
  // missing in the form keep their earlier values.
  return updatePayment(global, form, tabId);
}

export function setConfirmPaymentUrl(
  global: GlobalState,
  confirmPaymentUrl: string | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  return updatePayment(global, { confirmPaymentUrl }, tabId);
}

export function setReceipt(
  global: GlobalState,
  receipt: AppPaymentReceipt | undefined,
  message: AppMessage | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  // The receipt is completed from the message, so if either of the two is missing, the stored one
  // is cleared.
  if (!receipt || !message) return updatePayment(global, { receipt: undefined }, tabId);

  // These three come from the invoice in the message and override those of the receipt, even with
  // undefined if there is no invoice.
  const { photo, text, title } = message.content.invoice ?? {};
  return updatePayment(global, { receipt: { ...receipt, photo, text, title } }, tabId);
}

export function clearPayment(global: GlobalState, tabId = readCurrentTabId()): GlobalState {
  // Drops everything, including credentials, while `closeInvoice` keeps the rest of the payment.
  return writeTabState(global, { payment: {} }, tabId);
}

export function closeInvoice(global: GlobalState, tabId = readCurrentTabId()): GlobalState {
  return updatePayment(global, { isPaymentModalOpen: undefined, isExtendedMedia: undefined }, tabId);
}
