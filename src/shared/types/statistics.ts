import type { AppChat } from './chats';

export type GraphType = 'line' | 'bar' | 'step' | 'area' | 'pie';

export interface GraphDataset {
  name: string;
  color: string;
  values: number[];
}

/** The data of one chart for the chart component. */
export interface GraphRecord {
  type: GraphType;
  /** The token for loading the detailed chart of one x value. Absent if there is no such chart. */
  zoomToken?: string;
  labelFormatter: string;
  tooltipFormatter: string;
  labels: number[];
  hideCaption: boolean;
  hasSecondYAxis: boolean;
  isStacked: boolean;
  isPercentage: boolean;
  datasets: GraphDataset[];
  /** Fractions of the whole range. */
  minimapRange: { begin: number; end: number };
  labelFromIndex: number;
  labelToIndex: number;
}

export interface AppComparedFigure {
  current: number;
  change: number;
  /** A text with two decimals. Absent if there is no earlier value to compare with. */
  percentage?: string;
}

export interface AppPartFigure {
  part: number;
  total: number;
  /** A text with two decimals. */
  percentage: string;
}

export type AppStatisticsValue = AppComparedFigure | AppPartFigure;

export type AppPostInteractionCounters = {
  viewsCount: number;
  forwardsCount: number;
  reactionsCount: number;
} & ({ msgId: number; storyId?: undefined } | { storyId: number; msgId?: undefined });

/** Charts that are not loaded yet are given as a text: the token for loading them. */
export interface AppChannelStatistics {
  growthGraph?: GraphRecord;
  followersGraph?: GraphRecord;
  muteGraph?: GraphRecord;
  topHoursGraph?: GraphRecord;
  languagesGraph?: GraphRecord | string;
  viewsBySourceGraph?: GraphRecord | string;
  newFollowersBySourceGraph?: GraphRecord | string;
  interactionsGraph?: GraphRecord | string;
  reactionsByEmotionGraph?: GraphRecord | string;
  storyInteractionsGraph?: GraphRecord | string;
  storyReactionsByEmotionGraph?: GraphRecord | string;
  followers: AppComparedFigure;
  viewsPerPost: AppComparedFigure;
  sharesPerPost: AppComparedFigure;
  reactionsPerPost: AppComparedFigure;
  viewsPerStory: AppComparedFigure;
  sharesPerStory: AppComparedFigure;
  reactionsPerStory: AppComparedFigure;
  enabledNotifications: AppPartFigure;
  recentPosts: AppPostInteractionCounters[];
}

/** Charts that are not loaded yet are given as a text: the token for loading them. */
export interface AppGroupStatistics {
  growthGraph?: GraphRecord;
  membersGraph?: GraphRecord;
  topHoursGraph?: GraphRecord;
  languagesGraph?: GraphRecord | string;
  messagesGraph?: GraphRecord | string;
  actionsGraph?: GraphRecord | string;
  period: { minDate: number; maxDate: number };
  members: AppComparedFigure;
  viewers: AppComparedFigure;
  messages: AppComparedFigure;
  posters: AppComparedFigure;
}

export interface AppPostStatistics {
  viewsGraph?: GraphRecord;
  reactionsGraph?: GraphRecord;
}

interface AppPublicMessageForward {
  messageId: number;
  views?: number;
  title: string;
  chat: Pick<AppChat, 'id' | 'type' | 'title' | 'usernames' | 'avatarHash'>;
}

interface AppPublicStoryForward {
  peerId: string;
  storyId: number;
  viewsCount: number;
  reactionsCount: number;
}

export type AppPublicForward = AppPublicMessageForward | AppPublicStoryForward;
