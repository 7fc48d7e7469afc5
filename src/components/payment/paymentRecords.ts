/*
 * Derives records from the payment form and the invoice: the details to send to the server, the
 * card data for a token, and the texts for the summary and the receipt. What the invoice needs is
 * worked out in one place and decides which fields the request contains. The functions only read
 * their arguments, so the results can be compared to find out whether an input has changed since
 * it was checked.
 */
import type { PaymentState } from '../../global/types';
import type { AppInvoiceContainer, AppPaymentRequestedInfo, AppPrice, AppShippingAddress } from '../../shared/types';
import { CARD_BRANDS, detectCardType } from './cardRules';
import type { PaymentForm } from './paymentForm';
import type { PaymentProvider } from './paymentProvider';

/** The payment method and the shipping details, as the summary and the receipt show them. */
export type CheckoutInfo = {
  paymentMethod?: string;
  paymentProvider?: PaymentProvider;
  shippingAddress?: string;
  name?: string;
  phone?: string;
  shippingMethod?: string;
};

/**
 * Email and phone are also needed if the invoice only wants them passed on to the provider.
 * Without an invoice, nothing is needed.
 */
export function getNeededInfo(container: AppInvoiceContainer | undefined) {
  return {
    needAddress: Boolean(container?.isShippingAddressRequested),
    needName: Boolean(container?.isNameRequested),
    needEmail: Boolean(container?.isEmailRequested || container?.shouldSendEmailToProvider),
    needPhone: Boolean(container?.isPhoneRequested || container?.shouldSendPhoneToProvider),
  };
}

/**
 * Only includes details that the invoice asks for. The server
 * would treat any other field as an answer, even an empty one.
 */
export function buildRequestedInfo(
  form: PaymentForm,
  container: AppInvoiceContainer | undefined,
): AppPaymentRequestedInfo {
  const { needAddress, needName, needEmail, needPhone } = getNeededInfo(container);
  const { fullName, phone, email, streetLine1, streetLine2, city, state, countryIso2, postCode } = form;
  // Spreading false adds no key, so a detail that isn't needed is absent instead of undefined or
  // empty.
  return {
    ...(needName && { name: fullName }),
    ...(needPhone && { phone }),
    ...(needEmail && { email }),
    ...(needAddress && { shippingAddress: { streetLine1, streetLine2, city, state, countryIso2, postCode } }),
  };
}

export function buildCardData({ cardNumber, cardholder, expiry, cvv, billingCountry, billingZip }: PaymentForm) {
  // "05/25" gives "05" and "25". An unfinished "05" has no second part, so the year falls back to
  // an empty text.
  const [expiryMonth, expiryYear = ''] = expiry.split('/');
  return { cardNumber, cardholder, expiryMonth, expiryYear, cvv, country: billingCountry, zip: billingZip };
}

/**
 * Returns undefined if there are no options, or if the chosen id isn't among the current ones, as
 * after a change of address.
 */
export function findShippingOption({ shipping }: PaymentForm, { shippingOptions }: PaymentState) {
  return shippingOptions?.find(({ id }) => id === shipping);
}

export function buildCheckoutInfo(
  form: PaymentForm,
  payment: PaymentState,
  paymentProvider: PaymentProvider,
): CheckoutInfo {
  const { savedCredentialId, cardNumber, fullName, phone } = form;
  const savedCard = payment.savedCredentials?.find(({ id }) => id === savedCredentialId);
  // The title of a saved card wins over the typed number, which is only described if no saved card
  // matches.
  return {
    paymentMethod: savedCard?.title ?? describeCard(cardNumber),
    paymentProvider,
    shippingAddress: describeAddress(form),
    name: fullName,
    phone,
    shippingMethod: findShippingOption(form, payment)?.title,
  };
}

/**
 * "4242 4242 4242 4242" becomes "visa *4242". A number of an unknown brand gets no description.
 */
function describeCard(cardNumber: string) {
  const brand = CARD_BRANDS[detectCardType(cardNumber)];
  return brand ? `${brand} *${cardNumber.slice(-4)}` : undefined;
}

export function describeAddress({ streetLine1, city, countryIso2 }: Partial<AppShippingAddress>) {
  return streetLine1 ? [streetLine1, city, countryIso2].join(', ') : undefined;
}

/**
 * Lists that haven't arrived yet count as zero, so callers can pass optional ones directly.
 */
export function sumPrices(...lists: (readonly AppPrice[] | undefined)[]) {
  return lists.flatMap((prices) => prices ?? []).reduce((sum, { amount }) => sum + amount, 0);
}

/**
 * Bots can put anything into an invoice. An amount without a
 * valid currency can't be paid, since the user couldn't judge it.
 */
export function isPayable(total: number, currency: string) {
  // "USD" and "usd" fit, but "Sea shells" doesn't. A total of zero or less is refused for each
  // currency.
  return total > 0 && /^[a-z]{3}$/i.test(currency);
}
