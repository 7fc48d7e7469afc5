/*
 * Checks how an open wizard reacts to data that arrives later: an error for one field, and the
 * list of countries. Each test renders twice into the same container, so the second render updates
 * the wizard and its form instead of creating new ones.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel, { render } from '../../framework';
import { addActionHandler } from '../../global';
import type { PaymentState } from '../../global/types';
import { PaymentStep } from '../../shared/enums';
import type { AppCountry } from '../../shared/types';
import PaymentWizard from './PaymentWizard';

// The wizard calls this action as soon as it is mounted, so the test gives it a handler that does
// nothing.
addActionHandler('loadPasswordInfo', () => undefined);

test.each([
  ['card', PaymentStep.PaymentInfo, 'cvv', 'card-cvv'],
  ['address', PaymentStep.ShippingInfo, 'postCode', 'shipping-postCode'],
])('a refused field of the %s receives the focus and scrolls into view', async (_, step, field, id) => {
  const payment: PaymentState = { step, invoiceContainer: { isShippingAddressRequested: true, prices: [] } as never };
  const showPayment = (error?: PaymentState['error']) => (
    <PaymentWizard
      isOpen
      payment={{ ...payment, error }}
      provider="stripe"
      countries={[]}
      onCloseAnimationEnd={() => {}}
    />
  );
  const container = renderInPage(showPayment());
  await expect.poll(() => document.getElementById(id)).toBeTruthy();
  // The focus starts on the footer button, so the test can only pass if the error moves it.
  document.querySelector<HTMLElement>('.wizard-footer .Button')!.focus();

  render(showPayment({ field, message: 'Incorrect' }), container);
  await expect.poll(() => document.activeElement?.id).toBe(id);
});

// In the first case only the street is typed, yet the saved city must stay out as well: typed and
// saved details aren't mixed.
test.each([
  ['stay when the saved ones come later', 'Elm Street', ['Elm Street', '']],
  ['are filled in if nothing was typed', '', ['Main Road', 'Avonlea']],
])('the details of an order %s', async (_, typed, expected) => {
  const payment: PaymentState = {
    step: PaymentStep.ShippingInfo,
    savedInfo: { shippingAddress: { streetLine1: 'Main Road', city: 'Avonlea', countryIso2: 'CA' } as never },
    invoiceContainer: { isShippingAddressRequested: true, prices: [] } as never,
  };
  const showPayment = (countries: AppCountry[]) => (
    <PaymentWizard isOpen payment={payment} provider="stripe" countries={countries} onCloseAnimationEnd={() => {}} />
  );
  // Without countries the saved address isn't filled in yet, so the street is expected to be empty
  // at first.
  const container = renderInPage(showPayment([]));
  const readField = (name: string) => document.querySelector<HTMLInputElement>(`#shipping-${name}`)?.value;
  await expect.poll(() => readField('streetLine1')).toBe('');
  if (typed) await userEvent.type(document.getElementById('shipping-streetLine1')!, typed);

  // The arrival of the country is what lets the saved details into the form.
  render(showPayment([{ iso2: 'CA', defaultName: 'Canada' } as AppCountry]), container);
  await pageUpdated();
  expect([readField('streetLine1'), readField('city')]).toEqual(expected);
});
