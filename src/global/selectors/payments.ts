/*
 * Reads single fields of the payment under way in a tab. The exported selectors all go through one
 * private lookup, which finds the payment in the tab's record, so payments in different tabs stay
 * apart. Without a tab record or a payment, they return undefined.
 */
import { readCurrentTabId } from '../currentTabId';
import type { GlobalState } from '../types';
import { selectTabRecord } from './tabs';

export function selectPaymentInputInvoice(global: GlobalState, tabId = readCurrentTabId()) {
  return selectPayment(global, tabId)?.inputInvoice;
}

export function selectPaymentFormId(global: GlobalState, tabId = readCurrentTabId()) {
  return selectPayment(global, tabId)?.formId;
}

export function selectPaymentRequestId(global: GlobalState, tabId = readCurrentTabId()) {
  return selectPayment(global, tabId)?.requestId;
}

export function selectProviderPublishableKey(global: GlobalState, tabId = readCurrentTabId()) {
  // `nativeParams` can be absent while a payment exists, so it needs a check of its own.
  return selectPayment(global, tabId)?.nativeParams?.publishableKey;
}

export function selectProviderPublicToken(global: GlobalState, tabId = readCurrentTabId()) {
  return selectPayment(global, tabId)?.nativeParams?.publicToken;
}

export function selectStripeCredentials(global: GlobalState, tabId = readCurrentTabId()) {
  return selectPayment(global, tabId)?.stripeCredentials;
}

export function selectSmartGlocalCredentials(global: GlobalState, tabId = readCurrentTabId()) {
  return selectPayment(global, tabId)?.smartGlocalCredentials;
}

/**
 * `tabId` has no default here, so a caller that forgets to pass on its own fails to compile
 * instead of reading the current tab.
 */
function selectPayment(global: GlobalState, tabId: number) {
  return selectTabRecord(global, tabId)?.payment;
}
