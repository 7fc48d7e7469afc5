import { MEDIA_CACHE_NAME, MEDIA_CACHE_NAME_AVATARS } from '../constants';
import { type PeerKind, peerKindOf } from '../peerIds';

/**
 * A media hash names one variant of one piece of media for the whole system: the page
 * asks for it, the worker downloads it, the service worker streams it, the cache keeps it.
 */
export type MediaHashParts = {
  mediaMatchType: MediaKind | PrefixedMediaKind;
  /** For profile photos the kind of the peer, else the kind of the media. */
  entityType: PeerKind | MediaKind | PrefixedMediaKind;
  entityId: string;
  /** Of a message's photo or document. Scheduled messages share their numbers with others. */
  fileId?: string;
  sizeType?: string;
  params?: string;
};

export type MediaKind = (typeof MEDIA_KINDS)[number];
export type PrefixedMediaKind = 'staticMap' | 'webDocument';

// At one place of a text the earlier kind wins, so "stickerSet" has to stand before "sticker".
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

/** Where the service worker answers. The hash comes behind it, and a host may be called "msg" as well. */
const ADDRESS_START = /^(https?:|\.)[^?]*\/(progressive|download)\//;
const MEDIA_HASH_PATTERN = new RegExp(`(${MEDIA_KINDS.join('|')})([-\\w./]+)(?::(-?\\d+))?(\\?size=(\\w)\\w*)?`);
const STATIC_MAP_PATTERN = /^staticMap:([\d-]+)(\?.*)/;
const WEB_DOCUMENT_PATTERN = /^webDocument:(.+)/s;

/** The worker keeps there what the page looks for. */
export function getMediaCacheName(mediaHash: string) {
  return mediaHash.startsWith('avatar') ? MEDIA_CACHE_NAME_AVATARS : MEDIA_CACHE_NAME;
}

/** Takes a streaming address, too. */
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
