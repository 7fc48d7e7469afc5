import { WEB_APP_URL } from '../shared/constants';

/** A window shows either the client from its web site, or the copy that came with the application. */
export type PageCopy = 'hosted' | 'local';

/** Where each copy begins: a folder on a server, and a file. */
export type Pages = Record<PageCopy, string>;

export const HOSTED_PAGE = `${WEB_APP_URL}/`;

/** What strangers write into messages may open a web page or a letter, but start no other program. */
const OUTSIDE_PROTOCOLS = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/** Only pages of the client may fill a window and talk to the host. */
export function isTrustedUrl(pages: Pages, url: string) {
  return findPageCopy(pages, url) !== undefined;
}

export function findPageCopy(pages: Pages, url: string): PageCopy | undefined {
  if (!URL.canParse(url)) return undefined;
  const address = new URL(url);
  if (address.protocol === 'file:') {
    return !address.host && address.pathname === new URL(pages.local).pathname ? 'local' : undefined;
  }
  return address.origin === new URL(pages.hosted).origin ? 'hosted' : undefined;
}

export function getPageUrl(pages: Pages, copy: PageCopy, hash = '') {
  return new URL(hash, pages[copy]).href;
}

export function canOpenOutside(url: string) {
  return URL.canParse(url) && OUTSIDE_PROTOCOLS.has(new URL(url).protocol);
}
