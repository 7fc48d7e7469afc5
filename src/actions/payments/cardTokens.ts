/*
 * Exchanges card details for a token directly with the payment provider, so that the payment state
 * receives the token and not the card. The entry point picks the provider from the state of the
 * order and passes on that provider's answer. Both requests end in the same shape, credentials or
 * an `error`. Failures on the way become such an error too, so the caller can await the result
 * without catching anything.
 */
import { translate } from '../../app/localization';
import { getPaymentServices } from '../../app/paymentServices';
import { type CardError, mapCardError } from '../../global/helpers';
import type { PaymentState } from '../../global/types';
import { IS_TEST_PAYMENT_PROVIDER } from '../../shared/constants';

export type CardData = {
  cardNumber: string;
  cardholder: string;
  expiryMonth: string;
  expiryYear: string;
  cvv: string;
  country: string;
  zip: string;
};

/**
 * The keys are those of `PaymentState`, so that the caller can merge an answer into it as it is.
 */
type CardAnswer = Pick<PaymentState, 'stripeCredentials' | 'smartGlocalCredentials' | 'error'>;

type StripeAnswer = { id: string; type: string; error?: CardError };
type SmartGlocalAnswer = { status?: string; data?: { token?: string } };

const describeRefusal = (): CardAnswer => ({ error: { description: translate('payment error') } });

/** Returns nothing if the invoice has an unknown payment provider, or lacks the key for it. */
export function makeCardToken({ nativeProvider, nativeParams }: PaymentState, card: CardData) {
  const { publishableKey, publicToken } = nativeParams ?? {};
  // The catch also covers a lost connection and a body that isn't JSON, such as an empty one.
  if (nativeProvider === 'stripe' && publishableKey) return askStripe(publishableKey, card).catch(describeRefusal);
  if (nativeProvider === 'smartglocal' && publicToken) return askSmartGlocal(publicToken, card).catch(describeRefusal);
  return undefined;
}

async function askStripe(publishableKey: string, card: CardData): Promise<CardAnswer> {
  const response = await fetch(`${getPaymentServices().stripe}/v1/tokens`, {
    method: 'POST',
    headers: {
      'Content-Type': 'application/x-www-form-urlencoded',
      Authorization: `Bearer ${publishableKey}`,
    },
    // Sent in the body, because addresses are often written to logs.
    body: new URLSearchParams({
      'card[number]': card.cardNumber,
      'card[exp_month]': card.expiryMonth,
      'card[exp_year]': card.expiryYear,
      'card[cvc]': card.cvv,
      'card[address_zip]': card.zip,
      'card[address_country]': card.country,
    }),
  });
  // `fetch` also resolves for HTTP error statuses, so a refusal is recognised by `error` in the
  // body.
  const { error, type, id } = (await response.json()) as StripeAnswer;
  return error ? { error: mapCardError(error) } : { stripeCredentials: { type, id } };
}

async function askSmartGlocal(publicToken: string, card: CardData): Promise<CardAnswer> {
  const { smartGlocal, smartGlocalTest } = getPaymentServices();
  const response = await fetch(`${IS_TEST_PAYMENT_PROVIDER ? smartGlocalTest : smartGlocal}/cds/v1/tokenize/card`, {
    method: 'POST',
    headers: { Accept: 'application/json', 'Content-Type': 'application/json', 'X-PUBLIC-TOKEN': publicToken },
    body: JSON.stringify({
      card: {
        number: keepDigits(card.cardNumber),
        expiration_month: card.expiryMonth,
        expiration_year: card.expiryYear,
        security_code: keepDigits(card.cvv),
      },
    }),
  });
  const { status, data } = (await response.json()) as SmartGlocalAnswer;
  // Both are needed: `ok` without a token counts as a refusal, like any other status.
  return status === 'ok' && data?.token
    ? { smartGlocalCredentials: { type: 'card', token: data.token } }
    : describeRefusal();
}

/**
 * For example, '4242 4242 4242 4242' becomes '4242424242424242'.
 */
function keepDigits(text: string) {
  return text.replace(/\D/g, '');
}
