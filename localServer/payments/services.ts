/*
 * Plays the payment providers and their bank for requests that reach the server over HTTP. Card
 * data is turned into the common `CardInput` and handed to the desk, which returns a token or a
 * refusal, and each provider's answer is then put in its own form. Bank pages are found by the
 * random name that the desk gave them.
 */
import type { CardInput } from './cards';
import { bankPage, providerPage } from './pages';
import type { PaymentDesk } from './paymentDesk';

export type WebRequest = { method: string; path: string; body: string };
export type WebAnswer = { type: 'text/html' | 'application/json'; body: string };

type SmartGlocalCard = { number: string; expiration_month: string; expiration_year: string; security_code: string };

/** Answers requests to the payment providers and their bank. Returns nothing if a request isn't meant for them. */
export function answerPaymentService(desk: PaymentDesk, { method, path, body }: WebRequest): WebAnswer | undefined {
  // Method and path must match exactly, so a GET to a token address falls through to the default.
  switch (`${method} ${path}`) {
    case 'POST /v1/tokens':
      return json(makeStripeToken(desk, new URLSearchParams(body)));
    case 'POST /cds/v1/tokenize/card':
      return json(makeSmartGlocalToken(desk, (JSON.parse(body) as { card: SmartGlocalCard }).card));
    case 'GET /smartglocal':
      return { type: 'text/html', body: providerPage };
    default:
      return path.startsWith('/bank/') ? visitBank(desk, method, path.slice('/bank/'.length)) : undefined;
  }
}

function makeStripeToken(desk: PaymentDesk, fields: URLSearchParams) {
  // Missing fields become empty strings, which the card checks refuse. Spaces are removed because
  // the known card numbers are listed without them.
  const field = (name: string) => (fields.get(`card[${name}]`) ?? '').replace(/\s/g, '');
  const card = { number: field('number'), month: field('exp_month'), year: field('exp_year'), code: field('cvc') };
  const { token, refusal } = desk.makeToken(card, 'stripe');
  return refusal ? { error: refusal } : { id: token, type: 'card' };
}

function makeSmartGlocalToken(desk: PaymentDesk, card: SmartGlocalCard) {
  const { number, expiration_month: month, expiration_year: year, security_code: code } = card;
  const input: CardInput = { number, month, year, code };
  // The reason for a refusal is dropped here, unlike in the Stripe answer, which passes it on.
  const { token } = desk.makeToken(input, 'smartglocal');
  return token ? { status: 'ok', data: { token } } : { status: 'error' };
}

function visitBank({ confirmations }: PaymentDesk, method: string, name: string): WebAnswer | undefined {
  const confirmation = confirmations.get(name);
  if (!confirmation) return undefined;
  if (method === 'GET') return { type: 'text/html', body: bankPage(confirmation.text) };
  // Deleting comes before confirming, so a repeated request finds nothing and the payment is
  // confirmed once. A GET leaves the entry in place, and the page can be reloaded.
  confirmations.delete(name);
  confirmation.confirm();
  return json({});
}

const json = (value: object): WebAnswer => ({ type: 'application/json', body: JSON.stringify(value) });
