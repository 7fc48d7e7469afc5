import { followLink, followOutsideLink } from '../../../app/links/processDeepLink';
import { parseEnteredHash, parseInitialLocationHash, parseLocationHash } from '../../../app/page/locationHash';
import { useMountEffect, watchAddress } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectIsCurrentMessageList } from '../../../global/selectors';
import type { MessageListEntry } from '../../../global/types';
import { DesktopHostEvent } from '../../../shared/desktopBridge';

// The page comes back here after each unlock, but it starts at its address only once.
let hasStarted = false;

/** Opens the chat or the link that the page's address names, also a newly entered one, and the links of other programs. */
export function useAddress() {
  useMountEffect(() => {
    if (!hasStarted) {
      hasStarted = true;
      const list = parseLocationHash();
      // It is the current list from the start, unless a clicked notification has opened its own chat by now.
      follow(
        list && selectIsCurrentMessageList(getGlobal(), list) ? list : undefined,
        parseInitialLocationHash()?.vxaddr,
      );
    }

    const stopWatching = watchAddress((hash) => {
      const { list, link } = parseEnteredHash(hash);
      follow(list, link);
    });
    const stopListening = window.desktopBridge?.on(DesktopHostEvent.DEEPLINK, followLink);
    return () => {
      stopWatching();
      stopListening?.();
    };
  });
}

function follow(list: MessageListEntry | undefined, link: string | undefined) {
  if (list) {
    getActions().openThread(list);
    getActions().leaveUnknownChats();
  }
  if (link) followOutsideLink(link);
}
