/*
 * Sells subscriptions as goods that exist only as names, so that no catalogue has to list each
 * period and recipient. `findPremium` reads such a name and builds the goods. After payment,
 * `handOverPremium` grants the subscription to the buyer or the recipient and, for a gift, posts a
 * message between them.
 */
import { Api } from '../schema';
import { userKey } from '../world/peers';
import { serviceMessage } from '../world/posting';
import type { News } from '../world/sequence';
import type { World } from '../world/world';
import type { Goods } from './goods';

export const PREMIUM_BOT = 'premiumbot';

/**
 * The first period is the default for a plain "premium", so the order matters.
 */
const PERIODS = [12, 6, 1];
const GIFT_PERIODS = [3, 6, 12];
const NAME = /^(?:premium(?:-(\d+))?|gift-(\d+)-(\d+))$/;

/**
 * Twelve months cost 12 * 300 + 199 = 3799, and one month costs 499.
 */
export const premiumOptions = () => PERIODS.map((months) => ({ months, amount: months * 300 + 199 }));
export const giftOptions = () => GIFT_PERIODS.map((months) => ({ months, amount: months * 250 + 499 }));

/**
 * The result must keep matching `NAME`, or `findPremium` can't read it back.
 */
export const giftNameOf = (months: number, userId: bigint) => `gift-${months}-${userId}`;

/**
 * Understands "premium" and "premium-6" for the user's own subscription, and "gift-6-1001" for a gift to the user 1001.
 */
export function findPremium(name: string): Goods | undefined {
  const match = NAME.exec(name);
  if (!match) return undefined;
  const [, ownMonths = PERIODS[0], giftMonths, userId] = match;
  const months = Number(giftMonths ?? ownMonths);
  // Only listed periods are sold: "premium-3" matches the pattern but finds no option, while
  // "gift-3-1001" costs 1249.
  const option = (userId ? giftOptions() : premiumOptions()).find((one) => one.months === months);
  if (!option) return undefined;
  const period = months === 1 ? 'A month' : `${months} months`;
  return {
    title: userId ? 'A gift of Premium' : 'Parlevox Premium',
    description: `${period} of everything that Parlevox has to offer.`,
    prices: [[period, option.amount]],
    premium: { months, userId: userId ? BigInt(userId) : undefined },
  };
}

export function handOverPremium(
  world: World,
  news: News,
  buyerId: bigint,
  { premium, prices: [[, amount]] }: Goods,
): void {
  // Callers must make sure that the goods include `premium`, as `finishOrder` does.
  const { months, userId } = premium!;
  grantPremium(world, news, userId ?? buyerId);
  if (userId === undefined) return;
  const action = new Api.MessageActionGiftPremium({ currency: 'USD', amount: BigInt(amount), months });
  serviceMessage({ world, news, userId: buyerId }, userKey(userId), action);
}

export function grantPremium(world: World, news: News, userId: bigint): void {
  const user = world.user(userId);
  if (!user) return;
  user.isPremium = true;
  world.users.changed(userId);
  news.tell(userId, new Api.UpdateUser({ userId }), new Api.UpdateConfig());
}
