/*
 * Turns the protocol's photos and documents into the plain records that the app shows. The
 * converters for videos, songs, voice messages and stickers look for the attributes that mark
 * their kind and give undefined for other documents. Small previews travel inside the records as
 * data URIs, while the larger sizes are listed by type and dimensions. Sticker sets also use the
 * record store: toAppStickers writes documents to it and toAppStickerPacks reads them back, so a
 * full set has to be converted in that order.
 */
import { dropFalsy } from '../../../shared/collections';
import {
  BIDI_CONTROL_REGEX,
  SUPPORTED_PHOTO_CONTENT_TYPES,
  SUPPORTED_VIDEO_CONTENT_TYPES,
} from '../../../shared/constants';
import type {
  AppAudio,
  AppDimensions,
  AppDocument,
  AppPhoto,
  AppPhotoSize,
  AppSticker,
  AppStickerSet,
  AppStickerSetInfo,
  AppThumbnail,
  AppVideo,
  AppVoice,
} from '../../../shared/types';
import { Api, strippedPhotoToJpg } from '../../kordex';
import { toDataUrl } from '../bytes';
import { addDocumentToLocalDb, localDb } from '../localDb';
import { isWebmSupported } from '../platform';
import { toAppName } from './names';

const ANIMATED_STICKER_MIME_TYPE = 'application/x-vxsticker';
const VIDEO_STICKER_MIME_TYPE = 'video/webm';
/**
 * Both limits are inclusive and apply to files without a sticker attribute: a film of 512 × 512
 * that lasts 3 seconds still passes as a sticker.
 */
const VIDEO_STICKER_MAX_SIDE = 512;
const VIDEO_STICKER_MAX_DURATION = 3;
const PREMIUM_EFFECT_SIZE_TYPE = 'f';
const DEFAULT_THUMBNAIL_SIZE: AppDimensions = { width: 100, height: 100 };
/** Clients send some hundred values at most. A message with millions of them would fill the storage. */
const MAX_WAVEFORM_LENGTH = 256;
/**
 * Matches the end of a name, in small or capital letters. Names built from a MIME type end in its
 * second half, which is why "quicktime" and the prefix "x-" are accepted.
 */
const MEDIA_ENDING =
  /\.(x-)?(3gpp?|aac|aiff?|amr|avi|flac|m4[abv]|mkv|mov|mp[34]|mpe?g|og[agv]|opus|quicktime|wav|webm|wm[av])$/i;
/**
 * The position of each character is part of the format, so the order must not change. The 64
 * characters cover the bytes from 192 to 255.
 */
const PATH_CHARACTERS = 'AACAAAAHAAALMAAAQASTAVAAAZaacaaaahaaalmaaaqastava.az0123456789-,';

/**
 * The never[] accepts constructors with whatever parameters, so the classes of Api fit without a
 * cast and Instance is inferred from them.
 */
type Class<Instance> = abstract new (...args: never[]) => Instance;

/**
 * Gives the first match and narrows its type. A missing list counts as an empty one.
 */
function findInstance<Instance>(list: readonly unknown[] | undefined, type: Class<Instance>) {
  return list?.find((item): item is Instance => item instanceof type);
}

function dimensionsOf({ w, h }: { w: number; h: number }): AppDimensions {
  return { width: w, height: h };
}

export function toAppStrippedThumbnail(sizes: readonly Api.TypePhotoSize[] | undefined): AppThumbnail | undefined {
  const stripped = findInstance(sizes, Api.PhotoStrippedSize);
  if (!stripped) return undefined;

  // "Largest" rests on the order of the list: the last PhotoSize is taken without comparing
  // dimensions, so the sizes must come in ascending order.
  const largest = sizes?.findLast((size) => size instanceof Api.PhotoSize);
  return {
    dataUri: toDataUrl(strippedPhotoToJpg(stripped.bytes)),
    ...(largest ? dimensionsOf(largest) : DEFAULT_THUMBNAIL_SIZE),
  };
}

