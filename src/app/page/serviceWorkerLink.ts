/*
 * Registers the service worker once the page has loaded and passes its messages on to
 * notifications, sounds and sharing. Streaming starts only when a worker controls the page, since
 * registration alone doesn't mean that one does. `notifyClientReady` runs after that and again
 * whenever the window gets the focus. Shared content waits until the page is synced before it
 * opens as a draft.
 */
import { normalizeFileList, PLATFORM_IS_MOBILE, SERVICE_WORKER_AVAILABLE } from '../../framework';
import { getActions } from '../../global';
import { IS_DEBUG, IS_DEBUG_MORE, IS_TEST } from '../../shared/constants';
import type { MessageFromServiceWorker, SharedContent } from '../../shared/serviceWorkerMessages';
import { Bundles, ensureBundleLoaded } from '../bundles';
import { formatShareText } from '../links/formatShareText';
import { startStreaming } from '../media';
import { notifyClientReady, openNotifiedMessage, playNotificationSoundDebounced } from '../notifications';
import { runWhenSynced } from '../session/runWhenSynced';

const SCRIPT_URL = 'serviceWorker.js';
/** Another edition of the app on the same host, with its own service worker. */
const SIBLING_PATH = '/k/';
const CONTROLLER_TIMEOUT_MS = 3000;

export function linkServiceWorker() {
  if (!SERVICE_WORKER_AVAILABLE) return;

  // Added while the page is still loading. Until its first scripts
  // have run, the browser holds back messages from the service worker.
  navigator.serviceWorker.addEventListener('message', handleServiceWorkerMessage);
  window.addEventListener('load', async () => {
    try {
      await registerServiceWorker();
    } catch (error) {
      log('error', 'ServiceWorker registration failed:', error);
    }
  });
  window.addEventListener('focus', async () => {
    // Stays pending as long as no worker is active, so nothing is announced before that.
    await navigator.serviceWorker.ready;
    notifyClientReady();
  });
}

async function registerServiceWorker() {
  const { serviceWorker } = navigator;
  // The controller is null after a forced reload, but also on a first visit. It can also be the
  // worker of the other edition.
  if (!serviceWorker.controller || isOfSibling(serviceWorker.controller.scriptURL)) {
    // After a forced reload, the page has no service worker until it is registered again.
    log('log', 'Hard reload detected, re-enabling Service Worker');
    const registrations = await serviceWorker.getRegistrations();
    // `getRegistrations` covers the whole origin. Without the filter, opening this page would
    // remove the other edition's worker too.
    await Promise.all(registrations.filter(({ scope }) => !isOfSibling(scope)).map((one) => one.unregister()));
  }

  await serviceWorker.register(SCRIPT_URL);
  log('log', 'ServiceWorker registered');
  await serviceWorker.ready;
  // An active worker doesn't control the page yet if the page was loaded without it, so `ready`
  // isn't enough.
  if (serviceWorker.controller || (await waitForController())) {
    log('log', 'ServiceWorker ready');
    startStreaming();
    notifyClientReady();
    return;
  }

  log('error', 'ServiceWorker not available');
  if (!PLATFORM_IS_MOBILE && !IS_TEST) {
    getActions().showDialog({ data: { message: 'SERVICE_WORKER_DISABLED', hasErrorKey: true } });
  }
}

/** On a first visit, the service worker controls the page only a moment after it has started. */
function waitForController() {
  // Whichever comes first settles the promise, and the later call has no effect. After 3000 ms,
  // the result is false if there is still no controller.
  return new Promise<boolean>((resolve) => {
    navigator.serviceWorker.addEventListener('controllerchange', () => resolve(true), { once: true });
    setTimeout(() => resolve(Boolean(navigator.serviceWorker.controller)), CONTROLLER_TIMEOUT_MS);
  });
}

function isOfSibling(url: string) {
  // The slash at the end matters: `/k/worker.js` matches, `/kit/worker.js` doesn't.
  return new URL(url).pathname.startsWith(SIBLING_PATH);
}

function handleServiceWorkerMessage({ data }: MessageEvent<MessageFromServiceWorker | undefined>) {
  if (IS_DEBUG_MORE) log('log', 'Message from worker', data);
  switch (data?.type) {
    case 'focusMessage':
      openNotifiedMessage(data.payload);
      break;
    case 'share':
      offerToSend(data.payload);
      break;
    case 'playNotificationSound':
      playNotificationSoundDebounced(data.payload.id);
      break;
  }
}

function offerToSend({ title, text, url, files }: SharedContent) {
  const draft = { text: formatShareText(url, text, title), files: normalizeFileList(files), isFromOutside: true };
  // If something else is shared before the page is synced, it replaces this draft, because both
  // wait under the kind `share`.
  runWhenSynced('share', async () => {
    await ensureBundleLoaded(Bundles.Main);
    getActions().openChatWithDraft(draft);
  });
}

function log(level: 'log' | 'error', ...args: unknown[]) {
  // Errors are also dropped outside debug mode.
  if (IS_DEBUG) console[level]('[SW]', ...args);
}
