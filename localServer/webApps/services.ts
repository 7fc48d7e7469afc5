/*
 * Chooses by method and path between a page and the delivery of a page's result.
 */
import type { WebAnswer, WebRequest } from '../payments/services';
import type { AppDesk } from './appDesk';
import { appPage, gamePage, sitePage } from './pages';

/** Answers requests for the pages of bots, and those that the pages send. Returns nothing for all others. */
export function answerAppPage(desk: AppDesk, { method, path, body }: WebRequest): WebAnswer | undefined {
  // `URL` rejects a bare path, so it gets a base, whose host is not used.
  const { pathname, searchParams } = new URL(path, 'http://localhost');
  if (method === 'POST' && pathname === '/apps/result') {
    const { query, text } = JSON.parse(body) as { query: string; text: string };
    // JSON has no bigint, so the id travels as text. The answer is true only if the query was
    // still open.
    return { type: 'application/json', body: JSON.stringify(desk.sendResult(BigInt(query || 0), text)) };
  }
  if (method !== 'GET') return undefined;
  if (pathname === '/game') return { type: 'text/html', body: gamePage };
  if (pathname === '/site') return { type: 'text/html', body: sitePage(searchParams.get('first_name')) };
  return pathname.startsWith('/apps/')
    ? { type: 'text/html', body: appPage(pathname.slice('/apps/'.length)) }
    : undefined;
}
