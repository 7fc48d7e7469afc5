/*
 * Turns messages, photos, documents, map places, profile pictures and sticker sets into downloaded
 * bytes. `downloadMedia` unwraps its source with `findMedia` and branches by class; photos and
 * documents get a size chosen, use bytes already in the record if there are any, and otherwise
 * become a file location for `client.downloadFile`. Web documents and static maps go through
 * `downloadWebFile`, which asks for the parts itself and joins them. Sources without a suitable
 * picture or file give undefined.
 */
import { chooseSize, type SizeType } from '../../../shared/media/photoSizes';
import { concatBytes } from '../bytes';
import { FloodWaitError } from '../errors';
import { pause } from '../surroundings';
import { Api, type TlObject } from '../tl';
import { getInputPeer, strippedPhotoToJpg } from '../utils';
import type { ParlevoxClient } from './client';
import type { DownloadedData } from './downloadFile';
import type { ProgressCallback } from './transfer';

const VIDEO_SIZE_TYPES: readonly string[] = ['u', 'v'];

export type DownloadMediaOptions = {
  /** The size of a photo or thumbnail. If it is missing, the whole file is downloaded. */
  sizeType?: SizeType;
  /**
   * Photos and documents pass it on; web files are fetched without reporting progress.
   */
  progressCallback?: ProgressCallback;
  /**
   * `start` and `end` reach the download of documents only. Photos and web files ignore them.
   */
  start?: number;
  end?: number;
};

/** Numbers may be given as text, since some come from URLs. */
export type StaticMapPlace = {
  accessHash: bigint | string;
  long: number | string;
  lat: number | string;
  w: number | string;
  h: number | string;
  zoom: number | string;
  scale: number | string;
  accuracyRadius?: number | string;
};

type Size = Api.TypePhotoSize | Api.TypeVideoSize;

type Download = Promise<DownloadedData | undefined>;

const WEB_FILE_DC_ID = 4;
/**
 * 128 KiB. It is also the mark for the end of a file: a shorter part is the last one.
 */
const WEB_FILE_PART_SIZE = 131_072;

export async function downloadMedia(
  client: ParlevoxClient,
  source: TlObject | string,
  options: DownloadMediaOptions = {},
): Download {
  if (typeof source === 'string') throw new Error('not implemented');
  const media = findMedia(source);
  if (media instanceof Api.MessageMediaPhoto || media instanceof Api.Photo)
    return downloadPhoto(client, media, options);
  if (media instanceof Api.MessageMediaDocument || media instanceof Api.Document) {
    return downloadDocument(client, media, options);
  }
  if (media instanceof Api.MessageMediaContact) throw new Error('not implemented');
  if (media instanceof Api.WebDocument) {
    const { url, accessHash } = media;
    return downloadWebFile(client, new Api.InputWebFileLocation({ url, accessHash }));
  }
  return undefined;
}

/**
 * Finds the object that holds the file. A web page yields its document before its photo; a preview
 * that is not a full `WebPage` is returned as it is, matches no branch in `downloadMedia` and so
 * gives undefined.
 */
function findMedia(source: TlObject): TlObject | undefined {
  let media: TlObject | undefined = source;
  if (source instanceof Api.Message || source instanceof Api.StoryItem) media = source.media;
  else if (source instanceof Api.MessageService) media = 'photo' in source.action ? source.action.photo : undefined;

  if (!(media instanceof Api.MessageMediaWebPage)) return media;
  const { webpage } = media;
  return webpage instanceof Api.WebPage ? (webpage.document ?? webpage.photo) : media;
}

/** Small pictures are part of the photo's record and need no request. */
function getBytesAtHand(size: Size | undefined) {
  if (size instanceof Api.PhotoCachedSize) return size.bytes;
  if (size instanceof Api.PhotoStrippedSize) return strippedPhotoToJpg(size.bytes);
  return undefined;
}

