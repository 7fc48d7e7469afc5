import type { AppActions } from '../../global/actionPayloads';
import { selectIsCurrentUserPremium } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppUser } from '../../shared/types';

/** What changes with the user's premium, before the new record is stored. Whoever is just buying it gets thanked. */
export function applyPremiumChange(global: GlobalState, actions: AppActions, user: Partial<AppUser>): GlobalState {
  // A record that says nothing of a flag does not mean that it is off.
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
