import type {
  AppBoostStatus,
  AppChannelStatistics,
  AppGroupStatistics,
  AppPostStatistics,
  AppPublicForward,
} from '../../../shared/types';

export interface PostStatisticsState extends AppPostStatistics {
  viewsCount?: number;
  forwardsCount?: number;
  reactionsCount?: number;
  /** The number of public forwards. `publicForwardsData` has those that are known. */
  publicForwards?: number;
  publicForwardsData?: AppPublicForward[];
  /** The offset of the next page. */
  nextOffset?: string;
}

export type ChatStatistics = AppChannelStatistics | AppGroupStatistics;
export type StatisticsGraphName = Extract<keyof AppChannelStatistics | keyof AppGroupStatistics, `${string}Graph`>;

export interface StatisticsState {
  byChatId: Record<string, ChatStatistics>;
  /** The chat whose statistics the server has refused. */
  refusedChatId?: string;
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
    /** The end of each booster's boost, by user id. */
    boosters?: Record<string, number>;
    boosterIds?: string[];
    count?: number;
    nextOffset?: string;
    isLoadingBoosters?: boolean;
  };
}
