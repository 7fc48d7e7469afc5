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

/** What moves by itself is not hidden behind a spoiler. */
export const canBeCovered = ({ mimeType, quick }: AppAttachment) => Boolean(quick) && mimeType !== GIF_MIME_TYPE;

export function withSpoiler(attachment: AppAttachment, isWanted: boolean): AppAttachment {
  return { ...attachment, shouldSendAsSpoiler: (isWanted && canBeCovered(attachment)) || undefined };
}

/** Whether it may go as what it is. As a plain file it may go wherever files may. */
export function canSendAsMedia(kind: AttachmentKind, rights: AttachmentRights) {
  const { canSendPhotos, canSendVideos, canSendAudios, canSendDocuments } = rights;
  return { image: canSendPhotos, video: canSendVideos, audio: canSendAudios, file: canSendDocuments }[kind];
}
