/*
 * Turns an attachment into the content that a local message shows before the upload is done. The
 * first matching case decides, in the order photo, video, voice, audio, and whatever is left
 * becomes a document.
 */
import {
  LOCAL_MEDIA_ID,
  SUPPORTED_AUDIO_CONTENT_TYPES,
  SUPPORTED_PHOTO_CONTENT_TYPES,
  SUPPORTED_VIDEO_CONTENT_TYPES,
} from '../constants';
import { resampleWaveform } from '../media/waveform';
import type { AppAttachment, AppMessageContent } from '../types';

/** The number of values in the waveform of a sent voice message. */
export const WAVEFORM_BAR_COUNT = 63;

export function buildLocalAttachmentContent(attachment: AppAttachment): AppMessageContent {
  const { audio, blobUrl, filename: fileName, mimeType, previewBlobUrl, quick, size, voice } = attachment;
  const { shouldSendAsFile, shouldSendAsSpoiler: isSpoiler } = attachment;
  const id = LOCAL_MEDIA_ID;
  // This has to come first: blob URLs end with the page that made them, so a lost photo is shown
  // as a plain document without a preview.
  if (isLost(attachment)) return { document: { id, mimeType, fileName, size } };

  if (!shouldSendAsFile) {
    // Without `quick` there are no dimensions, so even a supported photo or video ends up as a
    // document.
    if (quick && SUPPORTED_PHOTO_CONTENT_TYPES.has(mimeType)) {
      const { width, height } = quick;
      const thumbnail = { width, height, dataUri: previewBlobUrl ?? blobUrl };
      return { photo: { id, sizes: [], thumbnail, blobUrl, isSpoiler } };
    }
    if (quick && SUPPORTED_VIDEO_CONTENT_TYPES.has(mimeType)) {
      const { width, height, duration = 0 } = quick;
      // Unlike a photo, a video can't stand in for its own thumbnail, since its URL doesn't lead
      // to an image.
      const thumbnail = previewBlobUrl ? { width, height, dataUri: previewBlobUrl } : undefined;
      return {
        video: {
          id,
          mimeType,
          duration,
          fileName,
          width,
          height,
          blobUrl,
          ...(thumbnail && { thumbnail }),
          size,
          isSpoiler,
        },
      };
    }
    // Checked before the audio types, so that a recording stays a voice message even if its MIME
    // type is among them.
    if (voice) {
      const { data: waveform } = resampleWaveform(voice.waveform, WAVEFORM_BAR_COUNT);
      return { voice: { id, duration: voice.duration, waveform } };
    }
    if (SUPPORTED_AUDIO_CONTENT_TYPES.has(mimeType)) {
      const { duration = 0, title, performer } = audio ?? {};
      return { audio: { id, mimeType, fileName, size, duration, title, performer } };
    }
  }
  return { document: { id, mimeType, fileName, size, ...(previewBlobUrl && { previewBlobUrl }) } };
}

/** Tells whether the content of the file is gone: after a reload, the outbox only has a description of it. */
export function isLost({ file }: AppAttachment) {
  return !(file instanceof Blob);
}