/**
 * Decodes an outline. A byte from 192 on stands for a character, any other byte for a number, which may
 * have a comma or a minus before it.
 */
function decodePath(bytes: Uint8Array) {
  let path = 'M';
  for (const byte of bytes) {
    if (byte >= 192) {
      path += PATH_CHARACTERS[byte - 192];
    } else {
      // Bytes from 128 to 191 add a comma, those from 64 to 127 a minus, and smaller ones their
      // digits alone. The lower six bits are the number: 130 gives ",2" and 65 gives "-1".
      if (byte >= 128) path += ',';
      else if (byte >= 64) path += '-';
      path += byte & 63;
    }
  }
  return `${path}z`;
}

/**
 * The markup goes into the URI without escaping. The decoded path can't hold a quote or an angle
 * bracket that would end the attribute early. A "#", as in a color code, would cut the URI short,
 * so none may be added here.
 */
export function toAppPathThumbnail(pathSize: Api.PhotoPathSize, { w, h }: { w: number; h: number }): AppThumbnail {
  const svg = [
    '<?xml version="1.0" encoding="utf-8"?>',
    '<svg version="1.1" xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"',
    ` viewBox="0 0 ${w} ${h}" xml:space="preserve">`,
    `<path fill-opacity="0.1" d="${decodePath(pathSize.bytes)}"/>`,
    '</svg>',
  ].join('');
  return { dataUri: `data:image/svg+xml;utf8,${svg}`, width: w, height: h };
}

/**
 * Keeps the sizes that have to be downloaded. Stripped, cached and outline sizes carry their bytes
 * with them and are left out.
 */
function toAppPhotoSizes(sizes: readonly Api.TypePhotoSize[]): AppPhotoSize[] {
  return sizes
    .filter((size) => size instanceof Api.PhotoSize || size instanceof Api.PhotoSizeProgressive)
    .map((size) => ({ ...dimensionsOf(size), type: size.type }));
}

/**
 * The first signature promises a record to callers that already hold an Api.Photo. With the
 * second, an empty or missing photo gives undefined.
 */
export function toAppPhoto(photo: Api.Photo, isSpoiler?: boolean): AppPhoto;
export function toAppPhoto(photo: Api.TypePhoto | undefined, isSpoiler?: boolean): AppPhoto | undefined;
export function toAppPhoto(photo: Api.TypePhoto | undefined, isSpoiler?: boolean): AppPhoto | undefined {
  if (!(photo instanceof Api.Photo)) return undefined;

  // The two video fields are added together, and only if the photo has videoSizes. Entries drawn
  // from an emoji are filtered out because they have no file or dimensions.
  return {
    id: photo.id.toString(),
    thumbnail: toAppStrippedThumbnail(photo.sizes),
    sizes: toAppPhotoSizes(photo.sizes),
    isSpoiler,
    ...(photo.videoSizes && {
      videoSizes: photo.videoSizes
        .filter((size) => size instanceof Api.VideoSize)
        .map((size) => ({
          videoStartTs: size.videoStartTs,
          size: size.size,
          ...dimensionsOf(size),
          type: size.type,
        })),
      isVideo: true,
    }),
  };
}

/**
 * Without a name attribute, the name is made from the prefix, the id and the second half of the
 * MIME type: document 77 of type application/pdf becomes "file77.pdf". Control characters for text
 * direction are removed because they can make "a.fdp.exe" read as "a.exe.pdf".
 */
function fileNameOf(document: Api.Document, prefix: string) {
  const named = findInstance(document.attributes, Api.DocumentAttributeFilename);
  const name = named?.fileName ?? `${prefix}${document.id}.${document.mimeType.split('/')[1] ?? ''}`;
  return name.replace(BIDI_CONTROL_REGEX, '');
}

