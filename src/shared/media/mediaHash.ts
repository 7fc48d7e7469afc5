import { MEDIA_CACHE_NAME, MEDIA_CACHE_NAME_AVATARS } from '../constants';
import { type PeerKind, peerKindOf } from '../peerIds';

/**
 * A media hash is the name of one variant of a photo or other file. The page uses it to ask for
 * the file, the worker to download it, the service worker to stream it, and the cache to store it.
 */
export type MediaHashParts = {
  mediaMatchType: MediaKind | PrefixedMediaKind;
  /** The kind of the peer for profile photos, otherwise the kind of the media. */
  entityType: PeerKind | MediaKind | PrefixedMediaKind;
  entityId: string;
  /**
   * The id of the message's photo or document. It is needed because scheduled messages can have the same ids as others.
   */
  fileId?: string;
  sizeType?: string;
  params?: string;
};

export type MediaKind = (typeof MEDIA_KINDS)[number];
export type PrefixedMediaKind = 'staticMap' | 'webDocument';

// The pattern uses the first kind that matches, so "stickerSet" has to be before "sticker".
const MEDIA_KINDS = [
  'avatar',
  'profile',
  'photo',
  'msg',
  'stickerSet',
  'sticker',
  'wallpaper',
  'gif',
  'document',
  'videoAvatar',
] as const;

/**
 * The start of addresses that the service worker answers, up to the media hash. It is removed
 * before parsing, since the host could contain the name of a media kind, such as "msg".
 */
const ADDRESS_START = /^(https?:|\.)[^?]*\/(progressive|download)\//;
const MEDIA_HASH_PATTERN = new RegExp(`(${MEDIA_KINDS.join('|')})([-\\w./]+)(?::(-?\\d+))?(\\?size=(\\w)\\w*)?`);
/** Followed by the id of the file. */
const MESSAGE_OF_FILE = /^msg[-\w./]+:/;
const STATIC_MAP_PATTERN = /^staticMap:([\d-]+)(\?.*)/;
const WEB_DOCUMENT_PATTERN = /^webDocument:(.+)/s;

/**
 * Returns the cache in which the worker saves this file and in which the page looks for it, and its name there. A
 * forwarded file is the same in all its messages, so the name doesn't contain the message.
 */
export function getMediaCachePlace(mediaHash: string) {
  const cacheName = mediaHash.startsWith('avatar') ? MEDIA_CACHE_NAME_AVATARS : MEDIA_CACHE_NAME;
  return [cacheName, mediaHash.replace(MESSAGE_OF_FILE, 'file')] as const;
}

/** Accepts a media hash or an address for streaming. */
export function parseMediaHash(address: string): MediaHashParts | undefined {
  const hash = address.replace(ADDRESS_START, '');
  if (hash.startsWith('staticMap')) {
    const match = hash.match(STATIC_MAP_PATTERN);
    return match
      ? { mediaMatchType: 'staticMap', entityType: 'staticMap', entityId: match[1], params: match[2] }
      : undefined;
  }

  if (hash.startsWith('webDocument')) {
    const match = hash.match(WEB_DOCUMENT_PATTERN);
    return match ? { mediaMatchType: 'webDocument', entityType: 'webDocument', entityId: match[1] } : undefined;
  }

  const match = hash.match(MEDIA_HASH_PATTERN);
  if (!match) return undefined;

  const [, kind, entityId, fileId, params, sizeType] = match;
  const mediaMatchType = kind as MediaKind;
  const isProfilePhoto = mediaMatchType === 'avatar' || mediaMatchType === 'profile';
  const entityType = isProfilePhoto ? peerKindOf(entityId) : mediaMatchType;
  return { mediaMatchType, entityType, entityId, fileId, sizeType, params };
}
