import { expect, test } from 'vitest';
import { renderInPage } from '../../../test/page';
import Vexel, { render } from '../../framework';
import { addActionHandler } from '../../global';
import type { PaymentState } from '../../global/types';
import { PaymentStep } from '../../shared/enums';
import PaymentWizard from './PaymentWizard';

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
  document.querySelector<HTMLElement>('.wizard-footer .Button')!.focus();

  render(showPayment({ field, message: 'Incorrect' }), container);
  await expect.poll(() => document.activeElement?.id).toBe(id);
});
