type Subscription = { months: number; amount: number; currency: string };

export function getMonthlyAmount({ months, amount }: Subscription) {
  return Math.floor(amount / months);
}

/** In per cent, compared with a month that is paid by itself. */
export function getDiscount(subscription: Subscription, fullMonthlyAmount: number | undefined) {
  const monthlyAmount = getMonthlyAmount(subscription);
  if (!fullMonthlyAmount || fullMonthlyAmount <= monthlyAmount) return undefined;
  return Math.ceil(100 - monthlyAmount / (fullMonthlyAmount / 100));
}

/** A month of a gift is compared with the usual price, or else with the cheapest gift. */
export function getGiftMonthlyAmount(gifts: readonly Subscription[], monthlyCurrency?: string, monthlyAmount?: number) {
  if (!gifts.length) return undefined;
  const cheapest = gifts.reduce((found, gift) => (gift.amount < found.amount ? gift : found));
  return monthlyAmount && cheapest.currency === monthlyCurrency ? monthlyAmount : getMonthlyAmount(cheapest);
}
