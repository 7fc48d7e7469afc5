import {
  playMediaSafely,
  queueMeasureTask,
  REM,
  type Ref,
  useDeferredEffect,
  useMediaHashUrl,
  usePersistentRef,
  useStableCallback,
} from '../../../../../framework';
import { getActions } from '../../../../../global';
import type { AppMessage } from '../../../../../shared/types';

type Options = {
  ref: Ref<HTMLElement | undefined>;
  message: AppMessage;
  soundId?: string;
  /** The emoji whose effect plays around this one. */
  effectEmoji?: string;
  /** Set if the partner has tapped this emoji, and the effect hasn't been played here yet. */
  partnerInteractionId?: number;
};

const SIZE = 7 * REM;
const BURST_MS = 1000;
/** The effect of a tap is a heavy animation. The actions for the next tap must not wait for its end. */
const AT_ONCE = { forceOnHeavyAnimation: true };

/** Plays the sound of a single emoji when it's pressed, and its effect for the user and the partner. */
export function useAnimatedEmojiInteraction({ ref, message, soundId, effectEmoji, partnerInteractionId }: Options) {
  const { id: messageId, chatId, isOutgoing } = message;
  const soundUrl = useMediaHashUrl(soundId && `document${soundId}`);
  const soundRef = usePersistentRef<HTMLAudioElement>();
  const burstRef = usePersistentRef<{ startedAt: number; interactions: number[] }>();

  function playSound() {
    if (!soundUrl) return;
    soundRef.current?.pause();
    const sound = new Audio(soundUrl);
    sound.addEventListener('ended', () => {
      if (soundRef.current === sound) soundRef.current = undefined;
    });
    soundRef.current = sound;
    playMediaSafely(sound);
  }

  function measurePlace() {
    const { left, top } = ref.current!.getBoundingClientRect();
    return { x: left, y: top, startSize: SIZE, isReversed: !isOutgoing };
  }

  /** Collects the taps of one second, which are sent to the partner together. */
  function addToBurst(emoji: string) {
    if (burstRef.current) {
      const { startedAt, interactions } = burstRef.current;
      interactions.push((performance.now() - startedAt) / 1000);
      return;
    }
    const interactions = [0];
    burstRef.current = { startedAt: performance.now(), interactions };
    // The taps are also sent if the user has left the chat by then.
    setTimeout(() => {
      burstRef.current = undefined;
      getActions().sendEmojiInteraction({ chatId, messageId, emoji, interactions });
    }, BURST_MS);
  }

  const handleClick = useStableCallback(() => {
    playSound();
    if (!effectEmoji) return;
    queueMeasureTask(() => getActions().interactWithAnimatedEmoji({ ...measurePlace(), emoji: effectEmoji }, AT_ONCE));
    addToBurst(effectEmoji);
  });

  const answerPartner = useStableCallback(() => {
    if (partnerInteractionId === undefined || !effectEmoji || !ref.current) return;
    const place = measurePlace();
    // The partner is told that the user has seen the effect, so it must not be played out of sight.
    if (place.y + SIZE < 0 || place.y > window.innerHeight) return;
    getActions().sendWatchingEmojiInteraction(
      { ...place, id: partnerInteractionId, chatId, emoticon: effectEmoji },
      AT_ONCE,
    );
    playSound();
  });
  useDeferredEffect(() => {
    if (partnerInteractionId !== undefined) queueMeasureTask(answerPartner);
  }, [partnerInteractionId]);

  const isPressable = Boolean(soundUrl || effectEmoji);
  return {
    size: SIZE,
    style: `--custom-emoji-size: ${SIZE}px; width: ${SIZE}px; height: ${SIZE}px${isPressable ? '; cursor: pointer' : ''}`,
    handleClick: isPressable ? handleClick : undefined,
  };
}
