import type { ServerProfile } from '../../api/kordex';
import { getActions, getGlobal } from '../../global';
import { callApi } from '../callApi';
import { checkIfPushSupported, requestNotificationPermission, warn } from './support';

const PUSH_RESUBSCRIBE_INTERVAL = 12 * 60 * 60 * 1000;

let hasSubscribeFailed = false;

/** No message can reach this browser while the page is closed. */
export function hasPushSubscribeFailed() {
  return hasSubscribeFailed || !getPushKey();
}

/** Browsers subscribe only to a service that they would know again. */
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

  let hasPushNotifications = false;
  let hasWebNotifications = false;
  try {
    const subscription = await pushManager.subscribe({ userVisibleOnly: true, applicationServerKey });
    const deviceToken = getDeviceToken(subscription);
    await callApi('registerDevice', deviceToken);
    actions.setDeviceToken(deviceToken);
    hasPushNotifications = true;
    hasWebNotifications = true;
  } catch (error) {
    if (Notification.permission === 'denied') {
      warn('The user has blocked push notifications.');
    } else {
      warn('Unable to subscribe to push.', error);
      if (isFinalRefusal(error)) {
        hasSubscribeFailed = true;
        hasWebNotifications = await requestNotificationPermission();
      }
    }
  }
  actions.updateWebNotificationSettings({ hasWebNotifications, hasPushNotifications });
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

async function dropSubscription(subscription: PushSubscription | null | undefined) {
  if (subscription) {
    try {
      await callApi('unregisterDevice', getDeviceToken(subscription));
      await subscription.unsubscribe();
      getActions().deleteDeviceToken();
      return;
    } catch (error) {
      warn('Unable to unsubscribe from push.', error);
    }
  }

  const { push } = getGlobal();
  if (!push) return;
  await callApi('unregisterDevice', push.deviceToken);
  getActions().deleteDeviceToken();
}

/** What the server needs to reach this browser. */
function getDeviceToken(subscription: PushSubscription) {
  const { endpoint, keys } = subscription.toJSON();
  return JSON.stringify({ endpoint, keys });
}

function isFinalRefusal(error: unknown) {
  const { ABORT_ERR, NOT_SUPPORTED_ERR } = DOMException;
  return error instanceof DOMException && (error.code === ABORT_ERR || error.code === NOT_SUPPORTED_ERR);
}
