import type { ServerProfile } from '../../api/kordex';
import { getActions, getGlobal } from '../../global';
import { dedupe, dropFalsy } from '../../shared/collections';
import { callApi } from '../callApi';
import { checkIfPushSupported, requestNotificationPermission, warn } from './support';

const PUSH_RESUBSCRIBE_INTERVAL = 12 * 60 * 60 * 1000;

let hasSubscribeFailed = false;

/** Tells whether push messages are unavailable, so that nothing arrives while the page is closed. */
export function hasPushSubscribeFailed() {
  return hasSubscribeFailed || !getPushKey();
}

/** Browsers require a key that identifies the server. */
function getPushKey() {
  return (__SERVER_PROFILE__ as ServerProfile | undefined)?.pushKey;
}

export async function subscribeToPush() {
  const actions = getActions();
  const applicationServerKey = getPushKey();
  if (!applicationServerKey || !checkIfPushSupported()) {
    const hasWebNotifications = await requestNotificationPermission();
    actions.updateWebNotificationSettings({ hasWebNotifications, hasPushNotifications: false });
    return;
  }

  const { pushManager } = await navigator.serviceWorker.ready;
  const former = await pushManager.getSubscription();
  if (former && isStillRegistered(former)) return;
  await dropSubscription(former);

  try {
    const subscription = await pushManager.subscribe({ userVisibleOnly: true, applicationServerKey });
    const deviceToken = getDeviceToken(subscription);
    // Without an answer of the server, the next start registers the device again.
    if (await callApi('registerDevice', deviceToken)) actions.setDeviceToken(deviceToken);
    // The user may have changed the setting while the browser was asking.
    if (!getGlobal().settings.byKey.hasPushNotifications) await dropSubscription(subscription);
  } catch (error) {
    warn('Unable to subscribe to push.', error);
    hasSubscribeFailed ||= isFinalRefusal(error);
    const hasWebNotifications = hasSubscribeFailed
      ? await requestNotificationPermission()
      : Notification.permission === 'granted';
    actions.updateWebNotificationSettings({ hasWebNotifications, hasPushNotifications: false });
  }
}

export async function unsubscribeFromPush() {
  if (!checkIfPushSupported()) return;
  const registration = await navigator.serviceWorker.getRegistration();
  await dropSubscription(await registration?.pushManager.getSubscription());
}

function isStillRegistered(subscription: PushSubscription) {
  const { push } = getGlobal();
  if (push?.deviceToken !== getDeviceToken(subscription)) return false;
  return Date.now() - push.subscribedAt <= PUSH_RESUBSCRIBE_INTERVAL;
}

/**
 * Ends the subscription on the server and in the browser. A server that can't be reached now
 * would otherwise go on sending notifications, even while the screen is locked.
 */
async function dropSubscription(subscription: PushSubscription | null | undefined) {
  const tokens = [getGlobal().push?.deviceToken, subscription && getDeviceToken(subscription)];
  getActions().deleteDeviceToken();
  try {
    await Promise.all([
      subscription?.unsubscribe(),
      ...dedupe(dropFalsy(tokens)).map((token) => callApi('unregisterDevice', token)),
    ]);
  } catch (error) {
    warn('Unable to unsubscribe from push.', error);
  }
}

/** Returns the data that the server needs for sending push messages to this browser. */
function getDeviceToken(subscription: PushSubscription) {
  const { endpoint, keys } = subscription.toJSON();
  return JSON.stringify({ endpoint, keys });
}

function isFinalRefusal(error: unknown) {
  const { ABORT_ERR, NOT_SUPPORTED_ERR } = DOMException;
  return error instanceof DOMException && (error.code === ABORT_ERR || error.code === NOT_SUPPORTED_ERR);
}
