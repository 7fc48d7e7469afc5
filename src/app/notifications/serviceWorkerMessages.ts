import { SERVICE_WORKER_AVAILABLE } from '../../framework';
import { IS_TEST } from '../../shared/constants';
import type { MessageNotification, MessageToServiceWorker, ReadMark } from '../../shared/serviceWorkerMessages';

/** The page can take what was clicked while it was away. */
export function notifyClientReady() {
  postToServiceWorker({ type: 'clientReady' });
}

/** What has been read needs no notification any more. */
export function closeMessageNotifications(payload: ReadMark) {
  if (!IS_TEST) postToServiceWorker({ type: 'closeMessageNotifications', payload });
}

/** Once the account has signed out or the screen is locked, what it was told concerns nobody here. */
export async function closeAllNotifications() {
  const registration = SERVICE_WORKER_AVAILABLE ? await navigator.serviceWorker.getRegistration() : undefined;
  for (const notification of (await registration?.getNotifications()) ?? []) notification.close();
}

/** False while the page has no service worker, as on a first visit. */
export function requestMessageNotification(payload: MessageNotification) {
  return postToServiceWorker({ type: 'showMessageNotification', payload });
}

function postToServiceWorker(message: MessageToServiceWorker) {
  const worker = SERVICE_WORKER_AVAILABLE && navigator.serviceWorker.controller;
  if (!worker) return false;
  worker.postMessage(message);
  return true;
}
