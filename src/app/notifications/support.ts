/*
 * Checks whether this page can show notifications or receive push messages, and asks the user for
 * permission. Refusals with a reason go through one helper that logs it in debug mode and returns
 * false, so a check can end with it.
 */
import { IS_DESKTOP_SHELL, SERVICE_WORKER_AVAILABLE } from '../../framework';
import { IS_DEBUG } from '../../shared/constants';

/** Tells whether the service worker can receive push messages while no page is open. */
export function checkIfPushSupported() {
  if (!SERVICE_WORKER_AVAILABLE || IS_DESKTOP_SHELL) return false;
  if (!('showNotification' in ServiceWorkerRegistration.prototype)) {
    return refuse("Push notifications aren't supported.");
  }
  // Only a denied permission counts here: while it is still 'default', the user can be asked.
  if (Notification.permission === 'denied') return refuse('The user has blocked push notifications.');
  return 'PushManager' in window || refuse("Push messaging isn't supported.");
}

export function checkIfNotificationsSupported() {
  if (!hasNotifications()) return refuse('This browser does not support desktop notification');
  return Notification.permission !== 'denied' || refuse('The user has blocked push notifications.');
}

export async function requestNotificationPermission() {
  if (!hasNotifications()) return false;
  const { permission } = Notification;
  // The browser only asks while nothing is decided. A prompt closed without a choice leaves
  // 'default', which gives false.
  const isDecided = permission === 'granted' || permission === 'denied';
  return (isDecided ? permission : await Notification.requestPermission()) === 'granted';
}

function hasNotifications() {
  return 'Notification' in window;
}

function refuse(reason: string) {
  warn(reason);
  return false;
}

export function warn(...details: unknown[]) {
  if (IS_DEBUG) console.warn('[PUSH]', ...details);
}