/** Makes sure that a file shown as a video or a song is saved as one. The sender could have named it like a program. */
function mediaFileNameOf(document: Api.Document, kind: 'video' | 'audio') {
  // The ending is tested after the direction characters are gone, so it's the real one.
  // "boats.exe" becomes "boats.exe.mp4", while "boats.MOV" stays as it is.
  const name = fileNameOf(document, kind);
  return MEDIA_ENDING.test(name) ? name : `${name}.${kind === 'video' ? 'mp4' : 'mp3'}`;
}

export function toAppVideo(document: Api.TypeDocument, isSpoiler?: boolean): AppVideo | undefined {
  if (!(document instanceof Api.Document)) return undefined;
  // Refusing the film here lets the caller show it as a plain file where WebM can't be played.
  if (document.mimeType === VIDEO_STICKER_MIME_TYPE && !isWebmSupported()) return undefined;

  const attribute = findInstance(document.attributes, Api.DocumentAttributeVideo);
  if (!attribute) return undefined;

  return {
    id: document.id.toString(),
    mimeType: document.mimeType,
    duration: attribute.duration,
    fileName: mediaFileNameOf(document, 'video'),
    ...dimensionsOf(attribute),
    supportsStreaming: Boolean(attribute.supportsStreaming),
    isRound: Boolean(attribute.roundMessage),
    isGif: Boolean(findInstance(document.attributes, Api.DocumentAttributeAnimated)),
    thumbnail: toAppStrippedThumbnail(document.thumbs),
    thumbnailSizes: document.thumbs && toAppPhotoSizes(document.thumbs),
    size: Number(document.size),
    isSpoiler,
    ...(attribute.noSound && { noSound: true }),
  };
}

function mediaTypeOf(mimeType: string) {
  if (SUPPORTED_PHOTO_CONTENT_TYPES.has(mimeType)) return 'photo';
  return SUPPORTED_VIDEO_CONTENT_TYPES.has(mimeType) ? 'video' : undefined;
}

export function toAppDocument(document: Api.TypeDocument): AppDocument | undefined {
  if (!(document instanceof Api.Document)) return undefined;

  const { attributes, mimeType, thumbs } = document;
  const photoSize = findInstance(thumbs, Api.PhotoSize);
  const pathSize = findInstance(thumbs, Api.PhotoPathSize);

  const record: AppDocument = {
    id: document.id.toString(),
    size: Number(document.size),
    mimeType,
    timestamp: document.date,
    fileName: fileNameOf(document, 'file'),
    thumbnail:
      toAppStrippedThumbnail(thumbs) ?? (pathSize && photoSize ? toAppPathThumbnail(pathSize, photoSize) : undefined),
  };
  // Without a PhotoSize there is no preview to show, so even an image or a video stays a plain
  // file, with no mediaType. The outline above also needs this size, for its proportions.
  if (!photoSize) return record;

  // The size is chosen with || because a media type that doesn't match yields false, which ??
  // would let through. An MP4 file with a 640 × 360 attribute and a 320 × 200 preview gets 640 ×
  // 360. Other files, such as a PDF, get the size of the preview.
  const mediaType = mediaTypeOf(mimeType);
  // A video sent as a file has no video attribute, but its preview has the same proportions.
  const sized =
    (mediaType === 'photo' && findInstance(attributes, Api.DocumentAttributeImageSize)) ||
    (mediaType === 'video' && findInstance(attributes, Api.DocumentAttributeVideo)) ||
    photoSize;
  return { ...record, mediaType, mediaSize: dimensionsOf(sized), thumbnailSizes: toAppPhotoSizes(thumbs!) };
}

/**
 * A set can be named by id and hash or by its short name. Whatever else comes, including
 * undefined, is reported as missing.
 */
function toAppStickerSetInfo(set: Api.TypeInputStickerSet | undefined): AppStickerSetInfo {
  if (set instanceof Api.InputStickerSetID) return { id: set.id.toString(), accessHash: set.accessHash.toString() };
  if (set instanceof Api.InputStickerSetShortName) return { shortName: set.shortName };
  return { isMissing: true };
}

