import {
  BROWSER_IS_SAFARI,
  CAN_PLAY_OPUS,
  HAS_ORIGIN_PRIVATE_FS,
  MAX_BUFFER_BYTES,
  PROGRESSIVE_MEDIA_SUPPORTED,
} from '../../framework';
import { ApiMediaFormat, LOCAL_MEDIA_ID } from '../../shared/constants';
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
  AppUser,
  AppWebDocument,
} from '../../shared/types';
import { getMessageKey } from './keys';
import { getMessageLocalBlobUrl, getMessageSuggestedProfilePhoto } from './messageContent';

export type MediaTarget = 'micro' | 'pictogram' | 'inline' | 'preview' | 'full' | 'download';

type StreamableMedia = {
  id: string;
  size?: number;
  mimeType?: string;
};

export function getMessageMediaHash(message: AppMessage, target: MediaTarget): string | undefined {
  const { content } = message;
  // The file is still being uploaded, so it has no hash on the server yet.
  if (hasLocalMedia(content)) return undefined;

  const key = getMessageKey(message);
  const hasLocalBlob = Boolean(getMessageLocalBlobUrl(message));

  const suggestedPhoto = getMessageSuggestedProfilePhoto(message);
  if (suggestedPhoto) return getSuggestedPhotoHash(buildBase(key, suggestedPhoto), target, hasLocalBlob);

  // Videos are checked first, because a web page with a video also has a photo.
  const video = getVideoLikeMedia(content);
  if (video) return getVideoHash(buildBase(key, video), video, target, hasLocalBlob);

  const photo = getPhotoLikeMedia(content);
  if (photo) return getPhotoHash(buildBase(key, photo), target, hasLocalBlob, Boolean(content.document));

  const { sticker, audio, voice, document } = content;
  if (sticker) return getStickerHash(buildBase(key, sticker), target);
  if (audio) return getAudioHash(buildBase(key, audio), audio, target);
  if (voice) return getVoiceHash(buildBase(key, voice), target);
  return document && getDocumentHash(buildBase(key, document), document, target, hasLocalBlob);
}

export function getMessageMediaFormat({ content }: AppMessage, target: MediaTarget): ApiMediaFormat {
  const video = getVideoLikeMedia(content);

  if (target === 'download') {
    const size = (video ?? content.audio ?? content.document)?.size ?? 0;
    const isTooLargeForMemory = size > MAX_BUFFER_BYTES && !HAS_ORIGIN_PRIVATE_FS;
    return PROGRESSIVE_MEDIA_SUPPORTED && isTooLargeForMemory ? ApiMediaFormat.DownloadUrl : ApiMediaFormat.BlobUrl;
  }

  if (video && PROGRESSIVE_MEDIA_SUPPORTED && (target === 'full' || target === 'inline')) {
    return ApiMediaFormat.Progressive;
  }
  if (content.audio || (content.voice && CAN_PLAY_OPUS)) return ApiMediaFormat.Progressive;
  return ApiMediaFormat.BlobUrl;
}

export function getStoryMediaHash(
  { content }: AppFullStory,
  target: MediaTarget = 'preview',
  shouldUseAltVideo = false,
): string | undefined {
  if (content.video) {
    const video = shouldUseAltVideo ? content.altVideo : content.video;
    if (!video) return undefined;
    const base = `document${video.id}`;
    if (target === 'download') return `${base}?download`;
    return target === 'full' ? buildStreamingHash(base, video) : `${base}?size=m`;
  }

  if (!content.photo) return undefined;
  const size = { download: 'z', pictogram: 'm', preview: 'x', full: 'w', micro: undefined, inline: undefined }[target];
  return `photo${content.photo.id}${size ? `?size=${size}` : ''}`;
}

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

function hasLocalMedia({ photo, video, audio, voice, document }: AppMessageContent) {
  return (photo ?? video ?? audio ?? voice ?? document)?.id === LOCAL_MEDIA_ID;
}

function getPhotoLikeMedia({ photo, webPage, document }: AppMessageContent) {
  return photo ?? webPage?.photo ?? (document?.mediaType === 'photo' ? document : undefined);
}

function getVideoLikeMedia({ video, webPage, document }: AppMessageContent) {
  return video ?? webPage?.video ?? (document?.mediaType === 'video' ? document : undefined);
}

function getSuggestedPhotoHash(base: string, target: MediaTarget, hasLocalBlob: boolean) {
  switch (target) {
    case 'micro':
    case 'pictogram':
      return `${base}?size=a`;
    case 'inline':
      return hasLocalBlob ? undefined : `${base}?size=b`;
    case 'preview':
      return `${base}?size=b`;
    case 'full':
    case 'download':
      return `${base}?size=c`;
  }
}

function getPhotoHash(base: string, target: MediaTarget, hasLocalBlob: boolean, isDocument: boolean) {
  switch (target) {
    case 'micro':
    case 'pictogram':
      return `${base}?size=m`;
    case 'inline':
      return hasLocalBlob ? undefined : `${base}?size=x`;
    case 'preview':
      return `${base}?size=x`;
    case 'full':
    case 'download':
      return isDocument ? base : `${base}?size=z`;
  }
}

function getVideoHash(base: string, video: StreamableMedia, target: MediaTarget, hasLocalBlob: boolean) {
  switch (target) {
    case 'micro':
    case 'pictogram':
      return `${base}?size=m`;
    case 'inline':
      return hasLocalBlob ? undefined : buildStreamingHash(base, video);
    case 'preview':
      return `${base}?size=x`;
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
  if (target === 'full' || target === 'download') return base;
  return documentHasPreview(document) && !hasLocalBlob ? `${base}?size=m` : undefined;
}

function buildBase(messageKey: string, { id }: { id?: string }) {
  return id ? `${messageKey}:${id}` : messageKey;
}

/**
 * Safari starts with a request for two bytes. With the size and the
 * type in the address, the service worker can answer it at once.
 */
function buildStreamingHash(base: string, { size, mimeType }: StreamableMedia) {
  return PROGRESSIVE_MEDIA_SUPPORTED && BROWSER_IS_SAFARI ? `${base}?fileSize=${size}&mimeType=${mimeType}` : base;
}
