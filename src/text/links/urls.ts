import { BIDI_CONTROL_REGEX, IS_DEBUG } from '../../shared/constants';
import { decodePunycode } from './punycode';

const KNOWN_PROTOCOL = /^(https?|vx|ton|mailto|tel):/i;
const HOST = /^https?:\/\/([^/:?#]+)/i;

/** Adds "https://" to addresses without a protocol, or with one that is not allowed. */
export function ensureProtocol(url: string) {
  return showInOrder(KNOWN_PROTOCOL.test(url) ? url : `https://${url}`);
}

/** Escapes characters that reverse the order of letters, which could make the host look like another one. */
function showInOrder(url: string) {
  return url.replace(BIDI_CONTROL_REGEX, encodeURIComponent);
}

/**
 * Tells whether the visible address shows where the link leads: the host is written
 * exactly as the browser reads it, and nothing before the host can be mistaken for one.
 */
export function isHostEvident(url: string) {
  const address = ensureProtocol(url);
  if (!URL.canParse(address)) return false;

  const { hostname, username, password } = new URL(address);
  const rest = address.toLowerCase().replace(/^[a-z]+:\/*/, '');
  return !username && !password && rest.startsWith(hostname);
}

/** Returns the address with its host in the letters of its language, or nothing if it has no such form. */
export function getDecodedUrl(url: string | undefined) {
  if (!url) return undefined;

  try {
    const decodedUrl = decodeURI(ensureProtocol(url).replaceAll('%%', '%25'));
    const host = decodedUrl.match(HOST)?.[1];
    const readableUrl = host && showInOrder(decodedUrl.replace(host, () => decodeHost(host)));
    return readableUrl && new URL(readableUrl).host === new URL(ensureProtocol(url)).host ? readableUrl : undefined;
  } catch (error) {
    if (IS_DEBUG) console.error('SafeLink.getDecodedUrl error ', url, error);
    return undefined;
  }
}

function decodeHost(host: string) {
  return host
    .split('.')
    .map((label) => (label.startsWith('xn--') ? decodePunycode(label.slice('xn--'.length)) : label))
    .join('.');
}
