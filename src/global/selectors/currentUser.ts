import type { AppUser } from '../../shared/types';
import type { GlobalState } from '../types';

export function selectIsCurrentUserPremium(global: GlobalState): boolean {
  const { currentUserId } = global;
  const user = currentUserId ? (global.users.byId[currentUserId] as AppUser | undefined) : undefined;
  return Boolean(user?.isPremium);
}

/** Nothing is for sale until the server has said that it is. */
export function selectIsPremiumPurchaseBlocked({ appConfig }: GlobalState) {
  return appConfig ? Boolean(appConfig.isPremiumPurchaseBlocked) : true;
}
