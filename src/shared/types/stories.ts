/*
 * Describes stories, the marks placed on their media, and the people who saw or passed them on. A
 * story is in one of three states (deleted, skipped or full), which `isDeleted` and `content` tell
 * apart. `AppPeerStories` holds the records of one peer by id and refers to them from separate
 * lists of ids.
 */
import type { AppGeoPoint, AppMessage, AppMessageContent } from './messages';
import type { AppReaction, AppReactionCount } from './reactions';
import type { AppPrivacyRules } from './settings';

export interface AppStoryViews {
  viewsCount?: number;
  forwardsCount?: number;
  reactionsCount?: number;
  reactions?: AppReactionCount[];
  recentViewerIds?: string[];
}

/** Percentages of the media's width and height, except for the rotation. */
export interface AppMediaAreaCoordinates {
  x: number;
  y: number;
  width: number;
  height: number;
  /** In degrees. */
  rotation: number;
}

/**
 * `type` decides which fields exist beside `coordinates`, so it has to be checked before `geo`,
 * `reaction` or `channelId` is read.
 */
export type AppMediaArea =
  | { type: 'venue'; coordinates: AppMediaAreaCoordinates; geo: AppGeoPoint; title: string }
  | { type: 'geoPoint'; coordinates: AppMediaAreaCoordinates; geo: AppGeoPoint }
  | {
      type: 'suggestedReaction';
      coordinates: AppMediaAreaCoordinates;
      reaction: AppReaction;
      isDark?: true;
      isFlipped?: true;
    }
  | { type: 'channelPost'; coordinates: AppMediaAreaCoordinates; channelId: string; messageId: number };

export interface AppStoryForwardInfo {
  storyId?: number;
  fromPeerId?: string;
  fromName?: string;
  isModified?: boolean;
}

export interface AppDeletedStory {
  id: number;
  peerId: string;
  isDeleted: true;
  /**
   * Declared as `undefined` so that `content` can be read on every `AppStory`. If it is set, the
   * story is an `AppFullStory`.
   */
  content?: undefined;
}

/** A story of which only the id and the dates are loaded. */
export interface AppSkippedStory {
  id: number;
  peerId: string;
  isForCloseFriends?: true;
  date: number;
  expireDate: number;
  isDeleted?: undefined;
  content?: undefined;
}

export interface AppFullStory {
  id: number;
  peerId: string;
  date: number;
  expireDate: number;
  content: AppMessageContent;
  isPublic?: boolean;
  isEdited?: boolean;
  isPinned?: boolean;
  isForContacts?: boolean;
  isForSelectedContacts?: boolean;
  isForCloseFriends?: boolean;
  noForwards?: boolean;
  views?: AppStoryViews;
  isOut?: boolean;
  visibility?: AppPrivacyRules;
  mediaAreas?: AppMediaArea[];
  sentReaction?: AppReaction;
  forwardInfo?: AppStoryForwardInfo;
  isDeleted?: undefined;
}

export type AppStory = AppDeletedStory | AppSkippedStory | AppFullStory;

export interface AppStoryViewer {
  peerId: string;
  date: number;
  areStoriesBlocked: boolean;
  isUserBlocked: boolean;
}

/**
 * `reaction`, `message` and `story` each exist in one variant only. A repost holds a full story,
 * so its `content` needs no check.
 */
export type AppStoryView =
  | (AppStoryViewer & { type: 'user'; reaction?: AppReaction })
  | (AppStoryViewer & { type: 'forward'; messageId: number; message: AppMessage })
  | (AppStoryViewer & { type: 'repost'; storyId: number; story: AppFullStory });

export interface AppStealthMode {
  activeUntil?: number;
  cooldownUntil?: number;
}

/** The active stories of one peer. */
export interface AppPeerStories {
  byId: Record<number, AppStory>;
  /**
   * Needed beside `byId`, because objects list integer keys in ascending order: records added as
   * 9, 4 come back as 4, 9.
   */
  orderedIds: number[];
  pinnedIds: number[];
  lastUpdatedAt?: number;
  lastReadId?: number;
}
