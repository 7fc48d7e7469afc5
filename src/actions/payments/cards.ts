import { addActionHandler, setGlobal } from '../../global';
import { replaceSmartGlocalCredentials, updatePayment } from '../../global/reducers';
import { PaymentStep } from '../../shared/enums';
import { type CardData, makeCardToken } from './cardTokens';
import { finishRequest, selectIdleOrder } from './paying';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Lets the payment provider create a token for the card. The card's data is sent to nobody else. */
    sendCredentialsInfo: { credentials: { data: CardData }; tabId?: number };
    /** Stores the token that the provider's own page has created. */
    setSmartGlocalCardInfo: { type: string; token: string; tabId?: number };
  }
}

addActionHandler('sendCredentialsInfo', async (global, _actions, { credentials, tabId }) => {
  const order = selectIdleOrder(global, tabId);
  const answer = order && makeCardToken(order, credentials.data);
  if (!answer) return;

  const noToken = { stripeCredentials: undefined, smartGlocalCredentials: undefined };
  setGlobal(updatePayment(global, { runningRequest: 'card', error: undefined, ...noToken }, tabId));
  const { error, ...token } = await answer;
  finishRequest(order, tabId, error ? { status: 'failed', error } : { ...token, step: PaymentStep.Checkout });
});

addActionHandler('setSmartGlocalCardInfo', (global, _actions, { type, token, tabId }) =>
  replaceSmartGlocalCredentials(global, { type, token }, tabId),
);
