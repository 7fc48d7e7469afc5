import { loadImageElement, loadVideoElement, makeVideoPreviewUrl } from '../../framework';
import {
  GIF_MIME_TYPE,
  SUPPORTED_AUDIO_CONTENT_TYPES,
  SUPPORTED_PHOTO_CONTENT_TYPES,
  SUPPORTED_VIDEO_CONTENT_TYPES,
} from '../../shared/constants';
import type { AppAttachment, AppDimensions } from '../../shared/types';
import { makeUniqueId } from '../../shared/uniqueId';
import { readSoundTags } from '../../workers/readSoundTags';
import { shrinkPhoto } from '../../workers/shrinkPhoto';

type Options = Pick<AppAttachment, 'voice'>;

const MAX_QUICK_IMAGE_SIZE = 1280;
const MAX_THUMB_SIZE = 40;
/** Servers take larger pictures only as files. */
const MAX_PHOTO_BYTES = 10 * 1024 ** 2;
const MAX_PHOTO_SIDES = 10_000;
const MAX_ASPECT_RATIO = 20;
const PARALLEL_COUNT = 4;
const JPEG_MIME_TYPE = 'image/jpeg';

export async function prepareAttachments(files: readonly File[]) {
  const attachments: AppAttachment[] = [];
  await workThrough(files, async (file, index) => {
    attachments[index] = await prepareAttachment(file.name, file);
  });
  return attachments;
}

/** Calls back with each photo whose preview and smaller version are ready. */
export function finishPhotos(attachments: readonly AppAttachment[], onFinish: (photo: AppAttachment) => void) {
  const photos = attachments.filter(({ isUnfinished }) => isUnfinished);
  return workThrough(photos, async (photo) => onFinish(await finishPhoto(photo)));
}

/** Works on only a few files at a time, since decoding large pictures takes much memory. */
async function workThrough<Item>(items: readonly Item[], work: (item: Item, index: number) => Promise<void>) {
  const rest = items.entries();
  async function workOnRest() {
    for (const [index, item] of rest) await work(item, index);
  }
  await Promise.all(Array.from({ length: PARALLEL_COUNT }, workOnRest));
}

/**
 * Reads what is needed to show a file. If it can't be decoded, it's sent as a plain file. Photos have to be finished
 * before they are sent.
 */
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
  if (SUPPORTED_PHOTO_CONTENT_TYPES.has(type)) return readPhoto(blobUrl);
  if (SUPPORTED_VIDEO_CONTENT_TYPES.has(type)) return readVideo(blobUrl);
  if (SUPPORTED_AUDIO_CONTENT_TYPES.has(type) && !voice) return readAudio(file);
  return undefined;
}

async function readPhoto(blobUrl: string): Promise<Partial<AppAttachment>> {
  try {
    const size = sizeOf(await loadImageElement(blobUrl));
    return { isUnfinished: true, ...(isTooLong(size) ? { shouldSendAsFile: true } : { quick: size }) };
  } catch {
    return { shouldSendAsFile: true };
  }
}

export async function finishPhoto(photo: AppAttachment): Promise<AppAttachment> {
  const { file, blobUrl, mimeType, quick } = photo;
  const finished = { ...photo, isUnfinished: undefined };
  try {
    const image = await loadImageElement(blobUrl);
    const size = sizeOf(image);
    const isAlreadySmall = Math.max(size.width, size.height) <= MAX_QUICK_IMAGE_SIZE && mimeType === JPEG_MIME_TYPE;
    const needsCopy = quick && !isAlreadySmall && mimeType !== GIF_MIME_TYPE;
    const compressedFile = needsCopy && (await shrinkPhoto(file, image, fitSize(size, MAX_QUICK_IMAGE_SIZE)));
    // Even small pictures get a preview of their own, since their original file is released when the compressed one
    // replaces it.
    const preview = await shrinkPhoto(compressedFile || file, image, fitSize(size, MAX_THUMB_SIZE));
    // If the browser makes no copy, the original is sent.
    const isTooLarge = file.size > MAX_PHOTO_BYTES || size.width + size.height > MAX_PHOTO_SIDES;
    return {
      ...finished,
      ...(needsCopy && !compressedFile && isTooLarge && { quick: undefined, shouldSendAsFile: true }),
      previewBlobUrl: URL.createObjectURL(preview ?? file),
      ...(compressedFile && { compressedFile, compressedBlobUrl: URL.createObjectURL(compressedFile) }),
    };
  } catch {
    return { ...finished, quick: undefined, shouldSendAsFile: true };
  }
}

async function readVideo(blobUrl: string): Promise<Partial<AppAttachment>> {
  try {
    const { videoWidth: width, videoHeight: height, duration } = await loadVideoElement(blobUrl);
    const previewBlobUrl = await makeVideoPreviewUrl(blobUrl);
    if (!width || !height || isTooLong({ width, height })) return { previewBlobUrl, shouldSendAsFile: true };
    return { quick: { width, height, duration }, previewBlobUrl };
  } catch {
    return { shouldSendAsFile: true };
  }
}

async function readAudio(file: Blob): Promise<Partial<AppAttachment>> {
  const tags = await readSoundTags(file).catch(() => undefined);
  const { cover, ...audio } = tags ?? { duration: 0 };
  return { audio, previewBlobUrl: cover && URL.createObjectURL(cover) };
}

function isTooLong({ width, height }: AppDimensions) {
  return Math.max(width, height) > MAX_ASPECT_RATIO * Math.min(width, height);
}

const sizeOf = ({ naturalWidth: width, naturalHeight: height }: HTMLImageElement): AppDimensions => ({ width, height });

/** Returns a size whose longer side has at most `maxSide`. Smaller pictures aren't enlarged. */
function fitSize({ width, height }: AppDimensions, maxSide: number): AppDimensions {
  const scale = Math.min(maxSide / Math.max(width, height), 1);
  return { width: Math.max(Math.round(width * scale), 1), height: Math.max(Math.round(height * scale), 1) };
}

function withJpegExtension(filename: string) {
  return `${filename.replace(/\.[^.]*$/, '')}.jpg`;
}

/** Only for attachments that won't be sent. Messages still show the files while they are being sent. */
export function releaseAttachment({ blobUrl, compressedBlobUrl, previewBlobUrl }: AppAttachment) {
  for (const url of [blobUrl, compressedBlobUrl, previewBlobUrl]) if (url) URL.revokeObjectURL(url);
}
