import { playMediaSafely, REM, useMediaHashUrl, usePersistentRef, useStableCallback } from '../../../../../framework';

const DEFAULT_SIZE = 7 * REM;

/** A press on the only emoji of a message lets it be heard. */
export function useAnimatedEmojiInteraction(soundId: string | undefined, size = DEFAULT_SIZE) {
  const soundUrl = useMediaHashUrl(soundId && `document${soundId}`);
  const soundRef = usePersistentRef<HTMLAudioElement>();

  const play = useStableCallback(() => {
    soundRef.current?.pause();
    const sound = new Audio(soundUrl);
    sound.addEventListener('ended', () => {
      if (soundRef.current === sound) soundRef.current = undefined;
    });
    soundRef.current = sound;
    playMediaSafely(sound);
  });

  return {
    size,
    style: `--custom-emoji-size: ${size}px; width: ${size}px; height: ${size}px${soundUrl ? '; cursor: pointer' : ''}`,
    handleClick: soundUrl ? play : undefined,
  };
}
