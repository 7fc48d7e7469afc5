/*
 * Turns a parsed media hash into the bytes of a file with its type and size. The hash leads to an
 * object in `localDb`, where a missing message is loaded first, and the client downloads the file
 * by that object. The type mostly follows from the stored object and the requested size, while
 * avatars and sticker set covers are judged by their data. Static maps need no stored object and
 * take their own path.
 */
import type { MediaHashParts } from '../../../../shared/media/mediaHash';
import type { SizeType } from '../../../../shared/media/photoSizes';
import { Api, type DownloadedData, type ProgressCallback, type TlObject } from '../../../kordex';
import { getClient } from '../../client';
import { localDb } from '../../localDb';
import { listFileIds, loadMissingMessage } from './fileReferences';
import { sniffImageMimeType } from './imageTypes';

type MediaFile = {
  data: DownloadedData;
  mimeType?: string;
  /** The size of the whole file, even if only a range or a thumbnail was requested. */
  fullSize?: number;
};

export type MediaRange = { start?: number; end?: number };

type DownloadOptions = MediaRange & { progressCallback?: ProgressCallback };

/**
 * For a document, these sizes are reported as JPEG. With another size type, it keeps its own type.
 */
const THUMBNAIL_SIZE_TYPES = ['s', 'm', 'x', 'y', 'w', 'a', 'b', 'c', 'd'];

/** Downloads the file behind a media hash. Resolves to `undefined` if the store or the server has no such file. */
export async function downloadMediaFile(
  hash: MediaHashParts,
  options: DownloadOptions,
): Promise<MediaFile | undefined> {
  const { mediaMatchType, entityId, sizeType } = hash;
  if (mediaMatchType === 'staticMap') return downloadMap(hash);

  // `loadMissingMessage` returns nothing and only fills the store, so the lookup is repeated
  // below.
  if (mediaMatchType === 'msg' && !findStoredMedia(hash)) await loadMissingMessage(hash);
  const source = findStoredMedia(hash);
  if (!source) return undefined;

  const client = getClient();
  if (mediaMatchType === 'stickerSet')
    return toImage(await client.downloadStickerSetThumb(localDb.stickerSets[entityId]));
  if (mediaMatchType === 'avatar' || mediaMatchType === 'profile') {
    return toImage(await client.downloadProfilePhoto(source, mediaMatchType === 'profile'));
  }

  // Only this download gets the range and the progress callback. The images above are fetched
  // without them.
  const data = await client.downloadMedia(source, { ...options, sizeType: sizeType as SizeType | undefined });
  if (!data) return undefined;
  return { data, ...describeFile(hash, source) };
}

function findStoredMedia({ entityType, entityId, fileId }: MediaHashParts): TlObject | undefined {
  switch (entityType) {
    case 'user':
      return localDb.users[entityId];
    case 'chat':
    case 'channel':
      return localDb.chats[entityId];
    case 'msg':
      return findMessageMedia(localDb.messages[entityId], fileId);
    case 'photo':
    case 'videoAvatar':
      return localDb.photos[entityId];
    case 'stickerSet':
      return localDb.stickerSets[entityId];
    case 'webDocument':
      return localDb.webDocuments[entityId];
    // Documents, stickers, GIFs and wallpapers share one table.
    default:
      return localDb.documents[entityId];
  }
}

/**
 * A scheduled message and an old one in the same chat can have the same id, and the store only keeps the later one. If
 * the message doesn't have the file, it is looked up by its own id.
 */
function findMessageMedia(message: Api.Message | Api.MessageService | undefined, fileId = '') {
  // The hash has the file id as text, so the stored bigints are converted before comparing.
  const storedIds = message ? listFileIds(message).map(String) : [];
  // A message without files, such as one with a location, is returned as it is. If the hash asks
  // for file 7 but the stored message has only 9, the file is taken from the photos or documents
  // instead. If it isn't there either, the result is `undefined`, which makes `downloadMediaFile`
  // load the message.
  if (!fileId || !storedIds.length || storedIds.includes(fileId)) return message;
  return localDb.photos[fileId] ?? localDb.documents[fileId];
}

