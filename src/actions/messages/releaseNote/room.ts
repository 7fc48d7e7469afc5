/*
 * Creates a service notification with the release note, unless the global state already holds one
 * for the same version. The version is stored with the notification, and the next check looks for
 * it there.
 */
import { translate } from '../../../app/localization';
import { addActionHandler } from '../../../global';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { serverNowSeconds } from '../../../shared/serverTime';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import { RELEASE_NOTE } from './releaseNote';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the release note once on each device, as long as the version is new. */
    checkVersionNotification: undefined;
  }
}

const NEWS_PERIOD_MS = 3 * 86_400_000;

addActionHandler('checkVersionNotification', (global, actions) => {
  // Without a release timestamp the period doesn't apply, and only the version check below
  // decides.
  if (__RELEASE_TIMESTAMP__ && Date.now() > __RELEASE_TIMESTAMP__ + NEWS_PERIOD_MS) return;

  // Only the first two parts count: `10.4.1` and `10.4.2` both give `10.4`, so they share one
  // note.
  const version = __APP_VERSION__.split('.', 2).join('.');
  if (global.serviceNotifications.some((note) => note.version === version)) return;

  actions.createServiceNotification({
    version,
    message: {
      id: 0,
      chatId: SERVICE_NOTIFICATIONS_USER_ID,
      senderId: SERVICE_NOTIFICATIONS_USER_ID,
      date: serverNowSeconds(),
      isOutgoing: false,
      content: { text: formattedTextFromHtml(translate(RELEASE_NOTE).replaceAll('\n', '<br>'), true) },
    },
  });
});
