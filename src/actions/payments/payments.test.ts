/*
 * Runs the payment actions and updates against the real global state, with two tabs open and the
 * server calls replaced by answers from the test. The bare imports matter: loading those modules
 * registers the handlers that the actions need. A test typically puts a payment into one or both
 * tabs, calls actions or sends an update, and then compares the payments of the tabs. Many cases
 * hold an answer back on purpose, to check what happens when it arrives after the window has moved
 * on.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { PaymentState } from '../../global/types';
import { PaymentStep } from '../../shared/enums';
import '../ui/toastsAndDialogs';
import '../session/updates';
import './cards';
import './paying';
import './updates';
import './wizard';

// Vitest hoists this above the imports, so the action modules already get the replacement when
// they load.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
const ownTab = makeTab();
const otherTab = makeTab({ id: 2 });
const paymentOf = (tabId = ownTab.id) => selectTabRecord(getGlobal(), tabId)!.payment;

/**
 * The title repeats the id of the form, and `never` lets this partial answer pass for any expected
 * type.
 */
const formOf = (formId: string) =>
  ({ form: { formId, url: '' }, invoice: { title: formId, amount: 5, currency: 'USD' }, users: [] }) as never;

/** Opens the payment windows of two tabs. */
function pay(own: PaymentState, other: PaymentState = {}) {
  // Replaces the whole state, so nothing from an earlier call of `pay` is left in either tab.
  setGlobal({
    ...makeGlobal({ chats: [makeChat({ id: '5' })] }),
    byTabId: { [ownTab.id]: { ...ownTab, payment: own }, [otherTab.id]: { ...otherTab, payment: other } },
  });
}

beforeEach(() => {
  answerCalls();
  pay({});
});

test("of two invoices the later one stays open, whichever loads first, and paying the first doesn't affect it", async () => {
  // Holds the resolver of each open request by name, so that the test decides the order of the
  // answers. A repeated name replaces the earlier resolver.
  const waiting = new Map<string, (answer: never) => void>();
  const wait = (name: string) => new Promise<never>((resolve) => waiting.set(name, resolve));
  answerCalls({
    getPaymentForm: (invoice) => wait(invoice.slug!),
    sendPaymentForm: () => wait('payment'),
  });

  actions.openInvoice({ slug: 'a' });
  actions.openInvoice({ slug: 'b' });
  waiting.get('b')!(formOf('b'));
  await vi.waitFor(() => expect(paymentOf().isPaymentModalOpen).toBe(true));
  // The window's invoice is 'b' by now, so `openInvoice` drops this form.
  waiting.get('a')!(formOf('a'));
  await vi.waitFor(() => expect(paymentOf()).toMatchObject({ formId: 'b', status: 'cancelled' }));

  actions.sendPaymentForm({});
  // The first call has already set `runningRequest` before waiting for its answer, so this one
  // finds no idle order.
  actions.sendPaymentForm({});
  expect(getCalls('sendPaymentForm')).toHaveLength(1);
  actions.openInvoice({ slug: 'a' });
  // `openInvoice` calls the server before its first `await`, so the new resolver for 'a' is
  // already in the map.
  waiting.get('a')!(formOf('a'));
  await vi.waitFor(() => expect(paymentOf().formId).toBe('a'));
  // This answer belongs to form 'b', but the window now has form 'a', so `finishRequest` ignores
  // it and the status stays 'cancelled'.
  waiting.get('payment')!(true as never);
  await callsAnswered();
  expect(paymentOf()).toMatchObject({ formId: 'a', isPaymentModalOpen: true, status: 'cancelled' });
});

test('answers from before an invoice was reopened are ignored', async () => {
  // Each request takes the next id, so reopening the same slug still gives a different form.
  const forms = ['first', 'second', 'third'];
  let checkFirst: (answer: never) => void;
  answerCalls({
    getPaymentForm: () => formOf(forms.shift()!),
    validateRequestedInfo: () => new Promise<never>((resolve) => (checkFirst = resolve)),
  });
  actions.openInvoice({ slug: 'a' });
  await vi.waitFor(() => expect(paymentOf().formId).toBe('first'));
  actions.validateRequestedInfo({ requestInfo: { name: 'Ada' } });
  actions.closePaymentModal();

  // A double click
  actions.openInvoice({ slug: 'a' });
  actions.openInvoice({ slug: 'a' });
  await vi.waitFor(() => expect(paymentOf().isPaymentModalOpen).toBe(true));
  // The order was started with form 'first' and the window now has 'second'. Comparing only the
  // invoice would let this `requestId` through.
  checkFirst!({ id: 'of the first order' } as never);
  await callsAnswered();
  // Both clicks have requested a form, yet the window keeps 'second' and not 'third'.
  expect(forms).toEqual([]);
  expect(paymentOf().formId).toBe('second');
  expect(paymentOf().requestId).toBeUndefined();
});

const inputInvoice = { slug: 'a' };

test.each<[update: string, own: PaymentState, other: PaymentState]>([
  ['ADDRESS_CITY_INVALID', { runningRequest: 'orderInfo' }, { runningRequest: 'payment', status: 'pending' }],
  ['PAYMENT_FAILED', { runningRequest: 'payment', status: 'pending' }, { runningRequest: 'orderInfo' }],
])('%s is only shown in the payment window that has caused it', (message, own, other) => {
  pay({ ...own, inputInvoice }, { ...other, inputInvoice });
  const before = paymentOf(otherTab.id);
  actions.apiUpdate({ '@type': 'error', error: { message, hasErrorKey: true } });
  expect(paymentOf().status).toBe('failed');
  // `toBe` compares the identity, so even an equal copy of the other tab's payment would fail.
  expect(paymentOf(otherTab.id)).toBe(before);
  expect(selectTabRecord(getGlobal()).dialogs).toEqual([]);
  if (own.runningRequest === 'orderInfo') {
    expect(paymentOf()).toMatchObject({ error: { field: 'city' }, step: PaymentStep.ShippingInfo });
  } else {
    // `toEqual` ignores undefined keys, so this means that everything but the status was cleared.
    expect(paymentOf()).toEqual({ status: 'failed' });
  }
});

