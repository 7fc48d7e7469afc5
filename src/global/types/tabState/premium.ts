/*
 * Describes a tab's dialogs for Premium, gifts, boosts, gift codes and limits. The entries are
 * independent of each other, and a missing one means that there is nothing to show.
 */
import type { LimitName } from '../../../shared/constants';
import type { AppBoostStatus, AppGiftCodeInfo, AppMyBoost, AppPremiumPromo } from '../../../shared/types';

export interface PremiumTabState {
  premiumModal?: {
    isOpen?: boolean;
    isClosing?: boolean;
    promo: AppPremiumPromo;
    initialSection?: string;
    fromUserId?: string;
    toUserId?: string;
    isGift?: boolean;
    monthsAmount?: number;
    isSuccess?: boolean;
  };
  giftPremiumModal?: { isOpen?: boolean; forUserId?: string; monthlyCurrency?: string; monthlyAmount?: string };
  boostModal?: { chatId: string; boostStatus?: AppBoostStatus; myBoosts?: AppMyBoost[]; isApplying?: boolean };
  /**
   * `info` is required here, so the entry can't be made with the slug alone.
   */
  giftCodeModal?: {
    slug: string;
    info: AppGiftCodeInfo;
    message?: { chatId: string; messageId: number };
    isApplying?: boolean;
  };
  limitReachedModal?: { limit: LimitName };
}
