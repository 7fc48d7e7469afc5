/*
 * Turns files into attachments with the sizes, durations, previews and smaller copies that the
 * composer needs. `prepareAttachments` spreads a list over a few parallel runs of
 * `prepareAttachment`, which picks a reader by MIME type and merges what it returns into the basic
 * data. The readers catch their own errors, so one broken file doesn't stop the others. The blob
 * URLs made along the way keep their data in memory until they are revoked, for example with
 * `releaseAttachment`.
 */
import { canvasToBlob, handleError, loadImageElement, loadVideoElement, makeVideoPreviewUrl } from '../../../framework';
import {
  GIF_MIME_TYPE,
  SUPPORTED_AUDIO_CONTENT_TYPES,
  SUPPORTED_PHOTO_CONTENT_TYPES,
  SUPPORTED_VIDEO_CONTENT_TYPES,
} from '../../../shared/constants';
import type { AppAttachment, AppDimensions } from '../../../shared/types';
import { makeUniqueId } from '../../../shared/uniqueId';

type Options = Pick<AppAttachment, 'voice'>;

const MAX_QUICK_IMAGE_SIZE = 1280;
const MAX_THUMB_SIZE = 40;
const MAX_ASPECT_RATIO = 20;
const PARALLEL_COUNT = 4;
const JPEG_MIME_TYPE = 'image/jpeg';
const JPEG_QUALITY = 0.87;

/** Prepares only a few files at a time, since decoding large pictures takes much memory. */
export async function prepareAttachments(files: readonly File[]) {
  const attachments: AppAttachment[] = [];
  // All runs take from this one iterator, so each file is handled once, and a run that finishes
  // early simply takes the next. Results are stored by index, which keeps the order of the files
  // whichever is ready first.
  const rest = files.entries();

  async function prepareRest() {
    for (const [index, file] of rest) attachments[index] = await prepareAttachment(file.name, file);
  }

  await Promise.all(Array.from({ length: PARALLEL_COUNT }, prepareRest));
  return attachments;
}

/** Reads what is needed to show and send a file. If it can't be decoded, it's sent as a plain file. */
export async function prepareAttachment(filename: string, file: Blob, options: Options = {}): Promise<AppAttachment> {
  const blobUrl = URL.createObjectURL(file);
  const { type: mimeType, size } = file;

  return {
    file,
    blobUrl,
    filename: mimeType === JPEG_MIME_TYPE ? withJpegExtension(filename) : filename,
    mimeType,
    size,
    ...(await readMedia(file, blobUrl, options)),
    ...options,
    uniqueId: makeUniqueId(),
  };
}

async function readMedia(file: Blob, blobUrl: string, { voice }: Options) {
  const { type } = file;
  if (SUPPORTED_PHOTO_CONTENT_TYPES.has(type)) return readPhoto(type, blobUrl);
  if (SUPPORTED_VIDEO_CONTENT_TYPES.has(type)) return readVideo(blobUrl);
  // A voice message already brings its own data in the options, so its sound isn't searched for a
  // title and a performer.
  if (SUPPORTED_AUDIO_CONTENT_TYPES.has(type) && !voice) return readAudio(file);
  return undefined;
}

async function readPhoto(mimeType: string, blobUrl: string): Promise<Partial<AppAttachment>> {
  try {
    const image = await loadImageElement(blobUrl);
    const { naturalWidth: width, naturalHeight: height } = image;
    const longerSide = Math.max(width, height);
    // Even small pictures get a preview of their own, since their original file is released when the compressed one
    // replaces it.
    const previewBlobUrl = URL.createObjectURL(await toJpeg(image, MAX_THUMB_SIZE));
    // The preview is made before this check, so a picture that is too long still has one when it's
    // sent as a file.
    if (isTooLong({ width, height })) return { previewBlobUrl, shouldSendAsFile: true };

    // Only a JPEG of up to 1280 pixels is used as it is. A PNG of 100 × 100 is still encoded again
    // as a JPEG. GIFs are left alone in any size, since a canvas would keep just one frame.
    const isAlreadySmall = longerSide <= MAX_QUICK_IMAGE_SIZE && mimeType === JPEG_MIME_TYPE;
    const media = { quick: { width, height }, previewBlobUrl };
    if (isAlreadySmall || mimeType === GIF_MIME_TYPE) return media;

    const compressedFile = await toJpeg(image, MAX_QUICK_IMAGE_SIZE);
    return { ...media, compressedFile, compressedBlobUrl: URL.createObjectURL(compressedFile) };
  } catch {
    return { shouldSendAsFile: true };
  }
}

