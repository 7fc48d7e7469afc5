import type { AudioOrigin, MediaViewerOrigin } from '../../../shared/enums';

export interface MediaViewerState {
  chatId?: string;
  threadId?: number;
  /** The id of a message, or the index of a profile photo if `avatarOwnerId` is set. */
  mediaId?: number;
  avatarOwnerId?: string;
  profilePhotoIndex?: number;
  origin?: MediaViewerOrigin;
  isHidden?: boolean;
  volume: number;
  playbackRate: number;
  isMuted: boolean;
}

export interface AudioPlayerState {
  chatId?: string;
  threadId?: number;
  messageId?: number;
  origin?: AudioOrigin;
  volume: number;
  playbackRate: number;
  isPlaybackRateActive?: boolean;
  isMuted: boolean;
}

export interface MediaTabState {
  mediaViewer: MediaViewerState;
  audioPlayer: AudioPlayerState;
}
