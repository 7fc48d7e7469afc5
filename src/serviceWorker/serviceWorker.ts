import { answerAppFile, forgetAppFiles } from './appFiles';

declare const self: ServiceWorkerGlobalScope;

const ACTIVATE_TIMEOUT_MS = 3000;

self.addEventListener('install', (event) => {
  event.waitUntil(self.skipWaiting());
});

self.addEventListener('activate', (event) => {
  const timeout = new Promise((resolve) => setTimeout(resolve, ACTIVATE_TIMEOUT_MS));
  // Files of an earlier version must not outlive it.
  event.waitUntil(Promise.race([Promise.all([forgetAppFiles(), self.clients.claim()]), timeout]));
});

self.addEventListener('fetch', (event) => {
  const response = answerAppFile(event.request, self.registration.scope);
  if (response) event.respondWith(response);
});
