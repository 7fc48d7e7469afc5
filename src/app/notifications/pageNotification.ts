import { getChatAvatarHash } from '../../global/helpers';
import { ApiMediaFormat } from '../../shared/constants';
import { sleep } from '../../shared/schedulers';
import type { AppChat, AppUser } from '../../shared/types';
import { fetchMedia, getMediaFromMemory } from '../media';
import { warn } from './support';

const VIBRATION_PATTERN = [200, 100, 200];
/** Nobody should hear late of a message because of a picture. */
const AVATAR_PATIENCE_MS = 2000;

export async function loadAvatar(peer: AppChat | AppUser) {
  const mediaHash = getChatAvatarHash(peer);
  if (!mediaHash) return undefined;
  const known = getMediaFromMemory(mediaHash);
  if (known) return known;

  const loading = fetchMedia(mediaHash, ApiMediaFormat.BlobUrl);
  return Promise.race([loading, sleep(AVATAR_PATIENCE_MS).then(() => undefined)]);
}

/** A click brings the page to the front. Gives nothing on phones, where only a service worker may show notifications. */
export function showPageNotification(
  title: string,
  body: string,
  icon: string | undefined,
  tag: string,
  onClick?: () => void,
) {
  const options: NotificationOptions & { vibrate?: number[] } = { body, icon, badge: icon, tag };
  if ('vibrate' in navigator) options.vibrate = VIBRATION_PATTERN;

  let notification: Notification;
  try {
    notification = new Notification(title, options);
  } catch (error) {
    warn(error);
    return undefined;
  }
  notification.onclick = () => {
    notification.close();
    onClick?.();
    window.focus();
  };
  return notification;
}
