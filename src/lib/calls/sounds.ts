import { playMediaSafely, queueMutateTask } from '../../framework';

const FILES = {
  join: 'voicechat_join',
  connecting: 'voicechat_connecting',
  leave: 'voicechat_leave',
  allowTalk: 'voicechat_onallowtalk',
  busy: 'call_busy',
  connect: 'call_connect',
  end: 'call_end',
  incoming: 'call_incoming',
  ringing: 'call_ringing',
};
const LOOPS = ['connecting', 'incoming', 'ringing'] as const;

/** A twentieth of a second of silence. */
const SILENT_CLIP =
  'data:audio/mpeg;base64,//MUxAAAAANIAAAAAExBTUUzLjEwMFVV//MUxAsAAANIAAAAAFVVVVVVVVVVVVVV//MUxBYAAANIAAAAAFVVVVVV' +
  'VVVVVVVV//MUxCEAAANIAAAAAFVVVVVVVVVVVVVV//MUxCwAAANIAAAAAFVVVVVVVVVVVVVV';

export type CallSound = keyof typeof FILES;

let sounds: Record<CallSound, HTMLAudioElement> | undefined;

export function initializeCallSounds() {
  sounds ??= Object.fromEntries(
    Object.entries(FILES).map(([name, file]) => {
      const element = new Audio(`./${file}.mp3`);
      element.loop = (LOOPS as readonly string[]).includes(name);
      return [name, element];
    }),
  ) as Record<CallSound, HTMLAudioElement>;
  return sounds;
}

export function playCallSound(name: CallSound) {
  stopCallLoops(name);
  playMediaSafely(initializeCallSounds()[name]);
}

/** Stops the sounds that repeat until something happens, such as ringing. */
export function stopCallLoops(exceptName?: CallSound) {
  if (!sounds) return;
  for (const name of LOOPS) if (name !== exceptName) sounds[name].pause();
}

/**
 * Plays a silent clip with the element of each sound. Some browsers only let
 * elements play that have played during a click.
 */
export function unlockCallSounds() {
  for (const element of Object.values(initializeCallSounds())) void unlock(element);
}

async function unlock(element: HTMLAudioElement) {
  const { src } = element;
  Object.assign(element, { src: SILENT_CLIP, muted: true, volume: 0.0001 });
  try {
    await element.play();
  } catch {
    // Some sounds then can't be played, but the call works without them.
  }
  element.pause();
  Object.assign(element, { volume: 1, currentTime: 0, muted: false });
  queueMutateTask(() => {
    element.src = src;
  });
}
