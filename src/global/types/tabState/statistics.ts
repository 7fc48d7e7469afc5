import type {
  AppBoostStatus,
  AppChannelStatistics,
  AppGroupStatistics,
  AppPostStatistics,
  AppPublicForward,
} from '../../../shared/types';

export interface PostForwards {
  publicForwards?: number;
  publicForwardsData?: AppPublicForward[];
  nextOffset?: string;
}

export interface PostStatisticsState extends AppPostStatistics, PostForwards {
  viewsCount?: number;
  forwardsCount?: number;
  reactionsCount?: number;
}

export interface StatisticsState {
  byChatId: Record<string, AppChannelStatistics | AppGroupStatistics>;
  currentMessageId?: number;
  currentMessage?: PostStatisticsState;
  currentStoryId?: number;
  currentStory?: PostStatisticsState;
}

export interface StatisticsTabState {
  isStatisticsShown?: boolean;
  statistics: StatisticsState;
  boostStatistics?: {
    chatId: string;
    boostStatus?: AppBoostStatus;
    /** When each booster's boost ends, by user id. */
    boosters?: Record<string, number>;
    boosterIds?: string[];
    count?: number;
    nextOffset?: string;
    isLoadingBoosters?: boolean;
  };
}