/**
 * Whether the file is a sticker. A longer or larger video in the format of video stickers is none: as a
 * sticker, it would have no sound and no caption.
 */
function isStickerFile({ attributes, mimeType }: Api.Document): boolean {
  // Called for documents that have no sticker attribute. Their MIME type decides, and for WebM
  // also the length and size of the film.
  if (!findInstance(attributes, Api.DocumentAttributeFilename)) return false;
  if (mimeType === ANIMATED_STICKER_MIME_TYPE) return true;

  const film = mimeType === VIDEO_STICKER_MIME_TYPE && findInstance(attributes, Api.DocumentAttributeVideo);
  if (!film) return false;
  return film.duration <= VIDEO_STICKER_MAX_DURATION && Math.max(film.w, film.h) <= VIDEO_STICKER_MAX_SIDE;
}

/**
 * A sticker attribute or a custom emoji attribute is enough, and isStickerFile decides for files
 * with neither. Pass noPremium for a sticker whose sender had no premium; it switches off the
 * full-screen effect and changes nothing else.
 */
export function toAppSticker(document: Api.TypeDocument, noPremium?: boolean): AppSticker | undefined {
  if (!(document instanceof Api.Document)) return undefined;

  const { attributes, mimeType, thumbs } = document;
  const plain = findInstance(attributes, Api.DocumentAttributeSticker);
  const customEmoji = findInstance(attributes, Api.DocumentAttributeCustomEmoji);
  const isLottie = mimeType === ANIMATED_STICKER_MIME_TYPE;
  const isVideo = mimeType === VIDEO_STICKER_MIME_TYPE;
  if (!plain && !customEmoji && !isStickerFile(document)) return undefined;

  const cached = findInstance(thumbs, Api.PhotoCachedSize);
  const stillPicture = cached ?? findInstance(thumbs, Api.PhotoSize);
  // A WebM sticker that can't be played is kept if a still picture can take its place. The record
  // says isVideo even then, so the app must check the support itself.
  if (isVideo && !stillPicture && !isWebmSupported()) return undefined;

  const sized =
    findInstance(attributes, Api.DocumentAttributeImageSize) ?? findInstance(attributes, Api.DocumentAttributeVideo);
  const pathSize = findInstance(thumbs, Api.PhotoPathSize);
  // A cached picture is preferred to an outline, since it shows the sticker itself. An outline
  // needs the size from an attribute for its viewBox; without one, the thumbnail stays undefined.
  let thumbnail: AppThumbnail | undefined;
  if (cached) {
    thumbnail = { dataUri: toDataUrl(cached.bytes, false, 'image/webp'), ...dimensionsOf(cached) };
  } else if (pathSize && sized) {
    thumbnail = toAppPathThumbnail(pathSize, sized);
  }

  const described = plain ?? customEmoji;
  // The cached picture's size wins over the attributes' size: a 90 × 80 picture gives a 90 × 80
  // sticker. If both are missing, the record has no width or height.
  const dimensions = cached ?? sized;
  return {
    id: document.id.toString(),
    stickerSetInfo: toAppStickerSetInfo(described?.stickerset),
    emoji: described?.alt,
    isCustomEmoji: Boolean(customEmoji),
    isLottie,
    isVideo,
    ...(dimensions && dimensionsOf(dimensions)),
    thumbnail,
    hasEffect:
      !noPremium &&
      Boolean(
        document.videoThumbs?.some((size) => size instanceof Api.VideoSize && size.type === PREMIUM_EFFECT_SIZE_TYPE),
      ),
    isFree: customEmoji ? Boolean(customEmoji.free) : true,
    shouldUseTextColor: Boolean(customEmoji?.textColor),
  };
}

