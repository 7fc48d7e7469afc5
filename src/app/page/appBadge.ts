import { getGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import { IS_DEBUG } from '../../shared/constants';

/** Shows the number on the app's icon. Since all tabs share the icon, only one of them does this. */
export async function updateAppBadge(count: number) {
  if (selectTabRecord(getGlobal()).isMasterTab) await showBadge(count);
}

/** Can be called in any tab, when the user signs out or locks the screen. */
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
