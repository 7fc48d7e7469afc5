/*
 * Checks which step of a payment comes next, using a table of situations. Each row holds just the
 * facts that matter to it: what the invoice asks for, the current inputs, the inputs that were
 * checked earlier and parts of the payment state. The test body fills the gaps with empty defaults
 * and builds the checked records with the same functions that the tested code uses for the current
 * inputs. A changed input therefore shows up as a difference between the two records.
 */
import { expect, test } from 'vitest';
import type { PaymentState } from '../../global/types';
import { PaymentStep } from '../../shared/enums';
import type { AppInvoiceContainer } from '../../shared/types';
import { type CheckedData, chooseNextStep, readCard } from './chooseNextStep';
import { EMPTY_PAYMENT_FORM, type PaymentForm } from './paymentForm';
import { buildRequestedInfo } from './paymentRecords';

/**
 * In seconds, like the server time. With the grace period of 3 seconds, a password that was valid
 * until 998 still counts, because 998 > 997, but one that was valid until 997 doesn't.
 */
const NOW = 1000;
const card: Partial<PaymentForm> = { cardNumber: '4242 4242 4242 4242', expiry: '05/30', cvv: '123' };
const main: Partial<PaymentForm> = { streetLine1: 'Main 1', city: 'Oslo' };
/**
 * Differs from the main address only in its street, which is enough to make an earlier check
 * outdated.
 */
const oak: Partial<PaymentForm> = { ...main, streetLine1: 'Oak 2' };
/**
 * With a saved card, the password decides whether the payment can go on, and no card token is
 * needed.
 */
const saved: Partial<PaymentForm> = { savedCredentialId: 'blue' };

const stripeCredentials = { type: 'card', id: 'tok' };
/**
 * The form of the row that uses this list has the id "walk", which isn't in it, so an option must
 * be chosen again.
 */
const shippingOptions = [{ id: 'boat', title: 'By boat', amount: 5, prices: [] }];
const passwordUntil = (validUntil: number) => ({ temporaryPassword: { value: 'x', validUntil } });

/**
 * If checkedInfo or checkedCard is left out, its checked record stays undefined and can't be equal
 * to a record built from the form.
 */
type Case = {
  asks?: Partial<AppInvoiceContainer>;
  form?: Partial<PaymentForm>;
  payment?: PaymentState;
  /** The inputs that the servers have already checked. */
  checkedInfo?: Partial<PaymentForm>;
  checkedCard?: Partial<PaymentForm>;
  isPaymentFormUrl?: boolean;
};

const address = { isShippingAddressRequested: true };
/**
 * Complete on its own: the card equals the checked one and a token exists. Rows spread it and then
 * override one part to see what that part changes.
 */
const paidByCard: Case = { form: card, checkedCard: card, payment: { stripeCredentials } };

// Some rows lack several things at once, so they also fix the order of the checks. For example, a
// saved card with an unchecked address leads to 'checkOrderInfo' and not to the password.
test.each<[situation: string, next: PaymentStep | 'checkOrderInfo' | 'pay', facts: Case]>([
  ['nothing was entered yet', PaymentStep.PaymentInfo, { asks: address }],
  ['the card was entered, but not the address', PaymentStep.ShippingInfo, { ...paidByCard, asks: address }],
  ['everything was entered', 'pay', paidByCard],
  ['saved information was never checked', 'checkOrderInfo', { asks: address, form: { ...main, ...saved } }],
  ['the invoice does not need the saved information', PaymentStep.PaymentInfo, { form: main }],
  [
    'the address was checked',
    'pay',
    {
      asks: address,
      form: { ...card, ...main },
      checkedInfo: main,
      checkedCard: card,
      payment: { stripeCredentials },
    },
  ],
  [
    'the address has changed since it was checked',
    'checkOrderInfo',
    {
      asks: address,
      form: { ...card, ...oak },
      checkedInfo: main,
      checkedCard: card,
      payment: { stripeCredentials },
    },
  ],
  [
    'the connection was lost while the address was checked',
    'checkOrderInfo',
    {
      asks: address,
      form: { ...card, ...main },
      checkedInfo: main,
      checkedCard: card,
      payment: { stripeCredentials, isOrderInfoChecked: undefined },
    },
  ],
  [
    'the shipping option belongs to another address',
    PaymentStep.Shipping,
    {
      asks: address,
      form: { ...card, ...main, shipping: 'walk' },
      checkedInfo: main,
      checkedCard: card,
      payment: { stripeCredentials, shippingOptions },
    },
  ],
  [
    'the card has changed since its token was made',
    PaymentStep.PaymentInfo,
    { ...paidByCard, form: { ...card, cardNumber: '5555 5555 5555 4444' } },
  ],
  [
    'only the billing country has changed since the token was made',
    'pay',
    { ...paidByCard, form: { ...card, billingCountry: 'Norway' } },
  ],
  ['the token was used up', PaymentStep.PaymentInfo, { ...paidByCard, payment: {} }],
  ['a saved card needs the password', PaymentStep.ConfirmPassword, { form: saved }],
  ['the password was given a moment ago', 'pay', { form: saved, payment: passwordUntil(NOW - 2) }],
  ['the password is too old', PaymentStep.ConfirmPassword, { form: saved, payment: passwordUntil(NOW - 3) }],
  [
    'the provider has its own page for the card, but the name is missing',
    PaymentStep.ShippingInfo,
    { asks: { isNameRequested: true }, isPaymentFormUrl: true },
  ],
  ['the provider has its own page for the card', PaymentStep.ConfirmPayment, { form: saved, isPaymentFormUrl: true }],
])('when %s, %s comes next', (_situation, next, facts) => {
  const { asks, payment, checkedInfo, checkedCard, isPaymentFormUrl = false } = facts;
  const invoiceContainer = { currency: 'USD', prices: [], ...asks };
  const fill = (fields?: Partial<PaymentForm>) => ({ ...EMPTY_PAYMENT_FORM, ...fields });
  const checked: CheckedData = {
    orderInfo: checkedInfo && buildRequestedInfo(fill(checkedInfo), invoiceContainer),
    card: checkedCard && readCard(fill(checkedCard)),
  };
  const form = fill(facts.form);
  // The row's payment is spread after the derived flag. An explicit isOrderInfoChecked of
  // undefined therefore replaces true, so the address is checked again although it hasn't changed.
  expect(
    chooseNextStep({
      payment: { isOrderInfoChecked: Boolean(checkedInfo), ...payment, invoiceContainer },
      form,
      checked,
      provider: 'stripe',
      isPaymentFormUrl,
      now: NOW,
    }),
  ).toBe(next);
});
