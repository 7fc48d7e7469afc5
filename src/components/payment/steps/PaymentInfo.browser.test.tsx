/*
 * Tests the card form in a real browser, where input events, the caret and delayed renders behave
 * as they do for users. A small wrapper connects the form to its reducer and records each state.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render, useReducerState } from '../../../framework';
import { EMPTY_PAYMENT_FORM, reducePaymentForm } from '../paymentForm';
import PaymentInfo from './PaymentInfo';

const container = document.body.appendChild(document.createElement('div'));
const onRender = vi.fn();

/**
 * Passing the form to a mock lets the test read the reducer's state and not only the text in the
 * fields.
 */
const Card = () => {
  const [form, dispatch] = useReducerState(reducePaymentForm, EMPTY_PAYMENT_FORM);
  onRender(form);
  return <PaymentInfo form={form} dispatch={dispatch} canSave={false} needCardholderName countries={[]} />;
};

const findField = (id: string) => container.querySelector<HTMLInputElement>(`#${id}`)!;

/** Types all letters without a render in between, as on a busy page. */
function typeAtOnce(id: string, text: string) {
  const field = findField(id);
  field.focus();
  // Each letter fires its own input event at the caret, and the loop never waits, so the handlers
  // can't rely on a new render.
  for (const key of text) document.execCommand('insertText', false, key);
}

test('quick input is complete on a busy page, and the caret stays at a corrected digit', async () => {
  render(<Card />, container);
  await pageUpdated();
  typeAtOnce('card-number', '4242424242424242');
  typeAtOnce('cardholder', 'Ada');
  typeAtOnce('card-expiry', '0539');
  typeAtOnce('card-cvv', '1x23');
  await pageUpdated();
  expect(onRender.mock.lastCall![0]).toMatchObject({
    cardNumber: '4242 4242 4242 4242',
    cardholder: 'ADA',
    expiry: '05/39',
    cvv: '123',
  });

  findField('card-number').focus();
  findField('card-number').setSelectionRange(4, 4);
  await userEvent.keyboard('{Backspace}');
  await pageUpdated();
  // Removing the fourth digit leaves 15 digits, which are grouped anew. The caret belongs after
  // the third digit, not at the end.
  expect(findField('card-number').value).toBe('4244 2424 2424 242');
  expect(findField('card-number').selectionStart).toBe(3);
  render(undefined, container);
});
