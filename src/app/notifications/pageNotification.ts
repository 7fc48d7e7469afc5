import { getChatAvatarHash } from '../../global/helpers';
import { ApiMediaFormat } from '../../shared/constants';
import type { AppChat, AppUser } from '../../shared/types';
import { fetchMedia, getMediaFromMemory } from '../mediaLoader';

const VIBRATION_PATTERN = [200, 100, 200];

export async function loadAvatar(peer: AppChat | AppUser) {
  const mediaHash = getChatAvatarHash(peer);
  if (!mediaHash) return undefined;
  return getMediaFromMemory(mediaHash) ?? (await fetchMedia(mediaHash, ApiMediaFormat.BlobUrl));
}

/** For browsers whose service worker shows none. A click brings the page to the front. */
export function showPageNotification(
  title: string,
  body: string,
  icon: string | undefined,
  tag: string,
  onClick?: () => void,
) {
  const options: NotificationOptions & { vibrate?: number[] } = { body, icon, badge: icon, tag };
  if ('vibrate' in navigator) options.vibrate = VIBRATION_PATTERN;

  const notification = new Notification(title, options);
  notification.onclick = () => {
    notification.close();
    onClick?.();
    window.focus();
  };
  return notification;
}
