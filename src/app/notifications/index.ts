export { showIncomingCallNotification } from './incomingCall';
export { showNewMessageNotification } from './newMessage';
export { openNotifiedMessage } from './openNotifiedMessage';
export { hasPushSubscribeFailed, subscribeToPush, unsubscribeFromPush } from './push';
export { closeAllNotifications, closeMessageNotifications, notifyClientReady } from './serviceWorkerMessages';
export { playNotificationSound, playNotificationSoundDebounced } from './sound';
export { checkIfNotificationsSupported, checkIfPushSupported, requestNotificationPermission } from './support';