function measure(size: Size): number | undefined {
  // The largest entry stands for the complete picture: sizes of 1000, 5000 and 20000 give 20000.
  if (size instanceof Api.PhotoSizeProgressive) return Math.max(...size.sizes);
  // Undefined means that the download starts without a known file size.
  return 'size' in size ? size.size : undefined;
}

async function downloadPhoto(
  client: ParlevoxClient,
  media: Api.MessageMediaPhoto | Api.Photo,
  { sizeType, progressCallback }: DownloadMediaOptions,
): Download {
  const photo = media instanceof Api.MessageMediaPhoto ? media.photo : media;
  if (!(photo instanceof Api.Photo)) return undefined;

  const isVideo = sizeType && VIDEO_SIZE_TYPES.includes(sizeType);
  // Video sizes come first in the list and are offered only when a video type is asked for, so a
  // request for a still picture cannot end up with one.
  const sizes = isVideo ? [...(photo.videoSizes ?? []), ...photo.sizes] : photo.sizes;
  const size = sizeType && chooseSize<Size>(sizes, sizeType);
  // Without a `sizeType` no size is chosen, and the result is undefined. The `'type' in size`
  // check also makes sure that `thumbSize` below can be filled.
  if (!size || size instanceof Api.PhotoSizeEmpty || !('type' in size)) return undefined;
  const bytesAtHand = getBytesAtHand(size);
  if (bytesAtHand) return bytesAtHand;

  const { id, accessHash, fileReference, dcId } = photo;
  const location = new Api.InputPhotoFileLocation({ id, accessHash, fileReference, thumbSize: size.type });
  return client.downloadFile(location, { dcId, fileSize: measure(size), progressCallback });
}

async function downloadDocument(
  client: ParlevoxClient,
  media: Api.MessageMediaDocument | Api.Document,
  { sizeType, progressCallback, start, end }: DownloadMediaOptions,
): Download {
  const document = media instanceof Api.MessageMediaDocument ? media.document : media;
  if (!(document instanceof Api.Document)) return undefined;

  let thumb: Size | undefined;
  if (sizeType) {
    const { thumbs, videoThumbs = [], mimeType } = document;
    thumb = thumbs && chooseSize<Size>([...videoThumbs, ...thumbs], sizeType);
    // Without a preview, the whole picture can be shown in its place, but not the whole video.
    if (!thumb && mimeType.startsWith('video/')) return undefined;
    // `thumb` may be undefined here, which gives no bytes and leads on to the download of the
    // whole document.
    const bytesAtHand = getBytesAtHand(thumb);
    if (bytesAtHand) return bytesAtHand;
  }

  const { id, accessHash, fileReference, dcId } = document;
  const thumbSize = thumb && 'type' in thumb ? thumb.type : '';
  // Has to describe what is fetched: the preview if one was chosen, otherwise the document itself.
  const fileSize = thumb ? measure(thumb) : Number(document.size);
  const location = new Api.InputDocumentFileLocation({ id, accessHash, fileReference, thumbSize });
  return client.downloadFile(location, { dcId, fileSize, progressCallback, start, end });
}

export function downloadStaticMap(
  client: ParlevoxClient,
  { accessHash, long, lat, accuracyRadius, w, h, zoom, scale }: StaticMapPlace,
): Promise<Uint8Array<ArrayBuffer>> {
  // `BigInt` keeps every digit of a long access hash, where `Number` would round above 2^53. Text
  // that is no number makes `BigInt` throw, but becomes NaN in the other fields. A missing radius
  // stays undefined, because `Number(undefined)` is NaN.
  const location = new Api.InputWebFileGeoPointLocation({
    geoPoint: new Api.InputGeoPoint({
      lat: Number(lat),
      long: Number(long),
      accuracyRadius: accuracyRadius === undefined ? undefined : Number(accuracyRadius),
    }),
    accessHash: BigInt(accessHash),
    w: Number(w),
    h: Number(h),
    zoom: Number(zoom),
    scale: Number(scale),
  });
  // Maps wait out flood errors, while web documents leave them to the caller.
  return downloadWebFile(client, location, true);
}

