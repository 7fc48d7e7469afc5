/*
 * Shows a page notification for a phone call that rings while the page lacks the focus. The same
 * `isRinging` check is used twice: once before the notification appears, and then as `isNews`,
 * which closes it when a later global state no longer has this call ringing.
 */
import { getGlobal } from '../../global';
import { getUserFullName } from '../../global/helpers';
import { isPhoneCallRinging } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppPhoneCall, AppUser } from '../../shared/types';
import { translate } from '../localization';
import { loadAvatar, showPageNotification } from './pageNotification';
import { ensureNotificationSettings } from './settings';
import { checkIfNotificationsSupported } from './support';

/** The notification stays as long as the call rings. */
export async function showIncomingCallNotification({ call, user }: { call: AppPhoneCall; user: AppUser }) {
  await ensureNotificationSettings();
  if (document.hasFocus() || !getGlobal().settings.byKey.hasWebNotifications) return;
  if (!checkIfNotificationsSupported()) return;

  // The wait for the picture can last up to two seconds, in which the call may be answered or end.
  // That's why the state is read afresh below.
  const icon = await loadAvatar(user);
  const isRinging = ({ phoneCall, currentUserId }: GlobalState) =>
    phoneCall?.id === call.id && isPhoneCallRinging(phoneCall, currentUserId);
  if (!isRinging(getGlobal())) return;

  showPageNotification({
    title: translate('VoipIncoming'),
    body: getUserFullName(user) ?? '',
    icon,
    tag: `call_${call.id}`,
    isNews: isRinging,
  });
}
