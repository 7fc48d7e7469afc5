/*
 * Tests how the card provider is found and which totals can be paid. The provider cases cover both
 * ways: by the name and key of a native provider, and by the address of a payment page if no name
 * is given.
 */
import { afterAll, expect, test, vi } from 'vitest';
import type { PaymentState } from '../../global/types';
import { findPaymentProvider } from './paymentProvider';
import { isPayable } from './paymentRecords';

// Imports run before this line, so the stubs only reach code that reads these globals when it is
// called.
vi.stubGlobal('__SERVER_PROFILE__', { paymentServices: { smartGlocalPage: 'https://pay.example/form' } });
vi.stubGlobal('window', { location: { origin: 'https://app.example' } });
afterAll(() => void vi.unstubAllGlobals());

/**
 * The address would fit the SmartGlocal page, yet a native payment without its key still gives
 * undefined. A given provider name rules out the address.
 */
const native = (nativeProvider: string, keys: object): PaymentState => ({
  nativeProvider,
  nativeParams: { needCardholderName: false, needCountry: false, needZip: false, ...keys },
  url: 'https://pay.example/form',
});

test.each<[PaymentState, ReturnType<typeof findPaymentProvider>]>([
  [native('stripe', { publishableKey: 'key' }), 'stripe'],
  [native('smartglocal', { publicToken: 'key' }), 'smartglocal'],
  [native('stripe', {}), undefined],
  [native('pigeon', { publishableKey: 'key' }), undefined],
  [{ url: 'https://pay.example/form?order=1' }, 'smartglocal'],
  [{ url: 'https://pay.example.evil.example/form' }, undefined],
  [{ url: 'https://pay.example/other' }, undefined],
  [{ url: 'javascript:alert(1)' }, undefined],
  [{}, undefined],
])('a payment with %o uses the provider %s', (payment, provider) => {
  expect(findPaymentProvider(payment)).toBe(provider);
});

test.each([
  [700, 'USD', true],
  [0, 'USD', false],
  [-500, 'USD', false],
  [700, 'Sea shells', false],
])('%i %s can be paid: %s', (total, currency, expected) => {
  expect(isPayable(total, currency)).toBe(expected);
});
