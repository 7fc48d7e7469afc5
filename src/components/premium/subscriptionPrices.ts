type Subscription = { months: number; amount: number; currency: string };

export function getMonthlyAmount({ months, amount }: Subscription) {
  return Math.floor(amount / months);
}

/** Returns the discount in per cent, compared with the price of a single month. */
export function getDiscount(subscription: Subscription, fullMonthlyAmount: number | undefined) {
  const monthlyAmount = getMonthlyAmount(subscription);
  if (!fullMonthlyAmount || fullMonthlyAmount <= monthlyAmount) return undefined;
  return Math.ceil(100 - monthlyAmount / (fullMonthlyAmount / 100));
}

/**
 * Returns the monthly price with which gifts are compared. If the usual
 * price is unknown or in another currency, it is that of the cheapest gift.
 */
export function getGiftMonthlyAmount(gifts: readonly Subscription[], monthlyCurrency?: string, monthlyAmount?: number) {
  if (!gifts.length) return undefined;
  const cheapest = gifts.reduce((found, gift) => (gift.amount < found.amount ? gift : found));
  return monthlyAmount && cheapest.currency === monthlyCurrency ? monthlyAmount : getMonthlyAmount(cheapest);
}
