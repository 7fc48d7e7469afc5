/*
 * Holds the list of Premium features and derives from it what the dialog shows: the look of a
 * feature, the order of the rows, and the order of the preview pages. The order from the server
 * passes through `orderFeatures` first, and `orderFeaturePages` narrows that result. So a page can
 * only exist for a feature that also has a row.
 */
import adsUrl from '../../assets/pictures/premium/PremiumAds.svg';
import badgeUrl from '../../assets/pictures/premium/PremiumBadge.svg';
import chatsUrl from '../../assets/pictures/premium/PremiumChats.svg';
import emojiUrl from '../../assets/pictures/premium/PremiumEmoji.svg';
import fileUrl from '../../assets/pictures/premium/PremiumFile.svg';
import limitsUrl from '../../assets/pictures/premium/PremiumLimits.svg';
import reactionsUrl from '../../assets/pictures/premium/PremiumReactions.svg';
import speedUrl from '../../assets/pictures/premium/PremiumSpeed.svg';
import statusUrl from '../../assets/pictures/premium/PremiumStatus.svg';
import stickersUrl from '../../assets/pictures/premium/PremiumStickers.svg';
import translateUrl from '../../assets/pictures/premium/PremiumTranslate.svg';
import videoUrl from '../../assets/pictures/premium/PremiumVideo.svg';
import voiceUrl from '../../assets/pictures/premium/PremiumVoice.svg';
import type { AppPremiumPromo } from '../../shared/types';

/** The features by their names on the server, with the first part of their language keys. */
const FEATURES = {
  stories: { langKey: 'PremiumPreviewStories', iconUrl: statusUrl },
  double_limits: { langKey: 'PremiumPreviewLimits', iconUrl: limitsUrl },
  more_upload: { langKey: 'PremiumPreviewUploads', iconUrl: fileUrl },
  faster_download: { langKey: 'PremiumPreviewDownloadSpeed', iconUrl: speedUrl },
  voice_to_text: { langKey: 'PremiumPreviewVoiceToText', iconUrl: voiceUrl },
  no_ads: { langKey: 'PremiumPreviewNoAds', iconUrl: adsUrl },
  infinite_reactions: { langKey: 'PremiumPreviewReactions2', iconUrl: reactionsUrl },
  premium_stickers: { langKey: 'PremiumPreviewStickers', iconUrl: stickersUrl },
  animated_emoji: { langKey: 'PremiumPreviewEmoji', iconUrl: emojiUrl },
  advanced_chat_management: { langKey: 'PremiumPreviewAdvancedChatManagement', iconUrl: chatsUrl },
  profile_badge: { langKey: 'PremiumPreviewProfileBadge', iconUrl: badgeUrl },
  animated_userpics: { langKey: 'PremiumPreviewAnimatedProfiles', iconUrl: videoUrl },
  emoji_status: { langKey: 'PremiumPreviewEmojiStatus', iconUrl: statusUrl },
  translations: { langKey: 'PremiumPreviewTranslations', iconUrl: translateUrl },
};

/**
 * Derived from the table, so a new entry there extends the type as well.
 */
export type PremiumFeature = keyof typeof FEATURES;

/**
 * The order of the entries above is the order shown when the server sends none. Moving an entry
 * therefore changes the dialog.
 */
const PREMIUM_FEATURE_ORDER = Object.keys(FEATURES) as PremiumFeature[];
/** The pages of these features show more than a video. */
const DRAWN_FEATURES: readonly string[] = ['double_limits', 'premium_stickers', 'stories'];

/**
 * Returns language keys, not texts, so the caller has to translate both. For `stories` they are
 * `PremiumPreviewStories` and `PremiumPreviewStoriesDescription`, and both must exist in the
 * language pack.
 */
export function getFeatureLook(feature: PremiumFeature) {
  const { langKey, iconUrl } = FEATURES[feature];
  return { iconUrl, title: langKey, description: `${langKey}Description` };
}

/** Features that this version of the client doesn't know are left out. */
export function orderFeatures(promoOrder: readonly string[] | undefined) {
  // An empty order is still an order and gives an empty list. Without one, the shared array itself
  // is returned, so callers must not sort or change it.
  return promoOrder ? promoOrder.filter((key): key is PremiumFeature => key in FEATURES) : PREMIUM_FEATURE_ORDER;
}

/** Returns the features that have a page with a preview. */
export function orderFeaturePages(
  promoOrder: readonly string[] | undefined,
  { videoSections }: Pick<AppPremiumPromo, 'videoSections'>,
) {
  // A drawn feature needs no video. With no videos at all, the order `stories`, `no_ads`,
  // `double_limits` gives `stories` and `double_limits`.
  return orderFeatures(promoOrder).filter((key) => DRAWN_FEATURES.includes(key) || videoSections.includes(key));
}
