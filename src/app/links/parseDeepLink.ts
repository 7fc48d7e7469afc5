/*
 * Turns the address of a link into a typed record that names the kind of link and holds its
 * values. The address first becomes a request, a method with its query, by way of parseVxLink or,
 * if that finds no `vx:` scheme, parsePublicLink. describeRequest then chooses a builder by the
 * method, and the builder returns nothing if a required parameter is absent or malformed.
 * processDeepLink works with the request itself, so methods without a record, such as `join`,
 * still have an effect there.
 */
import { ATTACH_BOT_PEER_TYPES, PUBLIC_LINK_HOST_REGEX } from '../../shared/constants';
import type { AppAttachMenuPeerType } from '../../shared/types';
import { isUsernameValid } from '../../shared/usernames';
import { type LinkQuery, type LinkRequest, parsePublicLink } from './parsePublicLink';

const VX_SCHEME_REGEX = /^vx:(?:\/\/)?/i;

type MessagePlace = {
  messageId: number;
  threadId?: number;
  commentId?: number;
  /** The position at which the video or recording starts, in the format of the link. */
  mediaTimestamp?: string;
  /** The link means a single message of an album, not the whole album. */
  isSingle: boolean;
  isBoost: boolean;
};

export type LinkRecord =
  | ({ type: 'publicMessageLink'; username: string } & MessagePlace)
  /** The id from the server, without the prefix of channels. */
  | ({ type: 'privateMessageLink'; channelId: string } & MessagePlace)
  | { type: 'shareLink'; url: string; text?: string }
  | { type: 'stickerSetLink'; shortName: string }
  | { type: 'chatFolderLink'; slug: string }
  | { type: 'loginCodeLink'; code: string }
  | {
      type: 'parlevoxPassportLink';
      botId: number;
      scope: string;
      publicKey: string;
      nonce: string;
      callbackUrl?: string;
      payload?: string;
    };

/**
 * A minus sign is accepted: `12` and `-12` match, `1.5` and `12a` don't.
 */
const WHOLE_NUMBER_REGEX = /^-?\d+$/;

export function isDeepLink(url: string) {
  return PUBLIC_LINK_HOST_REGEX.test(url) || VX_SCHEME_REGEX.test(url);
}

/** Returns nothing for links to other places, and for incomplete ones. */
export function parseDeepLink(url: string) {
  const request = parseLinkRequest(url);
  return request && describeRequest(request);
}

export function parseLinkRequest(url: string) {
  return parseVxLink(url) ?? parsePublicLink(url);
}

/** In a `vx:` link, the method is in the place of the host, with or without slashes before it. */
export function parseVxLink(url: string): LinkRequest | undefined {
  const address = url.replace(VX_SCHEME_REGEX, 'http://');
  // If the replacement changed nothing, the scheme wasn't there, and parseLinkRequest goes on to
  // parsePublicLink.
  if (address === url || !URL.canParse(address)) return undefined;
  const { hostname, searchParams } = new URL(address);
  // If a parameter occurs twice, the last value wins.
  return { method: hostname, query: Object.fromEntries(searchParams) };
}

/**
 * Returns the types of chats to which the bot can be added. With an empty list, the user still has to choose a chat.
 */
export function parseChooseParameter(value: string | undefined): AppAttachMenuPeerType[] | undefined {
  if (!value) return undefined;
  const words = value.toLowerCase().split(' ');
  // Unknown words add nothing to the result. If no word is known, the result is an empty list,
  // which findChatStep still treats as a given choice, unlike undefined.
  return words.flatMap((word) => ATTACH_BOT_PEER_TYPES.find((type) => type === word) ?? []);
}

function describeRequest({ method, query }: LinkRequest): LinkRecord | undefined {
  switch (method) {
    case 'resolve':
      // An incomplete passport request falls through to makePublicLink, which needs a `post` to
      // succeed.
      return (query.domain === 'parlevoxpassport' && makePassportLink(query)) || makePublicLink(query.domain, query);
    case 'privatepost':
      return makePrivateLink(query.channel, query);
    case 'msg_url':
      return makeShareLink(query);
    case 'addstickers':
    case 'addemoji':
      return makeStickerSetLink(query.set);
    case 'addlist':
      return makeFolderLink(query.slug);
    case 'login':
      return makeLoginCodeLink(query.code);
    case 'passport':
      return makePassportLink(query);
    default:
      return undefined;
  }
}

function makePublicLink(username: string | undefined, query: LinkQuery): LinkRecord | undefined {
  const place = describePlace(query);
  return username && isUsernameValid(username) && place ? { type: 'publicMessageLink', username, ...place } : undefined;
}

function makePrivateLink(channelId: string | undefined, query: LinkQuery): LinkRecord | undefined {
  const place = describePlace(query);
  return isWholeNumber(channelId) && place ? { type: 'privateMessageLink', channelId, ...place } : undefined;
}

function describePlace({ post, thread, comment, t, single, boost }: LinkQuery): MessagePlace | undefined {
  // `post` is required, while `thread` and `comment` may be absent. A malformed one makes the
  // whole link invalid, so `post=12&thread=x` gives nothing instead of message 12 without its
  // thread.
  if (!isWholeNumber(post) || (thread && !isWholeNumber(thread)) || (comment && !isWholeNumber(comment))) {
    return undefined;
  }
  return {
    messageId: Number(post),
    threadId: thread ? Number(thread) : undefined,
    commentId: comment ? Number(comment) : undefined,
    mediaTimestamp: t,
    isSingle: single === '',
    isBoost: boost === '',
  };
}

function makeShareLink({ url, text }: LinkQuery): LinkRecord | undefined {
  return url ? { type: 'shareLink', url, text } : undefined;
}

function makeStickerSetLink(shortName: string | undefined): LinkRecord | undefined {
  return shortName ? { type: 'stickerSetLink', shortName } : undefined;
}

function makeFolderLink(slug: string | undefined): LinkRecord | undefined {
  return slug ? { type: 'chatFolderLink', slug } : undefined;
}

function makeLoginCodeLink(code: string | undefined): LinkRecord | undefined {
  return code ? { type: 'loginCodeLink', code } : undefined;
}

function makePassportLink(query: LinkQuery): LinkRecord | undefined {
  const { bot_id: botId, scope, public_key: publicKey, nonce, callback_url: callbackUrl, payload } = query;
  // The callback address and the payload are optional, so they don't decide the result.
  if (!isWholeNumber(botId) || !scope || !publicKey || !nonce) return undefined;
  return { type: 'parlevoxPassportLink', botId: Number(botId), scope, publicKey, nonce, callbackUrl, payload };
}

/**
 * The type guard lets callers use the value as a string after the check, without a test for
 * undefined of their own.
 */
function isWholeNumber(text: string | undefined): text is string {
  return text !== undefined && WHOLE_NUMBER_REGEX.test(text);
}
