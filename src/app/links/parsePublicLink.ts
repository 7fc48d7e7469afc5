import { dropKeys } from '../../shared/collections';
import { PUBLIC_LINK_HOST_REGEX, PUBLIC_LINK_HOSTS } from '../../shared/constants';
import { ensureProtocol } from '../../text/links/urls';

export type LinkQuery = Partial<Record<string, string>>;

/** A link as method and parameters, like in the app's own `vx:` scheme. */
export type LinkRequest = { method: string; query: LinkQuery };

const PHONE_NUMBER_REGEX = /^\+(\d+)$/;
const MAX_MESSAGE_ID = 2 ** 31 - 1;
/** In public links, these parameters are taken from the path, and ignored in the query. */
const PATH_PARAMETERS = ['domain', 'phone', 'post', 'topic', 'appname', 'story'];

/**
 * Reads `https://vx.example/news/12` like `vx://resolve?domain=news&post=12`. An address without
 * a path has no method. Returns nothing if the path is empty or has an invalid encoding.
 */
export function parsePublicLink(url: string): LinkRequest | undefined {
  if (!PUBLIC_LINK_HOST_REGEX.test(url)) return undefined;

  try {
    const { hostname, pathname, searchParams } = new URL(ensureProtocol(url));
    const isMainHost = PUBLIC_LINK_HOSTS.has(hostname);
    if (isMainHost && pathname === '/') return { method: '', query: {} };

    // The username can also be a subdomain.
    const path = isMainHost ? pathname : `${hostname.split('.')[0]}${pathname}`;
    const parts = path.split('/').filter(Boolean).map(decodeURIComponent);
    return parts.length ? describePath(parts, Object.fromEntries(searchParams)) : undefined;
  } catch {
    return undefined;
  }
}

/** Returns nothing if the text is no valid message id. */
export function toMessageId(text: string | undefined) {
  const id = Number(text);
  return Number.isInteger(id) && id > 0 && id <= MAX_MESSAGE_ID ? id : undefined;
}

function describePath([kind, ...rest]: string[], query: LinkQuery): LinkRequest {
  const [value] = rest;
  const phone = PHONE_NUMBER_REGEX.exec(kind)?.[1];
  if (phone) return { method: 'resolve', query: { phone, startattach: query.startattach, attach: query.attach } };
  // Some programs replace the plus in invite links by a blank.
  if (/^[+ ]/.test(kind)) return { method: 'join', query: { invite: kind.slice(1) } };
  if (kind.startsWith('$')) return { method: 'invoice', query: { slug: kind.slice(1) } };

  switch (kind) {
    case 'joinchat':
      return { method: 'join', query: { invite: value } };
    case 'addstickers':
    case 'addemoji':
      return { method: kind, query: { set: value } };
    case 'share':
      return { method: 'msg_url', query };
    case 'addlist':
    case 'giftcode':
    case 'invoice':
      return { method: kind, query: { slug: value } };
    case 'login':
      return { method: kind, query: { code: value } };
    case 'boost':
      return { method: kind, query: { domain: value, channel: query.c } };
    case 'c':
      return { method: 'privatepost', query: { ...query, channel: value, ...describePlace(rest.slice(1)) } };
    default:
      return { method: 'resolve', query: describeChat(kind, rest, query) };
  }
}

function describeChat(domain: string, path: string[], query: LinkQuery): LinkQuery {
  const [value, detail] = path;
  if (value === 's' && toMessageId(detail)) return { domain, story: detail };

  const options = dropKeys(query, PATH_PARAMETERS);
  const isApp = value && !detail && Number.isNaN(Number(value));
  return { ...options, domain, ...(isApp ? { appname: value } : describePlace(path)) };
}

/** If there is a thread, its id comes before that of the message. */
function describePlace([first, second]: string[]): LinkQuery {
  return toMessageId(second) ? { thread: first, post: second } : { post: first };
}
