/*
 * Turns a message or a profile photo into one flat description: which type of media it is, how
 * large it is, and by which hashes its files can be loaded. describeMedia picks one of two
 * builders, and both return the same type, so the fields can be read without knowing the source.
 * getShownSize takes such a description and fits its dimensions into the viewer. Nothing is loaded
 * or stored here, and missing media leads to undefined fields instead of an error.
 */
import {
  getChatAvatarHash,
  getKnownDimensions,
  getMessageFileSize,
  getMessageMediaFilename,
  getMessageMediaFormat,
  getMessageMediaHash,
  getMessageSuggestedProfilePhoto,
  getPhotoFullSize,
  getVideoAvatarMediaHash,
} from '../../../global/helpers';
import { ApiMediaFormat } from '../../../shared/constants';
import type { AppDimensions, AppMessage, AppPeer, AppPhoto } from '../../../shared/types';
import {
  fitMediaViewerSize,
  PROFILE_PHOTO_DEFAULT_SIZE,
  PROFILE_VIDEO_DEFAULT_SIZE,
} from '../../common/helpers/mediaSizes';

/** The message with the media, or the owner and index of a profile photo. */
export type MediaSource = { message?: AppMessage; avatarOwner?: AppPeer; photoIndex?: number };

export type MediaDescription = {
  /**
   * False for a profile photo that is opened from its owner. A suggested profile photo in a
   * message does count as a photo, even if it moves and isVideoAvatar is true as well.
   */
  isPhoto: boolean;
  isVideo: boolean;
  isGif: boolean;
  /** A short video without sound that is used as a profile photo. */
  isVideoAvatar: boolean;
  isDocument: boolean;
  avatarPhoto?: AppPhoto;
  fileName?: string;
  /** The size of a video in bytes. */
  fileSize?: number;
  dimensions?: AppDimensions;
  hasCaption: boolean;
  /** URL of the file on this device. It exists for media that was sent from here. */
  localUrl?: string;
  fullHash?: string;
  fullFormat: ApiMediaFormat;
  previewHash?: string;
  pictogramHash?: string;
  thumbnailDataUri?: string;
};

/** The size at which the media fits into the current window. */
export function getShownSize({ dimensions = PROFILE_PHOTO_DEFAULT_SIZE, hasCaption, isVideo }: MediaDescription) {
  return fitMediaViewerSize(dimensions, hasCaption, isVideo);
}

export function describeMedia({ message, avatarOwner, photoIndex = 0 }: MediaSource): MediaDescription {
  // An owner takes precedence over a message. With neither, the type flags are false and the
  // hashes are undefined.
  return avatarOwner ? describeAvatar(avatarOwner, photoIndex) : describeMessageMedia(message);
}

function describeAvatar(owner: AppPeer, index: number): MediaDescription {
  const photo = owner.photos?.[index];
  const isVideoAvatar = Boolean(photo?.isVideo);
  // Chats have already loaded smaller versions of the current profile photo.
  const isCurrent = !photo || photo.id === owner.avatarHash;
  // Without a photo this stays undefined, but then isCurrent is true and the hashes come from the
  // owner instead.
  const photoHash = photo && `photo${photo.id}?size=c`;

  return {
    isPhoto: false,
    isVideo: false,
    isGif: false,
    isVideoAvatar,
    isDocument: false,
    avatarPhoto: photo,
    fileName: `avatar${owner.id}.${isVideoAvatar ? 'mp4' : 'jpg'}`,
    dimensions: isVideoAvatar ? PROFILE_VIDEO_DEFAULT_SIZE : PROFILE_PHOTO_DEFAULT_SIZE,
    hasCaption: false,
    fullHash:
      photo && isVideoAvatar ? getVideoAvatarMediaHash(photo) : isCurrent ? getChatAvatarHash(owner, 'big') : photoHash,
    fullFormat: ApiMediaFormat.BlobUrl,
    previewHash: isCurrent ? getChatAvatarHash(owner) : photoHash,
    thumbnailDataUri: photo?.thumbnail?.dataUri,
  };
}

function describeMessageMedia(message?: AppMessage): MediaDescription {
  const { photo, video, webPage, document } = message?.content ?? {};
  const actionPhoto = message && getMessageSuggestedProfilePhoto(message);
  const anyVideo = video ?? webPage?.video;
  const viewedDocument = document?.mediaType ? document : undefined;
  const isVideo = Boolean(anyVideo) || viewedDocument?.mediaType === 'video';
  // If there is a video, the photo of a link is only its still image and is left out, so that size
  // and thumbnail come from the video. A photo of the message itself comes first, a suggested
  // profile photo last.
  const anyPhoto = photo ?? (anyVideo ? undefined : webPage?.photo) ?? actionPhoto;
  const isVideoAvatar = Boolean(actionPhoto?.isVideo);

  // The first known size wins: that of the document, then the video, then the photo. A document
  // with a mediaSize of 800 × 500 gets exactly that. If none is known, dimensions stays undefined
  // and getShownSize uses its default.
  return {
    isPhoto: !isVideo && Boolean(anyPhoto ?? viewedDocument),
    isVideo,
    isGif: Boolean(anyVideo?.isGif),
    isVideoAvatar,
    isDocument: Boolean(viewedDocument),
    fileName: message && getMessageMediaFilename(message),
    fileSize: message && getMessageFileSize(message),
    dimensions:
      viewedDocument?.mediaSize ??
      (anyVideo && getKnownDimensions(anyVideo)) ??
      (anyPhoto && (isVideoAvatar ? PROFILE_VIDEO_DEFAULT_SIZE : getPhotoFullSize(anyPhoto))),
    hasCaption: Boolean(actionPhoto ?? message?.content.text),
    localUrl: photo?.blobUrl ?? video?.blobUrl,
    fullHash: actionPhoto?.isVideo
      ? getVideoAvatarMediaHash(actionPhoto)
      : message && getMessageMediaHash(message, 'full'),
    fullFormat: message && !isVideoAvatar ? getMessageMediaFormat(message, 'full') : ApiMediaFormat.BlobUrl,
    previewHash: message && getMessageMediaHash(message, 'preview'),
    pictogramHash: message && getMessageMediaHash(message, 'pictogram'),
    thumbnailDataUri: (anyVideo ?? anyPhoto ?? viewedDocument)?.thumbnail?.dataUri,
  };
}
