import { addGlobalListener } from '../../global';
import { getChatAvatarHash } from '../../global/helpers';
import type { GlobalState } from '../../global/types';
import { ApiMediaFormat } from '../../shared/constants';
import { sleep } from '../../shared/schedulers';
import type { AppChat, AppUser } from '../../shared/types';
import { fetchMedia, getMediaFromMemory } from '../media';
import { warn } from './support';

type PageNotification = {
  title: string;
  body: string;
  icon?: string;
  /** A new notification replaces the one with the same tag. */
  tag: string;
  /** The notification is closed when this returns false, for example because the message was read. */
  isNews: (global: GlobalState) => boolean;
  onClick?: () => void;
};

const VIBRATION_PATTERN = [200, 100, 200];
/** The notification doesn't wait longer than this for its picture. */
const AVATAR_PATIENCE_MS = 2000;

/** The notifications that are on the screen, by their tags. */
const shown = new Map<string, { notification: Notification; isNews: PageNotification['isNews'] }>();

addGlobalListener((global) => {
  for (const [tag, { notification, isNews }] of shown) {
    if (isNews(global)) continue;
    shown.delete(tag);
    notification.close();
  }
});

export async function loadAvatar(peer: AppChat | AppUser) {
  const mediaHash = getChatAvatarHash(peer);
  if (!mediaHash) return undefined;
  const known = getMediaFromMemory(mediaHash);
  if (known) return known;

  const loading = fetchMedia(mediaHash, ApiMediaFormat.BlobUrl);
  return Promise.race([loading, sleep(AVATAR_PATIENCE_MS).then(() => undefined)]);
}

/** A click focuses the page. Returns nothing on phones, where only service workers can show notifications. */
export function showPageNotification({ title, body, icon, tag, isNews, onClick }: PageNotification) {
  const options: NotificationOptions & { renotify: boolean; vibrate?: number[] } = {
    body,
    icon,
    badge: icon,
    tag,
    // Alerts the user even if the notification replaces another one.
    renotify: true,
  };
  if ('vibrate' in navigator) options.vibrate = VIBRATION_PATTERN;

  let notification: Notification;
  try {
    notification = new Notification(title, options);
  } catch (error) {
    warn(error);
    return undefined;
  }
  shown.set(tag, { notification, isNews });
  notification.onclose = () => {
    if (shown.get(tag)?.notification === notification) shown.delete(tag);
  };
  notification.onclick = () => {
    notification.close();
    onClick?.();
    window.focus();
  };
  return notification;
}