test('closing the window during a payment cancels the payment', () => {
  pay({ inputInvoice, formId: 'lamp', runningRequest: 'payment', status: 'pending' });
  actions.closePaymentModal();
  // The first call has cleared `formId`, so this one has nothing left to cancel.
  actions.closePaymentModal();
  expect(getCalls('cancelPayment')).toEqual([['lamp']]);
});

test('a finished payment only closes the window with its invoice', () => {
  const message = { chatId: '5', messageId: 7 };
  pay({ inputInvoice: message, isPaymentModalOpen: true }, { inputInvoice, isPaymentModalOpen: true });
  // The update has no slug, so it matches by chat and message, and the other window with slug 'a'
  // isn't touched.
  actions.apiUpdate({ '@type': 'updatePaymentStateCompleted', ...message });
  expect(paymentOf()).toMatchObject({ status: 'paid', isPaymentModalOpen: undefined });
  expect(paymentOf(otherTab.id)).toEqual({ inputInvoice, isPaymentModalOpen: true });
});

test("the bank's page only opens in the paying window, and only if its address is safe", () => {
  vi.stubGlobal('window', { location: { origin: 'https://app.example' } });
  const pending: PaymentState = { inputInvoice, status: 'pending', runningRequest: 'payment' };
  pay(pending, { inputInvoice });
  actions.apiUpdate({ '@type': 'updatePaymentVerificationNeeded', url: 'https://bank.example/1' });
  expect(paymentOf()).toMatchObject({
    step: PaymentStep.ConfirmPayment,
    confirmPaymentUrl: 'https://bank.example/1',
  });
  expect(paymentOf(otherTab.id)).toEqual({ inputInvoice });

  // The payment has to be set again, because the first update has ended the running request by
  // which the window is found.
  pay(pending);
  actions.apiUpdate({ '@type': 'updatePaymentVerificationNeeded', url: 'javascript:alert(1)' });
  expect(paymentOf()).toEqual({ status: 'failed' });
  vi.unstubAllGlobals();
});

const card = {
  cardNumber: '4242 4242 4242 4242',
  cardholder: 'ADA',
  expiryMonth: '05',
  expiryYear: '30',
  cvv: '123',
  country: 'Norway',
  zip: '0150',
};
const nativeParams = { needCardholderName: false, needCountry: false, needZip: false };
const stripe: PaymentState = { nativeProvider: 'stripe', nativeParams: { ...nativeParams, publishableKey: 'key' } };
const smartGlocal: PaymentState = {
  nativeProvider: 'smartglocal',
  nativeParams: { ...nativeParams, publicToken: 'key' },
};
/**
 * The casts in the table are needed because `status` is inferred as a plain string here.
 */
const REFUSED = { error: { description: 'payment error' }, status: 'failed' };

test.each<[provider: PaymentState, answer: unknown, result: PaymentState]>([
  [stripe, { type: 'card', id: 'tok' }, { stripeCredentials: { type: 'card', id: 'tok' }, step: PaymentStep.Checkout }],
  [
    stripe,
    { error: { param: 'exp_month', code: 'invalid_number', message: 'Expired.' } },
    { error: { field: 'expiry', message: 'Incorrect month', description: 'Expired.' }, status: 'failed' },
  ],
  [stripe, undefined, REFUSED as PaymentState],
  [smartGlocal, { status: 'ok', data: { token: 'tok' } }, { smartGlocalCredentials: { type: 'card', token: 'tok' } }],
  [smartGlocal, { status: 'error' }, REFUSED as PaymentState],
])('for a card, %o returns %j', async (provider, answer, result) => {
  const origin = 'https://cards.example';
  vi.stubGlobal('__SERVER_PROFILE__', { paymentServices: { stripe: origin, smartGlocal: origin } });
  // `JSON.stringify(undefined)` gives no text, so that case answers with an empty body, which
  // fails to parse and ends as a refusal.
  const fetchMock = vi.fn(async (_url: string, _init: RequestInit) => new Response(JSON.stringify(answer)));
  vi.stubGlobal('fetch', fetchMock);
  // Without `inputInvoice` there would be no idle order and nothing would be sent. `formId` is
  // missing both before and after the request, so `finishRequest` accepts the answer.
  pay({ inputInvoice, ...provider });
  actions.sendCredentialsInfo({ credentials: { data: card } });
  // The action sets `runningRequest` to 'card' before it returns, so this can't pass too early.
  await vi.waitFor(() => expect(paymentOf().runningRequest).toBeUndefined());
  expect(paymentOf()).toMatchObject(result);
  vi.unstubAllGlobals();

  const [url, { body }] = fetchMock.mock.lastCall!;
  expect(url).not.toMatch(/4242|123/);
  // The form encoding turns brackets into %5B and %5D and spaces into plus signs, while the JSON
  // request contains only the digits.
  expect(String(body)).toContain(provider === stripe ? 'card%5Bnumber%5D=4242+4242' : '"number":"4242424242424242"');
});
