import { makePartAsker } from '../shared/media/askForParts';
import type { MediaPart } from '../shared/media/mediaParts';
import { answerAppFile, forgetAppFiles } from './appFiles';
import { answerDownload, answerRange, getMediaKind } from './mediaFiles';

declare const self: ServiceWorkerGlobalScope;

const ACTIVATE_TIMEOUT_MS = 3000;
const PART_TIMEOUT_MS = 60_000;

const partAsker = makePartAsker<MediaPart>(PART_TIMEOUT_MS);

self.addEventListener('install', (event) => {
  event.waitUntil(self.skipWaiting());
});

self.addEventListener('activate', (event) => {
  const timeout = new Promise((resolve) => setTimeout(resolve, ACTIVATE_TIMEOUT_MS));
  // Files of an earlier version must not outlive it.
  event.waitUntil(Promise.race([Promise.all([forgetAppFiles(), self.clients.claim()]), timeout]));
});

self.addEventListener('message', ({ data }) => partAsker.handleMessage(data));

self.addEventListener('fetch', (event) => {
  const response = answerMedia(event) ?? answerAppFile(event.request, self.registration.scope);
  if (response) event.respondWith(response);
});

function answerMedia({ request, clientId }: FetchEvent) {
  const kind = getMediaKind(request, self.registration.scope);
  if (!kind) return undefined;

  async function loadPart(start: number, end: number) {
    // The window that a download opens is no page.
    const client = kind === 'download' ? await findPage() : await self.clients.get(clientId);
    return client && partAsker.ask(client, { url: request.url, start, end }).catch(() => undefined);
  }
  return kind === 'download' ? answerDownload(request, loadPart) : answerRange(request, loadPart);
}

async function findPage() {
  const pages = await self.clients.matchAll({ type: 'window' });
  return pages.find(({ frameType }) => frameType === 'top-level');
}
