/*
 * Turns the protocol's payment objects into the plain shapes that the app uses. One PaymentForm
 * feeds two results: toAppPaymentForm takes what is needed for paying, and toAppPaymentInvoice
 * takes what describes the purchase. Receipts and shipping options have their own builders, and
 * every price list goes through toAppPrices or sumOf, which turn amounts into ordinary numbers.
 * Ids of the form and its provider become strings.
 */
import { omitAbsentFields } from '../../../shared/collections';
import type {
  AppInvoiceContainer,
  AppPaymentForm,
  AppPaymentInvoice,
  AppPaymentNativeParams,
  AppPaymentReceipt,
  AppPaymentRequestedInfo,
  AppPrice,
  AppShippingOption,
} from '../../../shared/types';
import type { Api } from '../../kordex';
import { plainFieldsOf } from '../plainFields';
import { toAppWebDocument } from './messages/messageContent';

/** The payment providers' names, with the types of their values. */
type NativeParams = {
  need_cardholder_name?: boolean;
  need_country?: boolean;
  need_zip?: boolean;
  publishable_key?: string;
  public_token?: string;
};

/**
 * The savedCredentials key is added only when the form has such a list, and each entry is cut down
 * to its id and title. Saved info stays undefined when the form has none.
 */
export function toAppPaymentForm(form: Api.payments.PaymentForm): AppPaymentForm {
  const { savedInfo, savedCredentials } = form;
  return {
    url: form.url,
    canSaveCredentials: form.canSaveCredentials,
    isPasswordMissing: form.passwordMissing,
    formId: form.formId.toString(),
    providerId: form.providerId.toString(),
    nativeProvider: form.nativeProvider,
    savedInfo: savedInfo && toAppRequestedInfo(savedInfo),
    invoiceContainer: toAppInvoiceContainer(form.invoice),
    nativeParams: toAppNativeParams(form.nativeParams),
    ...(savedCredentials && { savedCredentials: savedCredentials.map(({ id, title }) => ({ id, title })) }),
  };
}

function toAppRequestedInfo({ name, phone, email, shippingAddress }: Api.PaymentRequestedInfo) {
  return omitAbsentFields<AppPaymentRequestedInfo>({
    name,
    phone,
    email,
    shippingAddress: shippingAddress && plainFieldsOf(shippingAddress),
  });
}

function toAppInvoiceContainer(invoice: Api.Invoice): AppInvoiceContainer {
  return {
    isTest: invoice.test,
    isNameRequested: invoice.nameRequested,
    isPhoneRequested: invoice.phoneRequested,
    isEmailRequested: invoice.emailRequested,
    isShippingAddressRequested: invoice.shippingAddressRequested,
    isFlexible: invoice.flexible,
    shouldSendPhoneToProvider: invoice.phoneToProvider,
    shouldSendEmailToProvider: invoice.emailToProvider,
    currency: invoice.currency,
    prices: toAppPrices(invoice.prices),
  };
}

/**
 * A form without native parameters passes undefined on to readNativeParams, whose default text is
 * an empty JSON object. The three flags are then false, and both keys are undefined.
 */
function toAppNativeParams(json: Api.DataJSON | undefined): AppPaymentNativeParams {
  const params = readNativeParams(json?.data);
  return {
    needCardholderName: Boolean(params.need_cardholder_name),
    needCountry: Boolean(params.need_country),
    needZip: Boolean(params.need_zip),
    publishableKey: params.publishable_key,
    publicToken: params.public_token,
  };
}

/** The text comes from the bot, so it may be something other than the provider's JSON. */
function readNativeParams(text = '{}'): NativeParams {
  try {
    // The text "null" is valid JSON, and reading a field of null would throw, hence the fallback
    // to an empty object. A bare number passes through, but its fields just read as undefined.
    return (JSON.parse(text) as NativeParams | null) ?? {};
  } catch {
    return {};
  }
}

/**
 * The amount is the sum of all price lines. The largest tip is compared with undefined, not tested
 * for truth, so a limit of 0 stays 0.
 */
export function toAppPaymentInvoice(form: Api.payments.PaymentForm): AppPaymentInvoice {
  const { invoice } = form;
  const { maxTipAmount, suggestedTipAmounts } = invoice;
  return {
    text: form.description,
    title: form.title,
    photo: toAppWebDocument(form.photo),
    amount: sumOf(invoice.prices),
    currency: invoice.currency,
    isTest: invoice.test,
    isRecurring: invoice.recurring,
    termsUrl: invoice.termsUrl,
    maxTipAmount: maxTipAmount === undefined ? undefined : Number(maxTipAmount),
    ...(suggestedTipAmounts && { suggestedTipAmounts: suggestedTipAmounts.map(Number) }),
  };
}

/**
 * The info object exists even when the receipt has none; its fields are undefined then. A missing
 * tip counts as 0, while missing shipping leaves both shipping fields undefined.
 */
export function toAppPaymentReceipt(receipt: Api.payments.PaymentReceipt): AppPaymentReceipt {
  const { info, shipping } = receipt;
  return {
    currency: receipt.currency,
    prices: toAppPrices(receipt.invoice.prices),
    info: {
      shippingAddress: info?.shippingAddress && plainFieldsOf(info.shippingAddress),
      phone: info?.phone,
      name: info?.name,
    },
    totalAmount: Number(receipt.totalAmount),
    credentialsTitle: receipt.credentialsTitle,
    shippingPrices: shipping && toAppPrices(shipping.prices),
    shippingMethod: shipping?.title,
    tipAmount: Number(receipt.tipAmount ?? 0),
  };
}

export function toAppShippingOption({ id, title, prices }: Api.ShippingOption): AppShippingOption {
  return { id, title, amount: sumOf(prices), prices: toAppPrices(prices) };
}

function toAppPrices(prices: readonly Api.LabeledPrice[]): AppPrice[] {
  return prices.map(({ label, amount }) => ({ label, amount: Number(amount) }));
}

/**
 * Each amount is converted before it is added, since a bigint can't be added to the number 0.
 * Amounts of 500 and -100 give 400, and an empty list gives 0.
 */
function sumOf(prices: readonly Api.LabeledPrice[]) {
  return prices.reduce((sum, { amount }) => sum + Number(amount), 0);
}
