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
  /**
   * The peers whose stories follow one another, in the order at the time
   * of opening. The ribbon changes its order when stories are read.
   */
  peerIds?: readonly string[];
  isSinglePeer?: boolean;
  isSingleStory?: boolean;
  /** The viewer shows the stories of the profile. */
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
  /** The user has enabled stealth mode, but the server hasn't confirmed it yet. */
  isStealthModeComing?: boolean;
}

export interface StoriesTabState {
  storyViewer: StoryViewerState;
}