/**
 * For a map, the hash carries the access hash in place of an entity id, and the position and
 * picture size as query parameters.
 */
async function downloadMap({ entityId: accessHash, params }: MediaHashParts): Promise<MediaFile> {
  const query = new URLSearchParams(params);
  const read = (name: string) => query.get(name) ?? '';
  // If the accuracy of the place isn't known, this text is no number.
  const accuracyRadius = Number.parseInt(read('accuracyRadius'), 10) || undefined;
  const data = await getClient().downloadStaticMap({
    accessHash,
    long: read('long'),
    lat: read('lat'),
    w: read('w'),
    h: read('h'),
    zoom: read('zoom'),
    scale: read('scale'),
    accuracyRadius,
  });
  return { data, mimeType: 'image/png' };
}

function toImage(data: DownloadedData | undefined): MediaFile | undefined {
  // A blob already has a type, while plain bytes have to be examined.
  return data && { data, mimeType: data instanceof Uint8Array ? sniffImageMimeType(data) : data.type };
}

type FileDescription = Omit<MediaFile, 'data'>;

function describeFile({ mediaMatchType, sizeType }: MediaHashParts, source: TlObject): FileDescription {
  if (source instanceof Api.Message || source instanceof Api.MessageService) return describeMessage(source, sizeType);
  // Has to come before the check for `Api.Photo`: the source of a video avatar is a stored photo
  // too, and would be described as JPEG.
  if (mediaMatchType === 'videoAvatar') return { mimeType: 'video/mp4' };
  if (source instanceof Api.Photo) return { mimeType: 'image/jpeg' };
  // Has to come before the thumbnail sizes: size `m` means WebP for a sticker, but JPEG for other
  // documents.
  if (mediaMatchType === 'sticker' && sizeType) return { mimeType: 'image/webp' };
  if (!(source instanceof Api.Document)) {
    const { mimeType, size } = source as Api.TypeWebDocument;
    return { mimeType, fullSize: size };
  }

  const isThumbnail = sizeType !== undefined && THUMBNAIL_SIZE_TYPES.includes(sizeType);
  return { mimeType: isThumbnail ? 'image/jpeg' : source.mimeType, fullSize: Number(source.size) };
}

function describeMessage(message: Api.Message | Api.MessageService, sizeType?: string): FileDescription {
  if (message instanceof Api.MessageService) {
    const isPhoto = message.action instanceof Api.MessageActionSuggestProfilePhoto;
    // Other service messages get no type, so the caller has to cope with `undefined`.
    return { mimeType: isPhoto ? 'image/jpeg' : undefined };
  }

  const { media } = message;
  if (media instanceof Api.MessageMediaPhoto) return { mimeType: 'image/jpeg' };
  if (
    media instanceof Api.MessageMediaGeo ||
    media instanceof Api.MessageMediaVenue ||
    media instanceof Api.MessageMediaGeoLive
  ) {
    // The file of a location is a picture of the map, in the same format as in `downloadMap`.
    return { mimeType: 'image/png' };
  }

  const isWebPage = media instanceof Api.MessageMediaWebPage && media.webpage instanceof Api.WebPage;
  const document = isWebPage ? (media.webpage as Api.WebPage).document : getDocument(media);
  // Without a document, neither type nor size is known here, for example for a link preview that
  // has only a photo.
  if (!(document instanceof Api.Document)) return {};

  const fullSize = Number(document.size);
  if (!sizeType) return { mimeType: document.mimeType, fullSize };
  // Thumbnails of stickers are WebP, all others JPEG. A document in a link preview isn't checked
  // for being a sticker.
  const isSticker = !isWebPage && document.attributes.some((item) => item instanceof Api.DocumentAttributeSticker);
  return { mimeType: isSticker ? 'image/webp' : 'image/jpeg', fullSize };
}

function getDocument(media?: Api.TypeMessageMedia) {
  return media instanceof Api.MessageMediaDocument ? media.document : undefined;
}
