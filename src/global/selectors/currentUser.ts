/*
 * Answers whether the signed-in user has premium and whether buying it is blocked. Without a
 * current user, or when their record is absent, premium counts as false.
 */
import type { AppUser } from '../../shared/types';
import type { GlobalState } from '../types';

export function selectIsCurrentUserPremium(global: GlobalState): boolean {
  const { currentUserId } = global;
  const user = currentUserId ? (global.users.byId[currentUserId] as AppUser | undefined) : undefined;
  return Boolean(user?.isPremium);
}

/** Purchases are blocked until the server's configuration has loaded. */
export function selectIsPremiumPurchaseBlocked({ appConfig }: GlobalState) {
  return appConfig ? Boolean(appConfig.isPremiumPurchaseBlocked) : true;
}
