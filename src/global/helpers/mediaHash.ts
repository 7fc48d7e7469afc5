/*
 * Builds the string hashes by which media is requested, and chooses the format in which it is
 * loaded. For a message, the path runs from the message key through the first matching kind of
 * content to a function that turns the target into a size, a stream or a download. Stories,
 * avatars and other media without a message have their own prefixes instead of a message key. An
 * undefined result means that there is no hash for this target. Hash and format are chosen
 * separately, so callers must pass the same target to both functions.
 */
import {
  BROWSER_IS_SAFARI,
  CAN_PLAY_OPUS,
  HAS_ORIGIN_PRIVATE_FS,
  MAX_BUFFER_BYTES,
  PROGRESSIVE_MEDIA_SUPPORTED,
} from '../../framework';
import { ApiMediaFormat, LOCAL_MEDIA_ID } from '../../shared/constants';
import { chooseSize, type SizeType } from '../../shared/media/photoSizes';
import type {
  AppAudio,
  AppChat,
  AppDocument,
  AppFullStory,
  AppGame,
  AppGeoPoint,
  AppMessage,
  AppMessageContent,
  AppPhoto,
  AppPhotoSize,
  AppUser,
  AppWebDocument,
} from '../../shared/types';
import { getMessageKey } from './keys';
import { getMessageLocalBlobUrl, getMessageSuggestedProfilePhoto } from './messageContent';

export type MediaTarget = 'micro' | 'pictogram' | 'inline' | 'preview' | 'full' | 'download';

/**
 * The fields that videos, documents and audio files have in common, so that one function can build
 * the stream address for them.
 */
type StreamableMedia = {
  id: string;
  size?: number;
  mimeType?: string;
  thumbnailSizes?: AppPhotoSize[];
};

/**
 * Targets that are absent here get the hash of a story photo without a size.
 */
const STORY_PHOTO_SIZES: Partial<Record<MediaTarget, SizeType>> = {
  download: 'z',
  pictogram: 'm',
  preview: 'x',
  full: 'w',
};

/**
 * The order of the checks decides which medium represents the message. A document with mediaType
 * 'video' or 'photo' is handled with the videos or photos, so only other documents reach the last
 * line.
 */
export function getMessageMediaHash(message: AppMessage, target: MediaTarget): string | undefined {
  const { content } = message;
  // The file is still being uploaded, so it has no hash on the server yet.
  if (hasLocalMedia(content)) return undefined;

  const key = getMessageKey(message);
  const localUrl = getMessageLocalBlobUrl(message);
  const hasLocalBlob = Boolean(localUrl);

  // A suggested profile photo lies in the action and not in content.photo, so the checks below
  // would not find it.
  const suggestedPhoto = getMessageSuggestedProfilePhoto(message);
  if (suggestedPhoto) return getSuggestedPhotoHash(buildBase(key, suggestedPhoto), suggestedPhoto, target);

  // Videos are checked first, because a web page with a video also has a photo.
  const video = getVideoLikeMedia(content);
  if (video) return getVideoHash(buildBase(key, video), video, target, hasLocalBlob);

  const photo = getPhotoLikeMedia(content);
  if (photo) return getPhotoHash(buildBase(key, photo), photo, target, localUrl);

  const { sticker, audio, voice, document } = content;
  if (sticker) return getStickerHash(buildBase(key, sticker), target);
  if (audio) return getAudioHash(buildBase(key, audio), audio, target);
  if (voice) return getVoiceHash(buildBase(key, voice), target);
  return document && getDocumentHash(buildBase(key, document), document, target, hasLocalBlob);
}

export function getMessageMediaFormat({ content }: AppMessage, target: MediaTarget): ApiMediaFormat {
  const video = getVideoLikeMedia(content);

  if (target === 'download') {
    // An unknown size counts as 0 and therefore leads to a blob URL.
    const size = (video ?? content.audio ?? content.document)?.size ?? 0;
    // A blob must fit into memory unless the origin private file system is there to hold the data.
    // Beyond the limit, DownloadUrl is used, but only if progressive media is supported.
    const isTooLargeForMemory = size > MAX_BUFFER_BYTES && !HAS_ORIGIN_PRIVATE_FS;
    return PROGRESSIVE_MEDIA_SUPPORTED && isTooLargeForMemory ? ApiMediaFormat.DownloadUrl : ApiMediaFormat.BlobUrl;
  }

  // Just these two targets play the video itself. The others load a preview picture, which cannot
  // be streamed.
  if (video && PROGRESSIVE_MEDIA_SUPPORTED && (target === 'full' || target === 'inline')) {
    return ApiMediaFormat.Progressive;
  }
  if (content.audio || (content.voice && CAN_PLAY_OPUS)) return ApiMediaFormat.Progressive;
  return ApiMediaFormat.BlobUrl;
}

