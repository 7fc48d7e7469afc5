/*
 * Builds the page that offers premium: a status text that depends on whether the user has it, the
 * feature videos and the prices. The link of each option carries its number of months as the start
 * parameter for the bot, so 12 months end in `?start=12`.
 */
import { PREMIUM_BOT, premiumOptions } from '../../payments/premium';
import { Api } from '../../schema';
import type { On } from '../registry';
import { CURRENCY } from './invoices';

/** The features and prices of premium. */
export function addPremiumMethods(on: On): void {
  on(Api.help.GetPremiumPromo, (_request, call) => {
    const { world, user } = call;
    const options = premiumOptions().map(
      ({ months, amount }) =>
        new Api.PremiumSubscriptionOption({
          months,
          currency: CURRENCY,
          amount: BigInt(amount),
          botUrl: `https://vx.example/${PREMIUM_BOT}?start=${months}`,
        }),
    );
    // Copied into an array because the pairs are gone through twice, once for the features and
    // once for the documents.
    const videos = [...world.premiumVideos.entries()];
    return new Api.help.PremiumPromo({
      statusText: call.write(user.isPremium ? 'isSubscribed' : 'notSubscribed'),
      statusEntities: [],
      videoSections: videos.map(([feature]) => feature),
      videos: videos.flatMap(([, id]) => world.documents.get(id) ?? []),
      options,
      users: [],
    });
  });
}
