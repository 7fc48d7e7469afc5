import { WEB_APP_URL } from '../shared/constants';

/** A window shows the client either from its web site or from the files of the application. */
export type PageCopy = 'hosted' | 'local';

/** The start of each copy's URLs: a folder on the server, and a file. */
export type Pages = Record<PageCopy, string>;

export const HOSTED_PAGE = `${WEB_APP_URL}/`;

/** Links in messages may open a web page, an e-mail or a phone call, but no other program. */
const OUTSIDE_PROTOCOLS = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/** Whether the URL is a page of the client. Only these pages may fill a window and use the host. */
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