/**
 * For a video story, 'full' gives the stream, 'download' the file, and the other targets a picture
 * of size m.
 */
export function getStoryMediaHash(
  { content }: AppFullStory,
  target: MediaTarget = 'preview',
  shouldUseAltVideo = false,
): string | undefined {
  if (content.video) {
    const video = shouldUseAltVideo ? content.altVideo : content.video;
    // There is no fallback to the main video if the alternative one was requested but does not
    // exist.
    if (!video) return undefined;
    const base = `document${video.id}`;
    if (target === 'download') return `${base}?download`;
    return target === 'full' ? buildStreamingHash(base, video) : `${base}?size=m`;
  }

  if (!content.photo) return undefined;
  const base = `photo${content.photo.id}`;
  const size = STORY_PHOTO_SIZES[target];
  return size ? buildSizeHash(base, content.photo.sizes, size) : base;
}

/**
 * The avatarHash parameter allows another picture than the current one. Passing undefined selects
 * the peer's own hash again. Since the hash is part of the result, a new avatar also gets a new
 * address.
 */
export function getChatAvatarHash(
  peer: Pick<AppChat | AppUser, 'id' | 'avatarHash'>,
  size: 'normal' | 'big' = 'normal',
  avatarHash = peer.avatarHash,
): string | undefined {
  return avatarHash ? `${size === 'big' ? 'profile' : 'avatar'}${peer.id}?${avatarHash}` : undefined;
}

export function getVideoAvatarMediaHash({ id }: Pick<AppPhoto, 'id'>) {
  return `videoAvatar${id}?size=u`;
}

export function getPhotoPreviewHash({ id }: Pick<AppPhoto, 'id'>) {
  return `photo${id}?size=x`;
}

export function getGamePhotoHash({ photo }: AppGame) {
  return photo && getPhotoPreviewHash(photo);
}

export function getGameDocumentHash({ document }: AppGame) {
  return document && getDocumentMediaHash(document);
}

export function getDocumentMediaHash({ id }: Pick<AppDocument, 'id'>) {
  return `document${id}`;
}

export function getStickerMediaHash(stickerId: string) {
  return `sticker${stickerId}?size=m`;
}

export function getWebDocumentHash(webDocument: AppWebDocument | undefined) {
  return webDocument && `webDocument:${webDocument.url}`;
}

export function getStaticMapHash(geo: AppGeoPoint, width: number, height: number, zoom: number, scale: number) {
  const { accessHash, lat, long, accuracyRadius } = geo;
  return (
    `staticMap:${accessHash}?lat=${lat}&long=${long}&w=${width}&h=${height}&zoom=${zoom}&scale=${scale}` +
    `&accuracyRadius=${accuracyRadius}`
  );
}

export function documentHasPreview({ previewBlobUrl, thumbnail }: AppDocument) {
  return Boolean(previewBlobUrl || thumbnail);
}

/**
 * Only the first medium found is compared. A web page or sticker does not count as an upload here.
 */
function hasLocalMedia({ photo, video, audio, voice, document }: AppMessageContent) {
  return (photo ?? video ?? audio ?? voice ?? document)?.id === LOCAL_MEDIA_ID;
}

function getPhotoLikeMedia({ photo, webPage, document }: AppMessageContent) {
  return photo ?? webPage?.photo ?? (document?.mediaType === 'photo' ? document : undefined);
}

function getVideoLikeMedia({ video, webPage, document }: AppMessageContent) {
  return video ?? webPage?.video ?? (document?.mediaType === 'video' ? document : undefined);
}

/**
 * These photos use the sizes a, b and c, unlike the m, x and z of getPhotoHash.
 */
