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
  /** Of several with the same tag only the latest stays. */
  tag: string;
  /** It goes once the user need not hear of it any more. */
  isNews: (global: GlobalState) => boolean;
  onClick?: () => void;
};

const VIBRATION_PATTERN = [200, 100, 200];
/** Nobody should hear late of a message because of a picture. */
const AVATAR_PATIENCE_MS = 2000;

/** By their tags. */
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

/** A click brings the page to the front. Gives nothing on phones, where only a service worker may show notifications. */
export function showPageNotification({ title, body, icon, tag, isNews, onClick }: PageNotification) {
  const options: NotificationOptions & { renotify: boolean; vibrate?: number[] } = {
    body,
    icon,
    badge: icon,
    tag,
    // The user is to notice also that one takes the place of another.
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
