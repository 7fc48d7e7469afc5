import { getGlobal } from '../../global';
import { getUserFullName } from '../../global/helpers';
import type { AppPhoneCall, AppUser } from '../../shared/types';
import { translate } from '../localization';
import { loadAvatar, showPageNotification } from './pageNotification';
import { ensureNotificationSettings } from './settings';
import { checkIfNotificationsSupported } from './support';

export async function showIncomingCallNotification({ call, user }: { call: AppPhoneCall; user: AppUser }) {
  await ensureNotificationSettings();
  if (document.hasFocus() || !getGlobal().settings.byKey.hasWebNotifications) return;
  if (!checkIfNotificationsSupported()) return;

  const icon = await loadAvatar(user);
  showPageNotification(translate('VoipIncoming'), getUserFullName(user) ?? '', icon, `call_${call.id}`);
}
