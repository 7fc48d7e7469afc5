import { SERVICE_WORKER_AVAILABLE } from '../../framework';
import { IS_TEST } from '../../shared/constants';
import type { MessageNotification, MessageToServiceWorker, ReadMark } from '../../shared/serviceWorkerMessages';

/** Tells the service worker that the page can handle clicks on notifications, including earlier ones. */
export function notifyClientReady() {
  postToServiceWorker({ type: 'clientReady' });
}

/** Closes the notifications of messages that have been read. */
export function closeMessageNotifications(payload: ReadMark) {
  if (!IS_TEST) postToServiceWorker({ type: 'closeMessageNotifications', payload });
}

/** Called when the user has signed out or the screen is locked. */
export async function closeAllNotifications() {
  const registration = SERVICE_WORKER_AVAILABLE ? await navigator.serviceWorker.getRegistration() : undefined;
  const message: MessageToServiceWorker = { type: 'closeAllNotifications' };
  registration?.active?.postMessage(message);
}

/** Returns false if the page has no service worker, for example on a first visit. */
export function requestMessageNotification(payload: MessageNotification) {
  return postToServiceWorker({ type: 'showMessageNotification', payload });
}

function postToServiceWorker(message: MessageToServiceWorker) {
  const worker = SERVICE_WORKER_AVAILABLE && navigator.serviceWorker.controller;
  if (!worker) return false;
  worker.postMessage(message);
  return true;
}
