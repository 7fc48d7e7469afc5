/*
 * Converts what the server tells about Premium, boosts, giveaways and gift codes into plain
 * objects for the app. The builders don't depend on each other, apart from the promo, which
 * converts its subscription options here. Peers become the app's string ids: peerIdOfPeer takes a
 * whole peer, while peerIdOf takes a bare id and has to be told its kind.
 */
import { dropFalsy } from '../../../shared/collections';
import type {
  AppBoostStatus,
  AppGiftCodeInfo,
  AppGiveawayInfo,
  AppMyBoost,
  AppPremiumPromo,
  AppPremiumSubscriptionOption,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { peerIdOf, peerIdOfPeer } from '../peerIds';
import { toAppMessageEntity } from './formattedText';
import { toAppDocument } from './media';
import { toPartFigure } from './statistics';

export function toAppPremiumPromo(promo: Api.help.PremiumPromo): AppPremiumPromo {
  // Sections and videos belong together by index, so gaps are kept here until both lists are
  // filtered by the same test. If the second of three sections has no usable video, the first and
  // third remain in both lists, still in step.
  const videos = promo.videoSections.map((_section, i) => promo.videos[i] && toAppDocument(promo.videos[i]));
  return {
    statusText: promo.statusText,
    statusEntities: promo.statusEntities.map(toAppMessageEntity),
    // A feature without a video has nothing to show.
    videoSections: promo.videoSections.filter((_section, i) => videos[i]),
    videos: dropFalsy(videos),
    options: promo.options.map(toAppSubscriptionOption),
  };
}

function toAppSubscriptionOption(option: Api.PremiumSubscriptionOption): AppPremiumSubscriptionOption {
  return {
    isCurrent: option.current,
    canPurchaseUpgrade: option.canPurchaseUpgrade,
    currency: option.currency,
    amount: Number(option.amount),
    botUrl: option.botUrl,
    months: option.months,
  };
}

/**
 * A boost slot that isn't assigned to a peer has an undefined chatId.
 */
export function toAppMyBoost({ date, expires, slot, cooldownUntilDate, peer }: Api.MyBoost): AppMyBoost {
  return { date, expires, slot, cooldownUntil: cooldownUntilDate, chatId: peer && peerIdOfPeer(peer) };
}

export function toAppBoostStatus(status: Api.premium.BoostsStatus): AppBoostStatus {
  return {
    level: status.level,
    currentLevelBoosts: status.currentLevelBoosts,
    boosts: status.boosts,
    hasMyBoost: status.myBoost,
    boostUrl: status.boostUrl,
    nextLevelBoosts: status.nextLevelBoosts,
    ...(status.audience && { premiumSubscribers: toPartFigure(status.audience) }),
  };
}

export function toAppGiveawayInfo(info: Api.payments.TypeGiveawayInfo): AppGiveawayInfo {
  const { startDate } = info;
  if (info instanceof Api.payments.GiveawayInfo) {
    // This is a bare id, so its kind is given as a channel. The comparison with undefined keeps
    // the conversion from running without an id.
    const { adminDisallowedChatId } = info;
    return {
      type: 'active',
      startDate,
      isParticipating: info.participating,
      adminDisallowedChatId:
        adminDisallowedChatId === undefined ? undefined : peerIdOf(adminDisallowedChatId, 'channel'),
      disallowedCountry: info.disallowedCountry,
      joinedTooEarlyDate: info.joinedTooEarlyDate,
      isPreparingResults: info.preparingResults,
    };
  }
  // Whatever isn't a GiveawayInfo is taken to be the results of a finished giveaway.
  return {
    type: 'results',
    startDate,
    activatedCount: info.activatedCount,
    finishDate: info.finishDate,
    winnersCount: info.winnersCount,
    giftCodeSlug: info.giftCodeSlug,
    isRefunded: info.refunded,
    isWinner: info.winner,
  };
}

/**
 * The receiver is a bare user id, but the sender is a whole peer, so the two need different
 * converters. Either may be absent and is undefined then.
 */
export function toAppGiftCodeInfo(code: Api.payments.CheckedGiftCode): AppGiftCodeInfo {
  const { toId, fromId } = code;
  return {
    date: code.date,
    months: code.months,
    toId: toId === undefined ? undefined : peerIdOf(toId, 'user'),
    fromId: fromId && peerIdOfPeer(fromId),
    usedAt: code.usedDate,
    isFromGiveaway: code.viaGiveaway,
    giveawayMessageId: code.giveawayMsgId,
  };
}
