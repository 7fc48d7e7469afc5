import { useRepeatingTimer, useRerender, useTranslateFunction } from '../../../framework';
import { getUserStatus } from '../../../global/helpers';
import type { AppUser, AppUserStatus } from '../../../shared/types';

const UPDATE_INTERVAL_MS = 60_000;

/** When somebody was here last. The text grows older with the page, though nothing changes in the state. */
export function useUserStatusText(user: AppUser | undefined, status: AppUserStatus | undefined) {
  const translate = useTranslateFunction();
  const rerender = useRerender();
  useRepeatingTimer(rerender, status?.type === 'userStatusOffline' ? UPDATE_INTERVAL_MS : undefined, true);

  if (!user) return '';
  // Whoever looks at themselves is here, though another device of theirs may have said goodbye.
  return user.isSelf ? translate('Online') : getUserStatus(translate, user, status);
}
