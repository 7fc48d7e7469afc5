/*
 * Shows the statistics of a channel or a group: a table of figures, the charts and, where the data
 * has them, the latest posts. The component requests its data through an action after mounting,
 * and withGlobal hands it the result from the global state. Until then it shows a loading sign, or
 * a retry button if the request for this chat was refused. The same flag, isGroup, decides what is
 * requested, which table is used and which charts appear, so these stay in step.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { isChatSuperGroup } from '../../global/helpers';
import { selectChat, selectChatFullInfo, selectStatistics, selectTabRecord } from '../../global/selectors';
import type { ChatStatistics } from '../../global/types';
import NothingFound from '../common/NothingFound';
import Loading from '../ui/placeholders/Loading';
import Charts, { type GraphTitles } from './charts/Charts';
import StatsOverviewTable from './overview/StatsOverviewTable';
import RecentMessage from './posts/RecentMessage';
import RecentStory from './posts/RecentStory';
import './Statistics.scss';

type OwnProps = { chatId: string };
/**
 * The statistics are missing both before the first answer and after a refusal; isRefused tells the
 * two apart.
 */
type StateProps = { statistics?: ChatStatistics; isRefused: boolean; isGroup: boolean; dcId?: number };

/**
 * The order of the entries is the order of the charts on the page. The keys must be the names of
 * the fields in the loaded statistics; a name without a graph there shows nothing.
 */
const CHANNEL_GRAPHS: GraphTitles = {
  growthGraph: 'ChannelStats.Graph.Growth',
  followersGraph: 'ChannelStats.Graph.Followers',
  muteGraph: 'ChannelStats.Graph.Notifications',
  topHoursGraph: 'ChannelStats.Graph.ViewsByHours',
  viewsBySourceGraph: 'ChannelStats.Graph.ViewsBySource',
  newFollowersBySourceGraph: 'ChannelStats.Graph.NewFollowersBySource',
  languagesGraph: 'ChannelStats.Graph.Language',
  interactionsGraph: 'ChannelStats.Graph.Interactions',
  reactionsByEmotionGraph: 'ChannelStats.Graph.Reactions',
  storyInteractionsGraph: 'ChannelStats.Graph.Stories',
  storyReactionsByEmotionGraph: 'ChannelStats.Graph.StoriesReactions',
};

const GROUP_GRAPHS: GraphTitles = {
  growthGraph: 'Stats.GroupGrowthTitle',
  membersGraph: 'Stats.GroupMembersTitle',
  languagesGraph: 'Stats.GroupLanguagesTitle',
  messagesGraph: 'Stats.GroupMessagesTitle',
  actionsGraph: 'Stats.GroupActionsTitle',
  topHoursGraph: 'Stats.GroupTopHoursTitle',
};

const Statistics = ({ chatId, statistics, isRefused, isGroup, dcId }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const load = useStableCallback(() => getActions().loadStatistics({ chatId, isGroup }));
  // The effect runs again when the chat changes, and also when isGroup changes, as the request
  // depends on both.
  useDeferredEffect(load, [chatId, isGroup]);

  // Data is checked before the refusal, so statistics that are already there stay visible even if
  // a later request is refused.
  if (!statistics) {
    if (!isRefused) return <Loading />;
    return <NothingFound text={translate("The statistics can't be loaded now.")} onRetry={load} />;
  }
  // Not every kind of statistics has this field. An empty list also hides the heading below. An
  // entry without a msgId is a story, and its key gets a prefix, so that story 5 and message 5 can
  // be in the list together.
  const recentPosts = 'recentPosts' in statistics ? statistics.recentPosts : [];

  return (
    <div className="Statistics custom-scroll" dir={translate.isRtl ? 'rtl' : undefined}>
      <StatsOverviewTable
        title={translate('StatisticOverview')}
        type={isGroup ? 'group' : 'channel'}
        statistics={statistics}
      />
      <Charts titles={isGroup ? GROUP_GRAPHS : CHANNEL_GRAPHS} statistics={statistics} dcId={dcId} />
      {recentPosts.length > 0 && (
        <section>
          <h3>{translate('ChannelStats.Recent.Header')}</h3>
          {recentPosts.map((counters) =>
            counters.msgId === undefined ? (
              <RecentStory
                key={`story${counters.storyId}`}
                chatId={chatId}
                storyId={counters.storyId}
                counters={counters}
              />
            ) : (
              <RecentMessage key={counters.msgId} chatId={chatId} messageId={counters.msgId} counters={counters} />
            ),
          )}
        </section>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // As long as the chat is unknown, isGroup is false. If it then turns out to be a supergroup,
    // the flag changes and the component loads again.
    const chat = selectChat(global, chatId);
    return {
      statistics: selectStatistics(global, chatId),
      isRefused: selectTabRecord(global).statistics.refusedChatId === chatId,
      isGroup: Boolean(chat && isChatSuperGroup(chat)),
      dcId: selectChatFullInfo(global, chatId)?.statisticsDcId,
    };
  })(Statistics),
);