/** Stores the documents in the record store, so that each sticker can be sent and downloaded by its id. */
export function toAppStickers(documents: readonly Api.TypeDocument[]): AppSticker[] {
  const stickers: AppSticker[] = [];
  for (const document of documents) {
    const sticker = toAppSticker(document);
    if (!sticker) continue;
    // Stored after the check, so that documents which aren't stickers stay out of the store.
    addDocumentToLocalDb(document);
    stickers.push(sticker);
  }
  return stickers;
}

export function toAppStickerSet(set: Api.StickerSet): AppStickerSet {
  // A set's thumbnail is either a list of sizes or a document named by its id. hasThumbnail covers
  // both, and an empty list counts as none.
  return {
    id: set.id.toString(),
    accessHash: set.accessHash.toString(),
    title: toAppName(set.title),
    shortName: set.shortName,
    count: set.count,
    isArchived: set.archived,
    isLottie: set.animated,
    isVideos: set.videos,
    isEmoji: set.emojis,
    installedDate: set.installedDate,
    hasThumbnail: Boolean(set.thumbs?.length || set.thumbDocumentId),
    thumbCustomEmojiId: set.thumbDocumentId?.toString(),
  };
}

/** Finds the documents in the record store, so they must have been stored before. */
export function toAppStickerPacks(packs: readonly Api.StickerPack[]): Record<string, AppSticker[]> {
  return Object.fromEntries(
    packs.map(({ emoticon, documents }) => {
      // Ids without a stored document are dropped, so a pack can be shorter than the server's list
      // or even empty. The emoji stays as a key in that case.
      const stored = dropFalsy(documents.map((id) => localDb.documents[id.toString()]));
      return [emoticon, dropFalsy(stored.map((document) => toAppSticker(document)))];
    }),
  );
}

export function toAppCoveredStickerSet(covered: Api.TypeStickerSetCovered): AppStickerSet {
  const set = toAppStickerSet(covered.set);
  if (covered instanceof Api.StickerSetFullCovered) {
    // This must run before the packs are built, because it stores the documents that they look up
    // by id. In the other order, stickers new to the store would be missing from their packs.
    const stickers = toAppStickers(covered.documents);
    return { ...set, stickers, packs: toAppStickerPacks(covered.packs) };
  }
  if (covered instanceof Api.StickerSetMultiCovered) return { ...set, covers: toAppStickers(covered.covers) };
  if (covered instanceof Api.StickerSetCovered) return { ...set, covers: toAppStickers([covered.cover]) };
  return set;
}

/**
 * Songs and voice messages share one attribute class and differ in its voice flag. A missing flag
 * counts as false, so a document passes as one of the two, not as both.
 */
function findAudioAttribute(document: Api.Document, isVoice: boolean) {
  const attribute = findInstance(document.attributes, Api.DocumentAttributeAudio);
  return attribute && Boolean(attribute.voice) === isVoice ? attribute : undefined;
}

/**
 * Empty tags become undefined through ||, which ?? wouldn't do, so the app can tell that there is
 * no title or performer.
 */
export function toAppAudio(document: Api.Document): AppAudio | undefined {
  const attribute = findAudioAttribute(document, false);
  if (!attribute) return undefined;

  return {
    id: document.id.toString(),
    fileName: mediaFileNameOf(document, 'audio'),
    thumbnailSizes: document.thumbs && toAppPhotoSizes(document.thumbs),
    size: Number(document.size),
    mimeType: document.mimeType,
    duration: attribute.duration,
    performer: attribute.performer || undefined,
    title: attribute.title || undefined,
  };
}

export function toAppVoice(document: Api.Document): AppVoice | undefined {
  const attribute = findAudioAttribute(document, true);
  if (!attribute) return undefined;

  // The waveform is cut before it's copied into an array, so a huge one costs no more than 256
  // entries. A message without a waveform leaves the field undefined.
  return {
    id: document.id.toString(),
    duration: attribute.duration,
    waveform: attribute.waveform && Array.from(attribute.waveform.subarray(0, MAX_WAVEFORM_LENGTH)),
  };
}
