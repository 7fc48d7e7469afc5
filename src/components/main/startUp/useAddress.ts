import { followLink, followOutsideLink } from '../../../app/links/processDeepLink';
import { parseEnteredHash, parseInitialLocationHash, parseLocationHash } from '../../../app/page/locationHash';
import { expectOutsideChat } from '../../../app/page/outsideQuestions';
import { useMountEffect, watchAddress } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectIsCurrentMessageList } from '../../../global/selectors';
import type { MessageListEntry } from '../../../global/types';
import { DesktopHostEvent } from '../../../shared/desktopBridge';

// This component is mounted again after each unlock, but the first address is only handled once.
let hasStarted = false;

/**
 * Opens the chat or link in the page's address, at the start and when
 * the user enters a new one. Also opens links from other programs.
 */
export function useAddress() {
  useMountEffect(() => {
    if (!hasStarted) {
      hasStarted = true;
      const list = parseLocationHash();
      // This chat has been open since the start, unless the user has clicked a
      // notification. Then the address must not replace the notification's chat.
      follow(
        list && selectIsCurrentMessageList(getGlobal(), list) ? list : undefined,
        parseInitialLocationHash()?.vxaddr,
      );
    }

    const stopWatching = watchAddress((hash) => {
      const { list, link } = parseEnteredHash(hash);
      if (list) expectOutsideChat();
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
