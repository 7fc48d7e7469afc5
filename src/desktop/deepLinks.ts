/*
 * Holds at most one link and sends it to the last window of the list once that window's page
 * listens for it. A new link, a change in listening and a closed window each start another
 * attempt, and a sent link is forgotten.
 */
import { DesktopHostEvent } from '../shared/desktopBridge';
import type { HostWindow } from './platform';

export const LINK_SCHEME = 'vx';

/** Keeps a link until a page can follow it. Pages only listen for links once their chats are shown. */
export function makeDeepLinks(windows: HostWindow[]) {
  const listeners = new WeakSet<HostWindow>();
  let pending: string | undefined;

  function deliver() {
    const window = windows.at(-1);
    if (!pending || !window || !listeners.has(window)) return;
    window.send(DesktopHostEvent.DEEPLINK, pending);
    pending = undefined;
  }

  return {
    receive(link: string | undefined) {
      // A newer link replaces a waiting one, and `undefined` discards it.
      pending = link;
      deliver();
    },
    follow(window: HostWindow) {
      window.on('listen', (event, isListening) => {
        if (event !== DesktopHostEvent.DEEPLINK) return;
        if (isListening) listeners.add(window);
        else listeners.delete(window);
        deliver();
      });
      window.on('closed', deliver);
    },
  };
}

export function findDeepLink(args: string[]) {
  return args.find((argument) => argument.startsWith(`${LINK_SCHEME}://`));
}
