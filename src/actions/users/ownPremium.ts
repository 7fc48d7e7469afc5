import type { AppActions } from '../../global/actionPayloads';
import { selectIsCurrentUserPremium } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppUser } from '../../shared/types';

/**
 * Handles a change of the user's premium status, before the new record
 * is stored. If the purchase window is open, it shows a confirmation.
 */
export function applyPremiumChange(global: GlobalState, actions: AppActions, user: Partial<AppUser>): GlobalState {
  // In records with `isMin`, or without the field, the status is unknown.
  if (user.id !== global.currentUserId || user.isMin || !('isPremium' in user)) return global;
  const isPremium = Boolean(user.isPremium);
  if (selectIsCurrentUserPremium(global) === isPremium) return global;

  if (isPremium) {
    for (const { id: tabId, premiumModal } of Object.values(global.byTabId)) {
      if (premiumModal?.isOpen) actions.openPremiumModal({ isSuccess: true, tabId });
    }
  }
  return { ...global, translations: { byChatId: {} } };
}