async function downloadWebFile(
  client: ParlevoxClient,
  location: Api.TypeInputWebFileLocation,
  shouldSleepOnFlood = false,
): Promise<Uint8Array<ArrayBuffer>> {
  const pieces: Uint8Array[] = [];
  try {
    // The header has no step, since `offset` may move only after a part has arrived. After a flood
    // wait the same part is asked for again.
    for (let offset = 0; ; ) {
      const request = new Api.upload.GetWebFile({ location, offset, limit: WEB_FILE_PART_SIZE });
      try {
        const { bytes } = await client.invoke(request, WEB_FILE_DC_ID);
        if (bytes.length) pieces.push(bytes);
        // A file of 300,000 bytes comes as 131,072, 131,072 and 37,856 bytes, and the third part
        // ends the loop. A file of exactly 262,144 bytes needs a third, empty answer.
        if (bytes.length < WEB_FILE_PART_SIZE) return concatBytes(...pieces);
        offset += WEB_FILE_PART_SIZE;
      } catch (error) {
        if (!shouldSleepOnFlood || !(error instanceof FloodWaitError)) throw error;
        client.logger.warn(`getWebFile: sleeping for ${error.seconds}s on flood wait`);
        await pause(client.surroundings, error.seconds * 1000);
      }
    }
  } catch (error) {
    // An unavailable file counts as an empty one; parts received before are dropped.
    if (error instanceof Error && error.message === 'WEBFILE_NOT_AVAILABLE') return new Uint8Array();
    throw error;
  }
}

/**
 * Accepts a peer or a profile photo object. A peer's `photo` is preferred; a `chatPhoto` is a
 * complete photo record and goes through `downloadPhoto`. A peer with neither gives undefined.
 */
export async function downloadProfilePhoto(client: ParlevoxClient, entity: TlObject, isBig = false): Download {
  const sizeType = isBig ? 'x' : 'm';
  let photo: TlObject = entity;
  if (isPeer(entity)) {
    if ('photo' in entity && entity.photo) photo = entity.photo as TlObject;
    else if ('chatPhoto' in entity && entity.chatPhoto) {
      return downloadPhoto(client, entity.chatPhoto as Api.Photo, { sizeType });
    } else return undefined;
  }
  if (!(photo instanceof Api.UserProfilePhoto || photo instanceof Api.ChatPhoto)) return undefined;

  const { photoId, dcId } = photo;
  // The location names the owner as well as the photo, so the peer comes from `entity` and not
  // from `photo`.
  const location = new Api.InputPeerPhotoFileLocation({ peer: getInputPeer(entity), photoId, big: isBig });
  return client.downloadFile(location, { dcId });
}

/**
 * Comparing `SUBCLASS_OF_ID` also accepts other classes that share the id of one of these four,
 * which `instanceof` would not.
 */
const PEER_TYPE_IDS = new Set([Api.User, Api.Chat, Api.UserFull, Api.ChatFull].map((kind) => kind.SUBCLASS_OF_ID));

const isPeer = (entity: TlObject) => PEER_TYPE_IDS.has(entity.SUBCLASS_OF_ID);

export async function downloadStickerSetThumb(client: ParlevoxClient, stickerSet: Api.StickerSet): Download {
  const { id, accessHash, thumbs, thumbDcId, thumbVersion, thumbDocumentId } = stickerSet;
  if (!thumbs?.length && !thumbDocumentId) return undefined;

  // A custom emoji takes precedence over `thumbs`. Its document has to be requested first; if the
  // answer is empty, so is the result.
  if (thumbDocumentId) {
    const [document] = await client.invoke(new Api.messages.GetCustomEmojiDocuments({ documentId: [thumbDocumentId] }));
    return document && downloadMedia(client, document);
  }
  const stickerset = new Api.InputStickerSetID({ id, accessHash });
  return client.downloadFile(new Api.InputStickerSetThumb({ stickerset, thumbVersion }), { dcId: thumbDcId });
}
