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
  /** How many have shared it with everybody, and those of them who are known. */
  publicForwards?: number;
  publicForwardsData?: AppPublicForward[];
  /** Of the next page. */
  nextOffset?: string;
}

export type ChatStatistics = AppChannelStatistics | AppGroupStatistics;
export type StatisticsGraphName = Extract<keyof AppChannelStatistics | keyof AppGroupStatistics, `${string}Graph`>;

export interface StatisticsState {
  byChatId: Record<string, ChatStatistics>;
  /** The server didn't tell its figures. */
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
    /** When each booster's boost ends, by user id. */
    boosters?: Record<string, number>;
    boosterIds?: string[];
    count?: number;
    nextOffset?: string;
    isLoadingBoosters?: boolean;
  };
}
