import { getFirstLinkInMessage } from '../../../global/helpers';
import type { AppMessage, AppWebPage } from '../../../shared/types';

type SharedLink = Pick<AppWebPage, 'siteName' | 'url' | 'displayUrl' | 'title' | 'description' | 'photo' | 'video'> & {
  /** The page has no description, so the text of the message is shown. */
  isWithMessageText?: boolean;
};

/** Returns the page to which a message links, with its details if they are known. */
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
