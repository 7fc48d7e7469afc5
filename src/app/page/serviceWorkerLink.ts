import { normalizeFileList, PLATFORM_IS_MOBILE, SERVICE_WORKER_AVAILABLE } from '../../framework';
import { getActions } from '../../global';
import { IS_DEBUG, IS_DEBUG_MORE, IS_TEST } from '../../shared/constants';
import { Bundles, ensureBundleLoaded } from '../bundles';
import { formatShareText } from '../links/formatShareText';
import { startStreaming } from '../media';
import { notifyClientReady, playNotificationSoundDebounced } from '../notifications';

type MessageFromServiceWorker =
  | { type: 'focusMessage'; payload: { chatId: string; messageId: number; threadId?: number } }
  | { type: 'playNotificationSound'; payload: { id: string } }
  | { type: 'share'; payload: { title?: string; text?: string; url?: string; files?: File[] } };

const SCRIPT_URL = 'serviceWorker.js';
/** A sibling of this app on the same host, which has a service worker of its own. */
const SIBLING_PATH = '/k/';
const CONTROLLER_TIMEOUT_MS = 3000;

export function linkServiceWorker() {
  if (!SERVICE_WORKER_AVAILABLE) return;

  window.addEventListener('load', async () => {
    try {
      await registerServiceWorker();
    } catch (error) {
      log('error', 'ServiceWorker registration failed:', error);
    }
  });
  window.addEventListener('focus', async () => {
    await navigator.serviceWorker.ready;
    listenToServiceWorker();
  });
}

async function registerServiceWorker() {
  const { serviceWorker } = navigator;
  if (!serviceWorker.controller || isOfSibling(serviceWorker.controller.scriptURL)) {
    // After a forced reload the browser leaves the page without its service worker until it is registered anew.
    log('log', 'Hard reload detected, re-enabling Service Worker');
    const registrations = await serviceWorker.getRegistrations();
    await Promise.all(registrations.filter(({ scope }) => !isOfSibling(scope)).map((one) => one.unregister()));
  }

  await serviceWorker.register(SCRIPT_URL);
  log('log', 'ServiceWorker registered');
  await serviceWorker.ready;
  if (serviceWorker.controller || (await waitForController())) {
    log('log', 'ServiceWorker ready');
    startStreaming();
    listenToServiceWorker();
    return;
  }

  log('error', 'ServiceWorker not available');
  if (!PLATFORM_IS_MOBILE && !IS_TEST) {
    getActions().showDialog({ data: { message: 'SERVICE_WORKER_DISABLED', hasErrorKey: true } });
  }
}

/** On a first visit the new service worker takes over the page only a moment after it is ready. */
function waitForController() {
  return new Promise<boolean>((resolve) => {
    navigator.serviceWorker.addEventListener('controllerchange', () => resolve(true), { once: true });
    setTimeout(() => resolve(Boolean(navigator.serviceWorker.controller)), CONTROLLER_TIMEOUT_MS);
  });
}

function isOfSibling(url: string) {
  return new URL(url).pathname.startsWith(SIBLING_PATH);
}

function listenToServiceWorker() {
  // The same listener counts once, however often it is added.
  navigator.serviceWorker.addEventListener('message', handleServiceWorkerMessage);
  notifyClientReady();
}

function handleServiceWorkerMessage({ data }: MessageEvent<MessageFromServiceWorker | undefined>) {
  if (IS_DEBUG_MORE) log('log', 'Message from worker', data);
  switch (data?.type) {
    case 'focusMessage':
      void ensureBundleLoaded(Bundles.Main).then(() => getActions().focusMessage(data.payload));
      break;
    case 'share': {
      const { title, text, url, files = [] } = data.payload;
      const draft = { text: formatShareText(url, text, title), files: normalizeFileList(files) };
      void ensureBundleLoaded(Bundles.Main).then(() => getActions().openChatWithDraft(draft));
      break;
    }
    case 'playNotificationSound':
      playNotificationSoundDebounced(data.payload.id);
      break;
  }
}

function log(level: 'log' | 'error', ...args: unknown[]) {
  if (IS_DEBUG) console[level]('[SW]', ...args);
}
