/*
 * Holds the logic behind the boost dialog that needs no component: which of the user's boosts to
 * use, and what the dialog says. The texts depend on the channel's level, on whether the user has
 * boosted it, and on the progress from `boostLevelProgress`.
 */
import { boostLevelProgress } from '../../../global/helpers';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppBoostStatus, AppMyBoost } from '../../../shared/types';

/** Returns a free boost. If there is none, returns the one that has been at another channel for the longest time. */
export function pickBoostToReplace(boosts: readonly AppMyBoost[] | undefined, chatId?: string) {
  const free = boosts?.find((boost) => !boost.chatId);
  // Without a `chatId` it can't be told which boosts are at other channels, so just a free one is
  // returned.
  if (free || !chatId) return free;
  const elsewhere = boosts?.filter((boost) => boost.chatId !== chatId) ?? [];
  // With dates 300 and 100 elsewhere and 50 at this channel, the boost dated 100 is picked. On
  // equal dates the earlier one in the list wins.
  return elsewhere.length
    ? elsewhere.reduce((oldest, boost) => (boost.date < oldest.date ? boost : oldest))
    : undefined;
}

/** Returns the texts of the dialog for a channel's boosts. */
export function describeBoosts(translate: TranslateFunction, chatTitle: string, status: AppBoostStatus) {
  const { level, hasMyBoost, currentLevelBoosts } = status;
  const { boosts, currentLevel, hasNextLevel, levelProgress, remainingBoosts } = boostLevelProgress(status, true);
  const moreBoosts = translate('ChannelBoost.MoreBoosts', remainingBoosts);
  const tellStories = (atLevel: number) => translate('ChannelBoost.StoriesPerDay', atLevel);

  function getTitle() {
    if (hasMyBoost) return translate('YouBoostedChannel2', chatTitle);
    return translate(level ? 'lng_boost_channel_title_more' : 'lng_boost_channel_title_first');
  }

  function getDescription() {
    if (!level) {
      return hasMyBoost
        ? translate('ChannelBoost.EnableStoriesMoreRequired', moreBoosts)
        : translate('ChannelBoost.EnableStoriesForChannelText', [chatTitle, moreBoosts]);
    }
    // The count is exactly what the current level takes, so the level was just reached. With 10
    // boosts and a threshold of 10 the text celebrates level 2, but with 11 it asks for more
    // boosts towards level 3.
    if (hasMyBoost && boosts === currentLevelBoosts) {
      return level === 1
        ? translate('ChannelBoost.EnabledStoriesForChannelText')
        : translate('ChannelBoost.BoostedChannelReachedLevel', [level, tellStories(level)]);
    }
    return translate('ChannelBoost.HelpUpgradeChannelText', [chatTitle, moreBoosts, tellStories(level + 1)]);
  }

  return {
    title: getTitle(),
    description: getDescription(),
    progress: {
      leftText: translate('BoostsLevel', currentLevel),
      rightText: hasNextLevel ? translate('BoostsLevel', currentLevel + 1) : undefined,
      progress: levelProgress,
      floatingBadgeText: String(boosts),
    },
  };
}
