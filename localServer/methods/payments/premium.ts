import { Api } from '../../schema';
import type { On } from '../registry';
import { CURRENCY } from './invoices';

/** What premium offers, and for how much. */
export function addPremiumMethods(on: On): void {
  on(Api.help.GetPremiumPromo, (_request, call) => {
    const options = [12, 6, 1].map(
      (months) =>
        new Api.PremiumSubscriptionOption({
          months,
          currency: CURRENCY,
          amount: BigInt(months * 300 + 199),
          botUrl: 'https://vx.example/premiumbot',
        }),
    );
    return new Api.help.PremiumPromo({
      statusText: call.user.isPremium
        ? 'You are subscribed to Premium.'
        : 'Go beyond the limits and unlock more features.',
      statusEntities: [],
      videoSections: [],
      videos: [],
      options,
      users: [],
    });
  });
}
