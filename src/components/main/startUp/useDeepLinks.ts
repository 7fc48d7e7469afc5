import { followLink, followOutsideLink } from '../../../app/links/processDeepLink';
import { parseInitialLocationHash } from '../../../app/page/locationHash';
import { useMountEffect } from '../../../framework';
import { DesktopHostEvent } from '../../../shared/desktopBridge';

// The page comes back here after each unlock, but its address brings a link only once.
let hasFollowedAddress = false;

/** Follows the links that other programs hand to the page. */
export function useDeepLinks() {
  useMountEffect(() => {
    const link = hasFollowedAddress ? undefined : parseInitialLocationHash()?.vxaddr;
    hasFollowedAddress = true;
    if (link) followOutsideLink(link);

    return window.desktopBridge?.on(DesktopHostEvent.DEEPLINK, followLink);
  });
}
