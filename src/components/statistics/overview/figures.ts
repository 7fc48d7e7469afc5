/**
 * Defines which figures each kind of overview table shows, in which order and under which titles.
 * StatsOverviewTable picks the rows by type, looks up each name in its statistics object and
 * passes the cell on to describeFigure, which applies the two display options. A new figure
 * therefore needs only an entry here, provided that the statistics have a field of that name.
 */
export type FigureTableType = 'channel' | 'group' | 'message' | 'story' | 'boost';

export type FigureCell = {
  /**
   * The field to read from the statistics. A missing field isn't reported but shown as 0, so a
   * misspelt name is easy to overlook.
   */
  name: string;
  langKey: string;
  /**
   * Puts "≈" before plain numbers and absolute parts. Figures with a change ignore it.
   */
  isApproximate?: boolean;
  /** Shows the number as well as the percentage. */
  withAbsoluteValue?: boolean;
};

/**
 * The name of the first cell also serves as the key of the row, so it must be unique within its
 * table.
 */
type Row = [FigureCell, FigureCell];

export const FIGURES: Record<FigureTableType, Row[]> = {
  channel: [
    [
      { name: 'followers', langKey: 'ChannelStats.Overview.Followers' },
      { name: 'enabledNotifications', langKey: 'ChannelStats.Overview.EnabledNotifications' },
    ],
    [
      { name: 'viewsPerPost', langKey: 'ChannelStats.Overview.ViewsPerPost' },
      { name: 'viewsPerStory', langKey: 'ChannelStats.Overview.ViewsPerStory' },
    ],
    [
      { name: 'sharesPerPost', langKey: 'ChannelStats.Overview.SharesPerPost' },
      { name: 'sharesPerStory', langKey: 'ChannelStats.Overview.SharesPerStory' },
    ],
    [
      { name: 'reactionsPerPost', langKey: 'ChannelStats.Overview.ReactionsPerPost' },
      { name: 'reactionsPerStory', langKey: 'ChannelStats.Overview.ReactionsPerStory' },
    ],
  ],
  group: [
    [
      { name: 'members', langKey: 'Stats.GroupMembers' },
      { name: 'messages', langKey: 'Stats.GroupMessages' },
    ],
    [
      { name: 'viewers', langKey: 'Stats.GroupViewers' },
      { name: 'posters', langKey: 'Stats.GroupPosters' },
    ],
  ],
  message: [
    [
      { name: 'viewsCount', langKey: 'Stats.Message.Views' },
      { name: 'publicForwards', langKey: 'Stats.Message.PublicShares' },
    ],
    [
      { name: 'reactionsCount', langKey: 'Channel.Stats.Overview.Reactions' },
      { name: 'forwardsCount', langKey: 'Stats.Message.PrivateShares', isApproximate: true },
    ],
  ],
  story: [
    [
      { name: 'viewsCount', langKey: 'Channel.Stats.Overview.Views' },
      { name: 'publicForwards', langKey: 'PublicShares' },
    ],
    [
      { name: 'reactionsCount', langKey: 'Channel.Stats.Overview.Reactions' },
      { name: 'forwardsCount', langKey: 'PrivateShares' },
    ],
  ],
  boost: [
    [
      { name: 'level', langKey: 'Stats.Boosts.Level' },
      {
        name: 'premiumSubscribers',
        langKey: 'Stats.Boosts.PremiumSubscribers',
        isApproximate: true,
        withAbsoluteValue: true,
      },
    ],
    [
      { name: 'boosts', langKey: 'Stats.Boosts.ExistingBoosts' },
      { name: 'remainingBoosts', langKey: 'Stats.Boosts.BoostsToLevelUp' },
    ],
  ],
};
