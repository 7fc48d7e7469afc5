import { isDeepLink, parseVxLink } from '../../../app/links/parseDeepLink';
import { isSeenByOthers, processDeepLink } from '../../../app/links/processDeepLink';
import { addActionHandler } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import { selectIsStoryViewerOpen } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { ensureProtocol } from '../../../text/links/urls';

// The host is checked as strictly as in `PUBLIC_LINK_HOST_REGEX`.
const MAKER_SITE_LINK_REGEX = /^(?:https?:\/\/)?(?:[-\w]{1,32}\.)?parlevox\.example(?::\d+)?(?=[/?#]|$)/i;

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Opens an address. Asks the user first, unless the whole address was visible, it belongs to
     * the messenger's own site, or it leads to a place in the messenger without anybody noticing.
     */
    openUrl: { url: string; shouldSkipModal?: boolean; tabId?: number };
    /** Opens the chat, sticker set or other place to which a link of this messenger leads. */
    openParlevoxLink: { url: string; tabId?: number };
    /** Asks whether to open the address. Without `url`, closes the question. */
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
    // The question would be hidden behind the story.
    if (selectIsStoryViewerOpen(global, tabId)) actions.closeStoryViewer({ tabId });
    actions.requestLinkUrlAuth({ url: target, tabId });
  } else if (shouldSkipModal || MAKER_SITE_LINK_REGEX.test(target)) {
    openInNewWindow(target);
  } else {
    actions.toggleSafeLinkModal({ url: target, tabId });
  }
});

addActionHandler('openParlevoxLink', (_global, _actions, { url }) => {
  // Web addresses without a screen in this app open on the messenger's website.
  if (!processDeepLink(url) && !parseVxLink(url)) openInNewWindow(ensureProtocol(url));
});

addActionHandler('toggleSafeLinkModal', (global, _actions, payload) =>
  writeTabState(global, { safeLinkModalUrl: payload?.url }, payload?.tabId),
);

/**
 * Adds the token that signs the user in on the messenger's own
 * websites. It is a secret, so the address has to use HTTPS.
 */
function addLoginToken({ config, appConfig }: GlobalState, target: string) {
  if (!config?.autologinToken || !URL.canParse(target)) return undefined;

  const url = new URL(target);
  if (!appConfig?.autologinDomains.includes(url.hostname)) return undefined;
  url.protocol = 'https:';
  // Addresses such as `mailto:` keep their protocol. They don't open in the browser, so they get no token.
  if (url.protocol !== 'https:') return undefined;
  url.searchParams.set('autologin_token', config.autologinToken);
  return url.href;
}

function openInNewWindow(url: string) {
  window.open(url, '_blank', 'noopener');
}
