import { getGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import { IS_DEBUG } from '../../shared/constants';

/** Shows the number on the app's icon. All tabs share the icon, so one of them is enough. */
export async function updateAppBadge(count: number) {
  if (selectTabRecord(getGlobal()).isMasterTab) await showBadge(count);
}

/** Any tab may sign out or lock the screen. */
export function clearAppBadge() {
  return showBadge(0);
}

async function showBadge(count: number) {
  if (!('setAppBadge' in navigator)) return;
  try {
    await navigator.setAppBadge(count);
  } catch (error) {
    if (IS_DEBUG) console.error(error);
  }
}
