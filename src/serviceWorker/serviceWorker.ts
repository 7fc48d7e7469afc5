/*
 * Connects the events of the service worker with the modules that handle them. Pages send messages
 * that show or close notifications, and also the answers to requests for media parts, so
 * `partAsker` sees each message first. Requests are offered to the media, share and app file
 * handlers in turn. Work that outlasts a listener is passed to `waitUntil` or `respondWith`, as
 * the browser may otherwise stop the worker before it is done.
 */
import { makePartAsker } from '../shared/media/askForParts';
import type { MediaPart } from '../shared/media/mediaParts';
import type { MessageToServiceWorker } from '../shared/serviceWorkerMessages';
import { answerAppFile, forgetOldAppFiles } from './appFiles';
import { answerDownload, answerRange, getMediaKind } from './mediaFiles';
import { closeAllNotifications, closeReadNotifications, noteSync, showForPage, showPush } from './notifications';
import { answerShare } from './shareTarget';
import { openMessage, welcomeWindow } from './windows';

declare const self: ServiceWorkerGlobalScope;

const ACTIVATE_TIMEOUT_MS = 3000;
/**
 * Browsers stop an event after five minutes. A part may take nearly as long, since the page may be offline for a while
 * and players don't repeat a request.
 */
const PART_TIMEOUT_MS = 240_000;

const partAsker = makePartAsker<MediaPart>(PART_TIMEOUT_MS);

// A new worker replaces the old one at once, even while pages still use the old one.
self.addEventListener('install', (event) => {
  event.waitUntil(self.skipWaiting());
});

// Requests wait until activation ends, so slow cleaning may hold them up for three seconds at
// most. The timeout doesn't cancel the cleaning.
self.addEventListener('activate', (event) => {
  const timeout = new Promise((resolve) => setTimeout(resolve, ACTIVATE_TIMEOUT_MS));
  event.waitUntil(Promise.race([Promise.all([forgetOldAppFiles(), self.clients.claim()]), timeout]));
});

self.addEventListener('message', (event) => {
  partAsker.handleMessage(event.data);
  event.waitUntil(handlePageMessage(event.data, event.source as WindowClient));
});

/**
 * Returns the promise of the work so that `waitUntil` covers it. Other messages, such as those for
 * `partAsker`, match no case and end here.
 */
async function handlePageMessage(message: MessageToServiceWorker | undefined, page: WindowClient) {
  switch (message?.type) {
    case 'clientReady':
      return welcomeWindow(page);
    case 'showMessageNotification':
      return showForPage(message.payload);
    case 'closeMessageNotifications':
      return closeReadNotifications(message.payload);
    case 'closeAllNotifications':
      return closeAllNotifications();
  }
}

self.addEventListener('push', (event) => event.waitUntil(showPush(event.data)));

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(openMessage(event.notification.data));
});

self.addEventListener('sync', noteSync);

// `respondWith` must be called before the listener returns, so handlers decide at once and return
// a promise or `undefined`. If all decline, the browser loads the request itself.
self.addEventListener('fetch', (event) => {
  const response = answerMedia(event) ?? answerShare(event) ?? answerAppFile(event.request, self.registration.scope);
  if (response) event.respondWith(response);
});

function answerMedia({ request, clientId }: FetchEvent) {
  const kind = getMediaKind(request, self.registration.scope);
  if (!kind) return undefined;

  // Gives `undefined` both when there is no page to ask and when asking fails, so it doesn't
  // reject for a failed part.
  async function loadPart(start: number, end: number) {
    // The window in which a download opens is no page of the client, so another page is asked.
    const client = kind === 'download' ? await findPage() : await self.clients.get(clientId);
    return client && partAsker.ask(client, { url: request.url, start, end }).catch(() => undefined);
  }
  return kind === 'download' ? answerDownload(request, loadPart) : answerRange(request, loadPart);
}

async function findPage() {
  const pages = await self.clients.matchAll({ type: 'window' });
  return pages.find(({ frameType }) => frameType === 'top-level');
}
