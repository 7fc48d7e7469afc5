import { IS_DESKTOP_SHELL } from '../../framework';
import { PAGE_TITLE } from '../../shared/constants';

const TITLE_DELAY_MS = 200;

let delayedTitle: ReturnType<typeof setTimeout> | undefined;

export function setPageTitle(title: string) {
  // Cancels a title that is still waiting. Otherwise, the name of a chat could appear again after the screen was
  // locked.
  clearTimeout(delayedTitle);
  writeTitle(title);
}

/** Waits a moment, and then sets only the last title: it may change several times while a chat opens. */
export function setPageTitleDebounced(title: string) {
  clearTimeout(delayedTitle);
  delayedTitle = setTimeout(() => writeTitle(title), TITLE_DELAY_MS);
}

function writeTitle(title: string) {
  // The desktop host adds the name of the app itself.
  if (IS_DESKTOP_SHELL) void window.desktopBridge?.setWindowTitle(title === PAGE_TITLE ? '' : title);
  else if (document.title !== title) document.title = title;
}

export function setFaviconUnread(isUnread: boolean) {
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel="icon"], link[rel="alternate icon"]')) {
    const href = link.getAttribute('href') ?? '';
    const newHref = href.replace(/favicon(-unread)?/, isUnread ? 'favicon-unread' : 'favicon');
    if (newHref !== href) link.setAttribute('href', newHref);
  }
}
