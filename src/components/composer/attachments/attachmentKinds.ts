import {
  GIF_MIME_TYPE,
  SUPPORTED_AUDIO_CONTENT_TYPES,
  SUPPORTED_PHOTO_CONTENT_TYPES,
  SUPPORTED_VIDEO_CONTENT_TYPES,
} from '../../../shared/constants';
import type { AppAttachment } from '../../../shared/types';

export type AttachmentKind = 'image' | 'video' | 'audio' | 'file';

export type AttachmentRights = {
  canSendPhotos: boolean;
  canSendVideos: boolean;
  canSendAudios: boolean;
  canSendDocuments: boolean;
};

export function getAttachmentKind({ mimeType, shouldSendAsFile }: AppAttachment): AttachmentKind {
  if (shouldSendAsFile) return 'file';
  if (SUPPORTED_PHOTO_CONTENT_TYPES.has(mimeType)) return 'image';
  if (SUPPORTED_VIDEO_CONTENT_TYPES.has(mimeType)) return 'video';
  return SUPPORTED_AUDIO_CONTENT_TYPES.has(mimeType) ? 'audio' : 'file';
}

/** Whether the attachment can have a spoiler. Animated pictures can't. */
export const canBeCovered = ({ mimeType, quick }: AppAttachment) => Boolean(quick) && mimeType !== GIF_MIME_TYPE;

export function withSpoiler(attachment: AppAttachment, isWanted: boolean): AppAttachment {
  return { ...attachment, shouldSendAsSpoiler: (isWanted && canBeCovered(attachment)) || undefined };
}

/**
 * Whether the attachment may be sent in its own form, for example as a picture. Otherwise, it may still be allowed as a
 * file.
 */
export function canSendAsMedia(kind: AttachmentKind, rights: AttachmentRights) {
  const { canSendPhotos, canSendVideos, canSendAudios, canSendDocuments } = rights;
  return { image: canSendPhotos, video: canSendVideos, audio: canSendAudios, file: canSendDocuments }[kind];
}
