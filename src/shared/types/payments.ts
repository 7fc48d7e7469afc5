/*
 * Describes payments as plain records: what a purchase asks for and costs, the receipt that sums
 * it up, and the data of premium subscriptions, boosts, giveaways and gift codes. `AppPaymentForm`
 * nests the price list and the buyer's saved details, while `AppPaymentInvoice` holds the texts
 * and the tip limits. A price line has no currency of its own, so it must stay with the record
 * that names one.
 */
import type { AppMessageEntity } from './formattedText';
import type { AppDocument, AppWebDocument } from './media';
import type { AppPartFigure } from './statistics';

// Amounts are in the currency's smallest unit.

export interface AppPrice {
  label: string;
  /**
   * For US dollars 145 means $1.45, but for yen, which has no smaller unit in use, it means 145
   * yen. Formatting therefore depends on the currency.
   */
  amount: number;
}

export interface AppShippingAddress {
  streetLine1: string;
  streetLine2: string;
  city: string;
  state: string;
  countryIso2: string;
  postCode: string;
}

export interface AppPaymentRequestedInfo {
  name?: string;
  phone?: string;
  email?: string;
  shippingAddress?: AppShippingAddress;
}

export interface AppSavedCredentials {
  id: string;
  title: string;
}

export interface AppInvoiceContainer {
  isTest?: boolean;
  isNameRequested?: boolean;
  isPhoneRequested?: boolean;
  isEmailRequested?: boolean;
  isShippingAddressRequested?: boolean;
  /** The price depends on the shipping method. */
  isFlexible?: boolean;
  shouldSendPhoneToProvider?: boolean;
  shouldSendEmailToProvider?: boolean;
  currency: string;
  prices: AppPrice[];
}

export interface AppPaymentNativeParams {
  needCardholderName: boolean;
  needCountry: boolean;
  needZip: boolean;
  publishableKey?: string;
  publicToken?: string;
}

export interface AppPaymentForm {
  url: string;
  canSaveCredentials?: boolean;
  isPasswordMissing?: boolean;
  formId: string;
  providerId: string;
  nativeProvider?: string;
  savedInfo?: AppPaymentRequestedInfo;
  invoiceContainer: AppInvoiceContainer;
  /**
   * Present even if `nativeProvider` is absent, so its presence doesn't show that a native
   * provider exists.
   */
  nativeParams: AppPaymentNativeParams;
  savedCredentials?: AppSavedCredentials[];
}

export interface AppPaymentInvoice {
  text: string;
  title: string;
  photo?: AppWebDocument;
  amount: number;
  currency: string;
  isTest?: boolean;
  isRecurring?: boolean;
  termsUrl?: string;
  maxTipAmount?: number;
  suggestedTipAmounts?: number[];
}

export interface AppPaymentReceipt {
  currency: string;
  prices: AppPrice[];
  /**
   * Leaves out `email`, so a receipt can't show the address that was entered in the form.
   */
  info: Pick<AppPaymentRequestedInfo, 'shippingAddress' | 'phone' | 'name'>;
  totalAmount: number;
  credentialsTitle: string;
  shippingPrices?: AppPrice[];
  shippingMethod?: string;
  tipAmount: number;
}

export interface AppShippingOption {
  id: string;
  title: string;
  amount: number;
  prices: AppPrice[];
}

export interface AppTemporaryPassword {
  /** Bytes as a text with one character per byte. */
  value: string;
  validUntil: number;
}

export interface AppPremiumSubscriptionOption {
  isCurrent?: boolean;
  canPurchaseUpgrade?: boolean;
  currency: string;
  amount: number;
  botUrl: string;
  months: number;
}

export interface AppPremiumPromo {
  statusText: string;
  /**
   * Positions in `statusText`; the two must be replaced together.
   */
  statusEntities: AppMessageEntity[];
  videoSections: string[];
  videos: AppDocument[];
  options: AppPremiumSubscriptionOption[];
}

export interface AppMyBoost {
  date: number;
  expires: number;
  slot: number;
  cooldownUntil?: number;
  /**
   * Absent while the slot isn't assigned to a chat.
   */
  chatId?: string;
}

export interface AppBoostStatus {
  level: number;
  currentLevelBoosts: number;
  boosts: number;
  hasMyBoost?: boolean;
  boostUrl: string;
  /**
   * Optional, so a progress display needs a case without a next level, where there is no span to
   * divide by.
   */
  nextLevelBoosts?: number;
  premiumSubscribers?: AppPartFigure;
}

/**
 * Only `startDate` is common to both forms; `type` must be checked before the other fields are
 * read.
 */
export type AppGiveawayInfo =
  | {
      type: 'active';
      startDate: number;
      isParticipating?: boolean;
      adminDisallowedChatId?: string;
      disallowedCountry?: string;
      joinedTooEarlyDate?: number;
      isPreparingResults?: boolean;
    }
  | {
      type: 'results';
      startDate: number;
      activatedCount: number;
      finishDate: number;
      winnersCount: number;
      giftCodeSlug?: string;
      isRefunded?: boolean;
      isWinner?: boolean;
    };

export interface AppGiftCodeInfo {
  date: number;
  months: number;
  toId?: string;
  fromId?: string;
  /**
   * Its presence shows that the code has been used.
   */
  usedAt?: number;
  isFromGiveaway?: boolean;
  giveawayMessageId?: number;
}
