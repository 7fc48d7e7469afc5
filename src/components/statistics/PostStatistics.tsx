/*
 * Shows the statistics of one message or story above a growing list of its public shares. The
 * container picks the current post and its data from the tab's statistics, depending on the type.
 * Whenever the post changes, an effect requests its statistics, and the result arrives through the
 * global state. Scrolling then requests further shares. Two small wrappers fix the type for their
 * callers.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  usePreviousWhileEmpty,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectChatFullInfo, selectTabRecord } from '../../global/selectors';
import type { PostStatisticsState } from '../../global/types';
import { LoadMoreDirection } from '../../shared/enums';
import LazyScrollList from '../ui/lists/LazyScrollList';
import Loading from '../ui/placeholders/Loading';
import Charts, { type GraphTitles } from './charts/Charts';
import StatsOverviewTable from './overview/StatsOverviewTable';
import PublicShare from './posts/PublicShare';
import './Statistics.scss';

type OwnProps = { chatId: string; type: 'message' | 'story' };
/**
 * `postId` is missing while no post is selected, and `statistics` is missing until they are
 * loaded.
 */
type StateProps = { postId?: number; statistics?: PostStatisticsState; dcId?: number };

/**
 * Only the title of the views differs between the two types.
 */
const GRAPHS: Record<OwnProps['type'], GraphTitles> = {
  message: { viewsGraph: 'Stats.MessageInteractionsTitle', reactionsGraph: 'ReactionsByEmotionChartTitle' },
  story: { viewsGraph: 'Stats.StoryInteractionsTitle', reactionsGraph: 'ReactionsByEmotionChartTitle' },
};

/** The statistics of a single post or story, with its public shares. */
const PostStatistics = ({ chatId, type, postId, dcId, ...state }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // While the screen closes, it keeps its content.
  const shown = usePreviousWhileEmpty(postId ? { postId, statistics: state.statistics } : undefined, true);

  // Serves both the effect below and the retry of the placeholder, so both request the post that
  // is current at that moment. Without a post there is nothing to request.
  const load = useStableCallback(() => {
    if (!postId) return;
    if (type === 'message') getActions().loadMessageStatistics({ chatId, messageId: postId });
    else getActions().loadStoryStatistics({ chatId, storyId: postId });
  });
  useDeferredEffect(load, [chatId, type, postId]);

  // The type is tested first, so a story loads more shares in either direction, while a message
  // does so only when the list asks for older items. While the screen closes, `postId` is already
  // gone and the remaining content requests nothing.
  const loadMore = useStableCallback(({ direction }: { direction: LoadMoreDirection }) => {
    if (!postId) return;
    if (type === 'story') getActions().loadStoryPublicForwards({ chatId, storyId: postId });
    else if (direction === LoadMoreDirection.Backwards)
      getActions().loadMessagePublicForwards({ chatId, messageId: postId });
  });

  // The retry repeats the request for the same post, which the effect wouldn't do by itself
  // because its dependencies haven't changed.
  if (!shown?.statistics) return <Loading onRetry={load} />;
  const { publicForwards, publicForwardsData } = shown.statistics;

  // The post id as key gives each post a new list, so nothing such as a scroll position is carried
  // over from the previous one. A share of a story has 'story' in its key, because a story and a
  // message of the same peer can have equal ids: '5/story7' and '5/7' stay distinct.
  return (
    <LazyScrollList
      key={shown.postId}
      className="Statistics custom-scroll"
      dir={translate.isRtl ? 'rtl' : undefined}
      items={publicForwardsData}
      itemSelector=".public-share"
      noScrollRestore
      noFastList
      beforeChildren={
        <>
          <StatsOverviewTable title={translate('StatisticOverview')} type={type} statistics={shown.statistics} />
          <Charts titles={GRAPHS[type]} statistics={shown.statistics} dcId={dcId} />
          {Boolean(publicForwards) && <h3 className="shares-title">{translate('Stats.Message.PublicShares')}</h3>}
        </>
      }
      // The first page of shares comes with the statistics. Only further pages are requested here.
      onLoadMore={publicForwardsData && loadMore}
    >
      {publicForwardsData?.map((share) => (
        <PublicShare
          key={'storyId' in share ? `${share.peerId}/story${share.storyId}` : `${share.chat.id}/${share.messageId}`}
          share={share}
        />
      ))}
    </LazyScrollList>
  );
};

const PostStatisticsContainer = memo(
  withGlobal<OwnProps>((global, { chatId, type }): StateProps => {
    // The tab keeps messages and stories in separate fields. The id and the data must be taken
    // from the same pair, or the statistics of one would be shown for the other.
    const { currentMessageId, currentMessage, currentStoryId, currentStory } = selectTabRecord(global).statistics;
    const isMessage = type === 'message';
    return {
      postId: isMessage ? currentMessageId : currentStoryId,
      statistics: isMessage ? currentMessage : currentStory,
      dcId: selectChatFullInfo(global, chatId)?.statisticsDcId,
    };
  })(PostStatistics),
);

export const MessageStatistics = ({ chatId }: { chatId: string }) => (
  <PostStatisticsContainer chatId={chatId} type="message" />
);

export const StoryStatistics = ({ chatId }: { chatId: string }) => (
  <PostStatisticsContainer chatId={chatId} type="story" />
);
