import {
  GIF_MIME_TYPE,
  SUPPORTED_PHOTO_CONTENT_TYPES,
  SUPPORTED_VIDEO_CONTENT_TYPES,
} from '../../../../shared/constants';
import { isLost, WAVEFORM_BAR_COUNT } from '../../../../shared/localMessages/attachments';
import { resampleWaveform } from '../../../../shared/media/waveform';
import type { AppAttachment } from '../../../../shared/types';
import { Api, type ProgressCallback, type UploadSource } from '../../../kordex';
import { uploadFileToServer } from '../../client';

/** Tells the page how much of a local message's file is uploaded. The page sets `isCanceled` to end the upload. */
export type UploadProgressCallback = {
  (progress: number, localId: number): void;
  isCanceled?: boolean;
};

/** Uploads the file and returns the media for the message. */
export async function uploadAttachment(
  attachment: AppAttachment,
  localId: number,
  onProgress?: UploadProgressCallback,
): Promise<Api.InputMediaUploadedPhoto | Api.InputMediaUploadedDocument> {
  if (isLost(attachment)) throw new Error('The file is out of reach');
  const { audio, file: source, filename, mimeType, previewBlobUrl, quick } = attachment;
  const { shouldSendAsFile, shouldSendAsSpoiler: spoiler } = attachment;
  const needsPreview = Boolean(audio) || SUPPORTED_VIDEO_CONTENT_TYPES.has(mimeType) || Boolean(shouldSendAsFile);

  const [file, thumb] = await Promise.all([
    upload(source, filename, onProgress && relayProgress(onProgress, localId)),
    needsPreview && previewBlobUrl ? uploadPreview(previewBlobUrl, filename) : undefined,
  ]);
  // The upload of the preview doesn't check `isCanceled`, and may end after that of the file.
  if (onProgress?.isCanceled) throw new Error('The upload was taken back');

  const isPhoto = quick && SUPPORTED_PHOTO_CONTENT_TYPES.has(mimeType) && mimeType !== GIF_MIME_TYPE;
  if (isPhoto && !shouldSendAsFile) return new Api.InputMediaUploadedPhoto({ file, spoiler });

  return new Api.InputMediaUploadedDocument({
    file,
    mimeType,
    attributes: toAttributes(attachment),
    thumb,
    forceFile: shouldSendAsFile,
    spoiler,
  });
}

/** Uploads a file, which is read in parts, so it may be larger than the memory. */
function upload(source: Blob, name: string, onProgress?: ProgressCallback) {
  const file: UploadSource = { name, size: source.size, slice: (start, end) => source.slice(start, end) };
  return uploadFileToServer(file, onProgress);
}

/** Loads the preview into memory, since it is small. It may be gone if the window that made it has been closed. */
async function uploadPreview(blobUrl: string, name: string) {
  const preview = await fetch(blobUrl).then(
    (response) => response.blob(),
    () => undefined,
  );
  return preview && upload(preview, name);
}

/**
 * `isCanceled` is read from `onProgress` each time. Small files are uploaded in one part, with no progress report in
 * which the flag could be copied.
 */
function relayProgress(onProgress: UploadProgressCallback, localId: number): ProgressCallback {
  const relay = (progress: number) => {
    if (!onProgress.isCanceled) onProgress(progress, localId);
  };
  return Object.defineProperty(relay, 'isCanceled', { get: () => onProgress.isCanceled });
}

function toAttributes({ audio, filename, mimeType, quick, shouldSendAsFile, voice }: AppAttachment) {
  const attributes: Api.TypeDocumentAttribute[] = [new Api.DocumentAttributeFilename({ fileName: filename })];
  if (shouldSendAsFile) return attributes;

  if (quick?.duration && SUPPORTED_VIDEO_CONTENT_TYPES.has(mimeType)) {
    const { duration, width: w, height: h } = quick;
    attributes.push(new Api.DocumentAttributeVideo({ duration, w, h, supportsStreaming: true }));
  }
  if (audio) {
    const { duration, title, performer } = audio;
    attributes.push(new Api.DocumentAttributeAudio({ duration, title, performer }));
  }
  if (voice) {
    const waveform = Uint8Array.from(resampleWaveform(voice.waveform, WAVEFORM_BAR_COUNT).data);
    attributes.push(new Api.DocumentAttributeAudio({ voice: true, duration: voice.duration, waveform }));
  }
  return attributes;
}
