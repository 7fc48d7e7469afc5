/*
 * Loads and changes the notification settings of the account and of this browser, and keeps the
 * device token for push messages. Account settings go to the server through `changeAtOnce`, which
 * receives the local change, the request and the action that loads the settings. Browser settings
 * are stored first, and then the push subscription and the permission follow from what has
 * changed.
 */
import { callApi } from '../../app/callApi';
import { requestNotificationPermission, subscribeToPush, unsubscribeFromPush } from '../../app/notifications';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { makeNotifyDefaults, replaceNotifyExceptions, replaceSettings } from '../../global/reducers';
import type { UserSettings } from '../../global/types';
import type { AppNotifyPeerType } from '../../shared/types';
import { changeAtOnce, takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadNotificationSettings: undefined;
    /** Loads the settings of single chats that differ from the defaults. */
    loadNotificationExceptions: undefined;
    updateNotificationSettings: { peerType: AppNotifyPeerType; isSilent: boolean; shouldShowPreviews: boolean };
    updateContactSignUpNotification: { isSilent: boolean };
    /** Changes the notification settings of this browser. Asks for its permission if notifications are enabled. */
    updateWebNotificationSettings: Partial<
      Pick<UserSettings, 'hasWebNotifications' | 'hasPushNotifications' | 'notificationSoundVolume'>
    >;
    /**
     * Subscribes to push messages at the first interaction of the user, because browsers only ask for permissions then.
     */
    initMain: undefined;
    setDeviceToken: string;
    deleteDeviceToken: undefined;
  }
}

addActionHandler('loadNotificationSettings', () => {
  void takeAnswer(callApi('fetchNotificationSettings'), replaceSettings);
});

addActionHandler('loadNotificationExceptions', () => {
  void takeAnswer(callApi('fetchNotificationExceptions'), replaceNotifyExceptions);
});

addActionHandler('updateNotificationSettings', (_global, actions, { peerType, ...changes }) => {
  // The same defaults are written to the state as the request sends, in the form in which the
  // settings store them for this type of peer.
  const value = makeNotifyDefaults(peerType, changes.isSilent, changes.shouldShowPreviews);
  void changeAtOnce(
    (global) => replaceSettings(global, value),
    () => callApi('updateNotificationSettings', peerType, changes),
    actions.loadNotificationSettings,
  );
});

addActionHandler('updateContactSignUpNotification', (_global, actions, { isSilent }) => {
  // The server asks for silence while the setting stands for being notified, hence the negation:
  // `isSilent: true` stores `false`.
  void changeAtOnce(
    (global) => replaceSettings(global, { hasContactJoinedNotifications: !isSilent }),
    () => callApi('updateContactSignUpNotification', isSilent),
    actions.loadNotificationSettings,
  );
});

addActionHandler('updateWebNotificationSettings', async (global, _actions, changes) => {
  // Kept from before the change, since the steps below act only on settings that have been
  // switched.
  const former = global.settings.byKey;
  setGlobal(replaceSettings(global, changes));

  // `changes` may lack some settings, so the merged values are compared. If only the volume
  // changes, both flags equal the former ones, and nothing is subscribed or asked.
  const { hasWebNotifications, hasPushNotifications } = getGlobal().settings.byKey;
  if (hasPushNotifications && !former.hasPushNotifications) void subscribeToPush();
  if (!hasPushNotifications && former.hasPushNotifications) void unsubscribeFromPush();
  if (!hasWebNotifications || former.hasWebNotifications) return;

  const isAllowed = await requestNotificationPermission();
  // The setting was already stored as on, so a refusal has to take it back. Other settings may
  // have changed while the prompt was open, hence the new read.
  if (!isAllowed) setGlobal(replaceSettings(getGlobal(), { hasWebNotifications: false }));
});

addActionHandler('initMain', ({ settings: { byKey } }) => {
  // Push messages need both settings, so with either one off no listener is added.
  if (!byKey.hasWebNotifications || !byKey.hasPushNotifications) return;
  document.addEventListener('click', subscribeAtUse);
  document.addEventListener('keydown', subscribeAtUse);
});

/** A single function, so that several syncs before the first interaction add only one listener. */
function subscribeAtUse() {
  // Both listeners go at the first event of either kind. Otherwise, a key press after a click
  // would subscribe again.
  document.removeEventListener('click', subscribeAtUse);
  document.removeEventListener('keydown', subscribeAtUse);
  void subscribeToPush();
}

// The time of the subscription is stored with the token, in milliseconds of the device's clock.
addActionHandler('setDeviceToken', (global, _actions, deviceToken) => ({
  ...global,
  push: { deviceToken, subscribedAt: Date.now() },
}));

addActionHandler('deleteDeviceToken', (global) => ({ ...global, push: undefined }));
