import { useRepeatingTimer, useRerender, useTranslateFunction } from '../../../framework';
import { getUserStatus } from '../../../global/helpers';
import type { AppUser, AppUserStatus } from '../../../shared/types';

const UPDATE_INTERVAL_MS = 60_000;

/**
 * Returns the text about when a user was last online. It's updated regularly, since it also changes without a new
 * status.
 */
export function useUserStatusText(user: AppUser | undefined, status: AppUserStatus | undefined) {
  const translate = useTranslateFunction();
  const rerender = useRerender();
  useRepeatingTimer(rerender, status?.type === 'userStatusOffline' ? UPDATE_INTERVAL_MS : undefined, true);

  if (!user) return '';
  // The current user is always online here, even if another device has reported something else.
  return user.isSelf ? translate('Online') : getUserStatus(translate, user, status);
}
