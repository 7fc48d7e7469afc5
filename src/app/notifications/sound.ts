import { getGlobal } from '../../global';
import { debounce } from '../../shared/schedulers';
import { warn } from './support';

const SOUND_REPEAT_GUARD = 3000;
const NOTIFICATION_SOUND_DEBOUNCE = 1000;
const MAX_VOLUME = 10;

let audio: HTMLAudioElement | undefined;

/** The same message can be reported by several windows and the service worker. */
const recentIds = new Set<string>();

/** The volume is from 0 to 10. The default is the user's setting. */
export async function playNotificationSound(id?: string, volume?: number) {
  if (id !== undefined && recentIds.has(id)) return;

  const level = volume || getGlobal().settings.byKey.notificationSoundVolume;
  if (!level) return;
  if (id !== undefined) {
    recentIds.add(id);
    setTimeout(() => recentIds.delete(id), SOUND_REPEAT_GUARD);
  }

  audio ??= loadSound();
  audio.volume = level / MAX_VOLUME;
  try {
    await audio.play();
  } catch (error) {
    warn('Unable to play notification sound', error);
  }
}

/** If several messages arrive together, the sound only plays for the first. */
export const playNotificationSoundDebounced = debounce(
  (id: string) => playNotificationSound(id),
  NOTIFICATION_SOUND_DEBOUNCE,
  true,
  false,
);

function loadSound() {
  const sound = new Audio('./notification.mp3');
  sound.setAttribute('mozaudiochannel', 'notification');
  return sound;
}