function getSuggestedPhotoHash(base: string, { sizes }: AppPhoto, target: MediaTarget) {
  switch (target) {
    case 'micro':
    case 'pictogram':
      return buildSizeHash(base, sizes, 'a');
    case 'inline':
    case 'preview':
      return buildSizeHash(base, sizes, 'b');
    case 'full':
    case 'download':
      return buildSizeHash(base, sizes, 'c');
  }
}

function getPhotoHash(base: string, photo: AppPhoto | AppDocument, target: MediaTarget, localUrl?: string) {
  // Only real photos have the field sizes. Documents keep the sizes of their previews in
  // thumbnailSizes.
  const isDocument = !('sizes' in photo);
  const sizes = isDocument ? photo.thumbnailSizes : photo.sizes;
  switch (target) {
    case 'micro':
    case 'pictogram':
      return localUrl ?? buildSizeHash(base, sizes, 'm');
    case 'inline':
      // With a local URL, there is no hash for 'inline', while the small targets above return that
      // URL itself.
      return localUrl ? undefined : buildSizeHash(base, sizes, 'x');
    case 'preview':
      // The preview of a file that was sent from here is tiny.
      return (!isDocument && localUrl) || buildSizeHash(base, sizes, 'x');
    case 'full':
    case 'download':
      // For a document, the base without a size stands for the original file. A photo has no such
      // file and gets its largest suitable size, so one with the sizes m and x gives ?size=x.
      return isDocument ? base : buildSizeHash(base, sizes, 'z');
  }
}

function getVideoHash(base: string, video: StreamableMedia, target: MediaTarget, hasLocalBlob: boolean) {
  switch (target) {
    case 'micro':
    case 'pictogram':
      return buildSizeHash(base, video.thumbnailSizes, 'm');
    case 'inline':
      // The local blob matters only here. 'full' returns the stream address even if the message
      // has a blob.
      return hasLocalBlob ? undefined : buildStreamingHash(base, video);
    case 'preview':
      return buildSizeHash(base, video.thumbnailSizes, 'x');
    case 'full':
      return buildStreamingHash(base, video);
    case 'download':
      return `${base}?download`;
  }
}

function getStickerHash(base: string, target: MediaTarget) {
  if (target === 'pictogram') return `${base}?size=m`;
  if (target === 'inline') return base;
  return target === 'download' ? `${base}?download` : undefined;
}

function getAudioHash(base: string, audio: AppAudio, target: MediaTarget) {
  switch (target) {
    case 'micro':
    case 'pictogram':
      // Without a cover there is nothing to show, so no hash is built that would lead to a failed
      // request.
      return audio.thumbnailSizes?.length ? `${base}?size=m` : undefined;
    case 'inline':
      return buildStreamingHash(base, audio);
    case 'download':
      return `${base}?download`;
    default:
      return undefined;
  }
}

function getVoiceHash(base: string, target: MediaTarget) {
  if (target === 'inline') return base;
  return target === 'download' ? `${base}?download` : undefined;
}

function getDocumentHash(base: string, document: AppDocument, target: MediaTarget, hasLocalBlob: boolean) {
  // Both targets mean the file itself and share one hash, unlike videos, whose downloads get
  // ?download.
  if (target === 'full' || target === 'download') return base;
  return documentHasPreview(document) && !hasLocalBlob ? `${base}?size=m` : undefined;
}

/**
 * Without a media id, the message key alone is the base. With key msg5-15 and id 7, it is
 * msg5-15:7.
 */
function buildBase(messageKey: string, { id }: { id?: string }) {
  return id ? `${messageKey}:${id}` : messageKey;
}

/** Several sizes can stand for the same file. With the size that the file has, it is only loaded once. */
function buildSizeHash(base: string, sizes: readonly AppPhotoSize[] = [], wanted: SizeType) {
  // If m and x exist and z is wanted, x is chosen, and the hash equals the one for 'preview'. If
  // no size is found, the wanted one is used as it is.
  return `${base}?size=${chooseSize(sizes, wanted)?.type ?? wanted}`;
}

/**
 * Safari starts with a request for two bytes. With the size and the
 * type in the address, the service worker can answer it at once.
 */
function buildStreamingHash(base: string, { size, mimeType }: StreamableMedia) {
  // Other browsers get the plain base, so the same video has a different hash in Safari.
  return PROGRESSIVE_MEDIA_SUPPORTED && BROWSER_IS_SAFARI ? `${base}?fileSize=${size}&mimeType=${mimeType}` : base;
}
