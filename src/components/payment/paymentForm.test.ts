/*
 * Tests the card rules and the payment form without rendering anything. The tables cover the
 * detection of brands, the formatting of expiry dates and the reading of stored details, which
 * pass through the reducer as they would in the form. The remaining tests cover number groups,
 * incomplete dates and which errors survive a change.
 */
import { expect, test } from 'vitest';
import type { AppCountry } from '../../shared/types';
import { CARD_BRANDS, detectCardType, formatCardExpiry, formatCardNumber } from './cardRules';
import { EMPTY_PAYMENT_FORM, type PaymentFormAction, readSavedInfo, reducePaymentForm } from './paymentForm';
import { buildCardData } from './paymentRecords';

/**
 * The English name and the local name differ on purpose, so that a mix-up of the two would be
 * noticed.
 */
const COUNTRIES: AppCountry[] = [{ iso2: 'NO', defaultName: 'Norway', name: 'Norge', countryCode: '47' }];

// A lone "4" has no brand yet, because the pattern needs a second digit. The numbers 2204 and 2205
// lie on both sides of the border between Mir and Mastercard.
test.each([
  ['4', ''],
  ['4111 1111', 'visa'],
  ['2', ''],
  ['2204', 'mir'],
  ['2205', 'mastercard'],
  ['2221', 'mastercard'],
  ['55', 'mastercard'],
  ['56', ''],
  ['60', ''],
])('a card number that begins with %s has the brand "%s"', (number, brand) => {
  expect(CARD_BRANDS[detectCardType(number)]).toBe(brand);
});

// The slash appears with the second digit of the month, a month above 12 becomes 12, and digits
// after the second one of the year are dropped.
test.each([
  ['', '1', '1'],
  ['1', '13', '12/'],
  ['0', '05', '05/'],
  ['05/', '05', '05'],
  ['05', '052', '05/2'],
  ['', '0525', '05/25'],
  ['05/2', '05/256', '05/25'],
  ['', 'x', ''],
])('an expiry date of "%s" that becomes "%s" shows "%s"', (previous, typed, shown) => {
  // The table lists the previous text first, but the function takes the new text first.
  expect(formatCardExpiry(typed, previous)).toBe(shown);
});

test('a card number is shown in groups, and an incomplete date has no year', () => {
  expect(formatCardNumber('42x42 42424')).toBe('4242 4242 4');
  expect(buildCardData({ ...EMPTY_PAYMENT_FORM, expiry: '05' })).toMatchObject({ expiryMonth: '05', expiryYear: '' });
});

test('a change of a field only removes the error of that field', () => {
  const formErrors = { city: 'Incorrect city', countryIso2: 'Incorrect country', cvv: 'Incorrect CVV' };
  const change = (action: PaymentFormAction) => reducePaymentForm({ ...EMPTY_PAYMENT_FORM, formErrors }, action);

  expect(change({ type: 'changeCity', payload: 'Oslo' })).toMatchObject({
    city: 'Oslo',
    formErrors: { countryIso2: 'Incorrect country', cvv: 'Incorrect CVV' },
  });
  const abroad = change({ type: 'changeCountry', payload: COUNTRIES[0] });
  expect(abroad).toMatchObject({ countryIso2: 'NO', billingCountry: 'Norway' });
  // The keys are compared as a whole, since toMatchObject would accept a leftover error.
  expect(Object.keys(abroad.formErrors)).toEqual(['city', 'cvv']);
  expect(change({ type: 'changeSaveInfo', payload: false }).formErrors).toEqual(formErrors);
  expect(change({ type: 'setFormErrors', payload: { email: 'Incorrect email' } }).formErrors).toEqual({
    ...formErrors,
    email: 'Incorrect email',
  });
});

// The unknown country "XX" discards the whole address, so the city stays empty too.
test.each([
  [{ phone: '4712345678' }, { phone: '+4712345678' }],
  [{ phone: '+4712345678' }, { phone: '+4712345678' }],
  [{ name: 'Ada' }, { fullName: 'Ada', phone: '', billingCountry: '' }],
  [{ shippingAddress: { countryIso2: 'NO', city: 'Oslo' } }, { city: 'Oslo', billingCountry: 'Norway' }],
  [{ shippingAddress: { countryIso2: 'XX', city: 'Oslo' } }, { city: '', countryIso2: '', billingCountry: '' }],
])('for the stored details %j, the fields show %j', (savedInfo, fields) => {
  const payload = readSavedInfo(savedInfo as never, COUNTRIES);
  expect(reducePaymentForm(EMPTY_PAYMENT_FORM, { type: 'updateUserInfo', payload })).toMatchObject(fields);
});
