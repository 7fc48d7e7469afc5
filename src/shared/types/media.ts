export interface AppDimensions {
  width: number;
  height: number;
}

/** A tiny preview that is part of the record, so it needs no request. */
export interface AppThumbnail extends AppDimensions {
  dataUri: string;
}

export interface AppPhotoSize extends AppDimensions {
  type: string;
}

export interface AppVideoSize extends AppDimensions {
  type: string;
  size: number;
  videoStartTs?: number;
}

export interface AppPhoto {
  id: string;
  thumbnail?: AppThumbnail;
  sizes: AppPhotoSize[];
  isSpoiler?: boolean;
  /** Set for animated profile photos. */
  videoSizes?: AppVideoSize[];
  isVideo?: boolean;
  /** The address of the file on this device, for photos that were sent from here. */
  blobUrl?: string;
}

export interface AppVideo {
  id: string;
  mimeType: string;
  duration: number;
  fileName: string;
  width?: number;
  height?: number;
  supportsStreaming?: boolean;
  isRound?: boolean;
  isGif?: boolean;
  thumbnail?: AppThumbnail;
  thumbnailSizes?: AppPhotoSize[];
  size: number;
  isSpoiler?: boolean;
  noSound?: true;
  blobUrl?: string;
}

export interface AppDocument {
  id: string;
  size: number;
  mimeType: string;
  timestamp?: number;
  fileName: string;
  thumbnail?: AppThumbnail;
  /** Set if the media viewer can show the file. */
  mediaType?: 'photo' | 'video';
  mediaSize?: AppDimensions;
  thumbnailSizes?: AppPhotoSize[];
  previewBlobUrl?: string;
}

export interface AppAudio {
  id: string;
  fileName: string;
  thumbnailSizes?: AppPhotoSize[];
  size: number;
  mimeType: string;
  duration: number;
  performer?: string;
  title?: string;
}

export interface AppVoice {
  id: string;
  duration: number;
  waveform?: number[];
}

export type AppStickerSetInfo =
  | { id: string; accessHash: string; shortName?: undefined; isMissing?: undefined }
  | { shortName: string; id?: undefined; accessHash?: undefined; isMissing?: undefined }
  | { isMissing: true; id?: undefined; accessHash?: undefined; shortName?: undefined };

export interface AppSticker {
  id: string;
  stickerSetInfo: AppStickerSetInfo;
  emoji?: string;
  isCustomEmoji: boolean;
  isLottie: boolean;
  isVideo: boolean;
  width?: number;
  height?: number;
  thumbnail?: AppThumbnail;
  hasEffect?: boolean;
  isFree: boolean;
  shouldUseTextColor: boolean;
  /** The file is in memory already, because a picker has shown it. */
  isPreloadedGlobally?: boolean;
}

export interface AppStickerSet {
  id: string;
  accessHash: string;
  title: string;
  shortName: string;
  count: number;
  isArchived?: boolean;
  isLottie?: boolean;
  isVideos?: boolean;
  isEmoji?: boolean;
  installedDate?: number;
  hasThumbnail?: boolean;
  thumbCustomEmojiId?: string;
  covers?: AppSticker[];
  stickers?: AppSticker[];
  packs?: Record<string, AppSticker[]>;
}

/** A file from the web that is loaded through the messenger's servers. */
export interface AppWebDocument {
  url: string;
  accessHash: string;
  size: number;
  mimeType: string;
  dimensions?: AppDimensions;
}

/** The preview of paid media that hasn't been bought yet. */
export interface AppExtendedMediaPreview {
  width?: number;
  height?: number;
  duration?: number;
  thumbnail?: AppThumbnail;
}

/** A file that the user has chosen for sending. */
export interface AppAttachment {
  filename: string;
  /** The content that is sent. The URLs are only for showing it. */
  file: Blob;
  blobUrl: string;
  /** The smaller version of a photo, which is sent unless the user chooses to send a file. */
  compressedFile?: Blob;
  compressedBlobUrl?: string;
  previewBlobUrl?: string;
  mimeType: string;
  size: number;
  /** Set if the file can be sent as a photo or video. */
  quick?: AppDimensions & { duration?: number };
  voice?: { duration: number; waveform: number[] };
  audio?: { duration?: number; performer?: string; title?: string };
  shouldSendAsFile?: boolean;
  shouldSendAsSpoiler?: boolean;
  /** The preview and the smaller version of a photo are still being made. */
  isUnfinished?: boolean;
  uniqueId?: string;
}