async function readVideo(blobUrl: string): Promise<Partial<AppAttachment>> {
  try {
    const { videoWidth: width, videoHeight: height, duration } = await loadVideoElement(blobUrl);
    const previewBlobUrl = await makeVideoPreviewUrl(blobUrl);
    // A video without a picture size can't be shown as a video, so it becomes a file.
    if (!width || !height || isTooLong({ width, height })) return { previewBlobUrl, shouldSendAsFile: true };
    return { quick: { width, height, duration }, previewBlobUrl };
  } catch {
    return { shouldSendAsFile: true };
  }
}

async function readAudio(blob: Blob): Promise<Partial<AppAttachment>> {
  try {
    // The library is loaded only when the first sound is read.
    const { parseBlob, selectCover } = await import('music-metadata');
    const { common, format } = await parseBlob(blob, { duration: true });
    const cover = selectCover(common.picture);
    const previewBlobUrl = cover
      ? URL.createObjectURL(new Blob([new Uint8Array(cover.data)], { type: cover.format }))
      : undefined;
    const audio = { duration: format.duration ?? 0, title: common.title, performer: common.artist };
    return { audio, previewBlobUrl };
  } catch (error) {
    handleError(error);
    // Unlike pictures and videos, a sound that can't be read stays audio, with a duration of 0.
    return { audio: { duration: 0 } };
  }
}

/**
 * A ratio of exactly 20 is still allowed: 1000 × 50 passes, 1001 × 50 doesn't.
 */
function isTooLong({ width, height }: AppDimensions) {
  return Math.max(width, height) > MAX_ASPECT_RATIO * Math.min(width, height);
}

/** Returns a JPEG whose longer side is at most `maxSize`. Smaller pictures aren't enlarged. */
async function toJpeg(image: HTMLImageElement, maxSize: number) {
  const { naturalWidth, naturalHeight } = image;
  // For 2000 × 1500 and a `maxSize` of 1280 this is 0.64, which gives 1280 × 960. The limit of 1
  // keeps small pictures at their size.
  const scale = Math.min(maxSize / Math.max(naturalWidth, naturalHeight), 1);
  const canvas = document.createElement('canvas');
  // A thin picture could be rounded to nothing: 5000 × 20 at a `maxSize` of 40 has a height of
  // 0.16. A canvas with a side of 0 can't be encoded, so each side is at least 1.
  canvas.width = Math.max(Math.round(naturalWidth * scale), 1);
  canvas.height = Math.max(Math.round(naturalHeight * scale), 1);

  const context = canvas.getContext('2d')!;
  // Transparent areas would otherwise become black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, 0, 0, canvas.width, canvas.height);

  const blob = await canvasToBlob(canvas, JPEG_MIME_TYPE, JPEG_QUALITY);
  if (!blob) throw new Error('The picture could not be encoded');
  return blob;
}

function withJpegExtension(filename: string) {
  // Removes only the last extension, so a.b.jpeg becomes a.b.jpg. A name without a dot just gets
  // the new one.
  return `${filename.replace(/\.[^.]*$/, '')}.jpg`;
}

/** Only for attachments that won't be sent. Messages still show the files while they are being sent. */
export function releaseAttachment({ blobUrl, compressedBlobUrl, previewBlobUrl }: AppAttachment) {
  for (const url of [blobUrl, compressedBlobUrl, previewBlobUrl]) if (url) URL.revokeObjectURL(url);
}
