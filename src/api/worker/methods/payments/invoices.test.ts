/*
 * Checks the payment requests against a fake client, so that the exact request and the queued
 * updates can be inspected without a server. The client and the list of updates are shared by the
 * tests: the list is emptied before each one, but an answer set with `mockResolvedValue` stays
 * until another replaces it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { AppUpdate } from '../../../../shared/types';
import { Api, type ParlevoxClient } from '../../../kordex';
import { setClient } from '../../client';
import { localDb, refillLocalDb } from '../../localDb';
import { cancelPayment, fetchTemporaryPaymentPassword, sendPaymentForm, validateRequestedInfo } from './invoices';

/**
 * Vitest moves `vi.mock` above the imports, so the list that its factory uses has to be hoisted as
 * well.
 */
const updates = vi.hoisted((): AppUpdate[] => []);
vi.mock('../../updates/queue', () => ({ queueUpdate: (update: AppUpdate) => void updates.push(update) }));

const client = { invoke: vi.fn(), getTmpPassword: vi.fn() };
setClient(client as unknown as ParlevoxClient);

beforeEach(() => {
  // The list is emptied in place, because the mocked queue keeps pushing to this same array.
  updates.length = 0;
  refillLocalDb();
  localDb.commonBoxState.seq = 1;
});

/**
 * The form id is 2^53 + 1, which a JavaScript number can't hold. It would become 9007199254740992,
 * so the id has to go from string to bigint directly.
 */
const order = { inputInvoice: { slug: 'order' }, formId: '9007199254740993' };
const card = { save: true, data: { id: 'tok' } };
const newCard = { save: true, data: { data: '{"id":"tok"}' } };
const savedCard = { id: '7', tmpPassword: Uint8Array.of(0, 255) };

// A saved card needs both its id and a temporary password. The second case has only the id and
// therefore falls back to the new card.
test.each([
  [{ credentials: card, savedCredentialId: '7', temporaryPassword: '\x00\xff' }, savedCard],
  [{ credentials: card, savedCredentialId: '7' }, newCard],
  [{ credentials: card, tipAmount: 0 }, newCard],
])('%j is paid with %j, if need be on a page of the bank', async (payment, credentials) => {
  client.invoke.mockResolvedValue(new Api.payments.PaymentVerificationNeeded({ url: 'https://bank.example' }));
  expect(await sendPaymentForm({ ...order, ...payment })).toBeUndefined();
  const request = client.invoke.mock.lastCall![0] as Api.payments.SendPaymentForm;
  expect(request).toMatchObject({ formId: 9007199254740993n, credentials });
  // A tip of 0 is left out of the request, just like a tip that was not given.
  expect(request.tipAmount).toBeUndefined();
  expect(updates).toEqual([{ '@type': 'updatePaymentVerificationNeeded', url: 'https://bank.example' }]);
});

test('an order is accepted with or without an id', async () => {
  const check = () => validateRequestedInfo({ inputInvoice: { slug: 'order' }, requestInfo: { name: 'Ada' } });
  client.invoke.mockResolvedValueOnce(new Api.payments.ValidatedRequestedInfo({ id: 'order' }));
  expect(await check()).toEqual({ id: 'order' });
  client.invoke.mockResolvedValueOnce(new Api.payments.ValidatedRequestedInfo({}));
  expect(await check()).toEqual({});
});

test('a payment that was cancelled does not leave when the line is back', () => {
  // The payment isn't awaited, because it has to be cancelled while it is still under way. The
  // call reaches the client synchronously, so its signal can be read on the next line.
  void sendPaymentForm({ ...order, credentials: card });
  const signal = client.invoke.mock.lastCall![2] as AbortSignal;
  // Another form's id names another request group, so this payment goes on.
  cancelPayment('1');
  expect(signal.aborted).toBe(false);
  cancelPayment(order.formId);
  expect(signal.aborted).toBe(true);
});

test('the answer to a payment brings the receipt', async () => {
  const action = new Api.MessageActionPaymentSent({ currency: 'USD', totalAmount: 5n, invoiceSlug: 'order' });
  const message = new Api.MessageService({ id: 3, peerId: new Api.PeerUser({ userId: 5n }), date: 1, action });
  const received = new Api.UpdateNewMessage({ message, pts: 3, ptsCount: 3 });
  const container = new Api.Updates({ updates: [received], users: [], chats: [], date: 1, seq: 0 });
  client.invoke.mockResolvedValue(new Api.payments.PaymentResult({ updates: container }));
  // The update has pts 3 and a ptsCount of 3, so it directly follows a state of 0.
  localDb.commonBoxState.pts = 0;
  expect(await sendPaymentForm({ ...order, credentials: card })).toBe(true);
  expect(updates).toContainEqual({ '@type': 'updatePaymentStateCompleted', slug: 'order', amount: 5 });
});

test('the proof for a saved card survives the way to the page and back', async () => {
  // The bytes 128 and 255 show that each byte becomes one character with the same code. Decoding
  // them as UTF-8 would lose them.
  const tmpPassword = Uint8Array.of(0, 128, 255);
  client.getTmpPassword.mockResolvedValue(new Api.account.TmpPassword({ tmpPassword, validUntil: 60 }));
  expect(await fetchTemporaryPaymentPassword('otter')).toEqual({ value: '\x00\x80\xff', validUntil: 60 });
  const refusal = { error: 'PASSWORD_HASH_INVALID' };
  client.getTmpPassword.mockResolvedValue(refusal);
  expect(await fetchTemporaryPaymentPassword('badger')).toEqual(refusal);
});
