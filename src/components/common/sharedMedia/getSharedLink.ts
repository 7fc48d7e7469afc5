import { getFirstLinkInMessage } from '../../../global/helpers';
import type { AppMessage, AppWebPage } from '../../../shared/types';

type SharedLink = Pick<AppWebPage, 'siteName' | 'url' | 'displayUrl' | 'title' | 'description' | 'photo' | 'video'> & {
  /** Nobody described the page, but the message says something about it. */
  isWithMessageText?: boolean;
};

/** The page that a message leads to, as far as it is known. */
export function getSharedLink(message: AppMessage): SharedLink | undefined {
  const { webPage, text } = message.content;
  if (webPage) return webPage;

  const link = getFirstLinkInMessage(message);
  if (!link) return undefined;

  const { url, domain } = link;
  return {
    siteName: domain.replace(/^www\./, ''),
    url: completeUrl(url),
    displayUrl: url,
    isWithMessageText: text?.text !== url,
  };
}

function completeUrl(url: string) {
  if (url.includes('://')) return url;
  return url.includes('@') ? `mailto:${url}` : `http://${url}`;
}
