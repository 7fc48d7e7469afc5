import { isDeepLink, parseVxLink } from '../../../app/links/parseDeepLink';
import { isSeenByOthers, processDeepLink } from '../../../app/links/processDeepLink';
import { addActionHandler } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import { selectIsStoryViewerOpen } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { ensureProtocol } from '../../../text/links/urls';

// As strict as PUBLIC_LINK_HOST_REGEX about where the host begins and ends.
const MAKER_SITE_LINK_REGEX = /^(?:https?:\/\/)?(?:[-\w]{1,32}\.)?parlevox\.example(?::\d+)?(?=[/?#]|$)/i;

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Asks the user first, unless the address stood before the user's eyes, the site is ours or the link leads to a place
     * in this messenger without anybody noticing.
     */
    openUrl: { url: string; shouldSkipModal?: boolean; tabId?: number };
    /** Goes where a link of this messenger leads. */
    openParlevoxLink: { url: string; tabId?: number };
    /** Asks whether to open the address. Without one the question is closed. */
    toggleSafeLinkModal: { url?: string; tabId?: number } | undefined;
  }
}

addActionHandler('openUrl', (global, actions, { url, shouldSkipModal, tabId }) => {
  const target = ensureProtocol(url);
  if (isDeepLink(target)) {
    if (shouldSkipModal || !isSeenByOthers(target)) actions.openParlevoxLink({ url: target, tabId });
    else actions.toggleSafeLinkModal({ url: target, tabId });
    return;
  }

  const signedInUrl = addLoginToken(global, target);
  if (signedInUrl) {
    openInNewWindow(signedInUrl);
  } else if (URL.canParse(target) && global.appConfig?.urlAuthDomains.includes(new URL(target).hostname)) {
    // The question could not be seen behind a story.
    if (selectIsStoryViewerOpen(global, tabId)) actions.closeStoryViewer({ tabId });
    actions.requestLinkUrlAuth({ url: target, tabId });
  } else if (shouldSkipModal || MAKER_SITE_LINK_REGEX.test(target)) {
    openInNewWindow(target);
  } else {
    actions.toggleSafeLinkModal({ url: target, tabId });
  }
});

addActionHandler('openParlevoxLink', (_global, _actions, { url }) => {
  // Web addresses that the page has no screen for have one on the site.
  if (!processDeepLink(url) && !parseVxLink(url)) openInNewWindow(ensureProtocol(url));
});

addActionHandler('toggleSafeLinkModal', (global, _actions, payload) =>
  writeTabState(global, { safeLinkModalUrl: payload?.url }, payload?.tabId),
);

/** For the sites where the account is signed in by its token, which must not travel in the clear. */
function addLoginToken({ config, appConfig }: GlobalState, target: string) {
  if (!config?.autologinToken || !URL.canParse(target)) return undefined;

  const url = new URL(target);
  if (!appConfig?.autologinDomains.includes(url.hostname)) return undefined;
  url.protocol = 'https:';
  // Other programs' addresses keep their protocol.
  if (url.protocol !== 'https:') return undefined;
  url.searchParams.set('autologin_token', config.autologinToken);
  return url.href;
}

function openInNewWindow(url: string) {
  window.open(url, '_blank', 'noopener');
}
