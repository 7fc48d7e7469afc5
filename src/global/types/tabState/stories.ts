import type { StoryViewerOrigin } from '../../../shared/enums';
import type { AppStoryView } from '../../../shared/types';

export interface StoryViewModal {
  storyId: number;
  views?: AppStoryView[];
  nextOffset?: string;
  isLoading?: boolean;
}

export interface StoryViewerState {
  peerId?: string;
  storyId?: number;
  /** Whose stories follow one another, in the order at the opening: the ribbon sorts read ones to its end meanwhile. */
  peerIds?: readonly string[];
  isSinglePeer?: boolean;
  isSingleStory?: boolean;
  /** Steps through the stories of the profile. */
  isPrivate?: boolean;
  isArchive?: boolean;
  origin?: StoryViewerOrigin;
  isMuted: boolean;
  isRibbonShown: boolean;
  isArchivedRibbonShown?: boolean;
  lastViewedByPeerIds?: Record<string, number>;
  viewModal?: StoryViewModal;
  isPrivacyModalOpen?: boolean;
  isStealthModalOpen?: boolean;
  /** The user has turned it on, but the server hasn't answered yet. */
  isStealthModeComing?: boolean;
}

export interface StoriesTabState {
  storyViewer: StoryViewerState;
}
