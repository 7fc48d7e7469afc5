/*
 * Renders the microphone button, which works as a switch, as push-to-talk and, for users muted by
 * an admin, as a request to speak. A press starts in `handlePointerDown`, and `beginHold` then
 * waits on the window for its end to tell a click from a long press. Clicks from the keyboard go
 * straight to `toggle`. The icon plays the segment for the latest change of state, or a random
 * hand while a request is being shown.
 */
import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, {
  memo,
  useDeferredEffect,
  useEffectWithPreviousDeps,
  useMemo,
  usePersistentRef,
  usePreviousValue,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import type { RLottieSegment } from '../../../lib/stickerPlayer';
import { joinClassNames } from '../../../shared/classNames';
import AnimatedIcon from '../../common/stickers/AnimatedIcon';
import './MicrophoneButton.scss';

type OwnProps = { isConnected: boolean; noAudioStream: boolean; canSelfUnmute: boolean; isMuted: boolean };

/**
 * A press that ends sooner is a click.
 */
const HOLD_MS = 200;
/**
 * For this long the hand is shown and further requests are ignored.
 */
const HAND_MS = 3000;
const VIBRATION_MS = 50;
const ICON_SIZE = 36;

/** A click turns the microphone on or off. A long press turns it on until the button is released. */
const MicrophoneButton = ({ isConnected, noAudioStream, canSelfUnmute, isMuted }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLButtonElement>();
  const [handSegment, setHandSegment] = useState<RLottieSegment>();
  // A user who is muted but may unmute isn't muted by an admin.
  const isMutedByAdmin = !canSelfUnmute && isMuted;

  useEffectWithPreviousDeps(
    ([wasMutedByAdmin]) => {
      // On mount there is no previous value, so a user who may already speak hears nothing.
      if (isConnected && wasMutedByAdmin && !isMutedByAdmin) getActions().playGroupCallSound({ sound: 'allowTalk' });
    },
    [isMutedByAdmin],
  );

  const askToSpeak = useStableCallback(() => {
    // The hand doubles as a lock: while it is shown, repeated presses send no more requests.
    if (handSegment) return;
    navigator.vibrate?.(VIBRATION_MS);
    getActions().requestToSpeak();
    setHandSegment(pickHandSegment());
    setTimeout(() => setHandSegment(undefined), HAND_MS);
  });

  const toggle = useStableCallback(() => {
    if (!isConnected) return;
    // The value true mutes. With a running audio stream, `noAudioStream` is false, so true is
    // sent.
    if (isMutedByAdmin) askToSpeak();
    else getActions().toggleGroupCallMute({ value: !noAudioStream });
  });

  const handlePointerDown = useStableCallback((event: PointerEvent) => {
    // Only the primary button counts, so a right click doesn't touch the microphone.
    if (!isConnected || event.button !== 0) return;
    if (isMutedByAdmin) askToSpeak();
    else holdRef.current = beginHold();
  });

  // If the window closes during a long press, the microphone is turned off, too.
  const holdRef = usePersistentRef<() => void>();
  useDeferredEffect(() => () => holdRef.current?.(), []);

  // With the microphone off, a press of 500 ms turns it on after 200 ms and off at the release. A
  // press of 150 ms ends before the timer and toggles. If the microphone was already on, the timer
  // changes nothing, and a release over the button toggles even after a long press.
  function beginHold() {
    let isTalking = false;
    const timer = setTimeout(() => {
      if (!noAudioStream) return;
      isTalking = true;
      getActions().toggleGroupCallMute({ value: false });
    }, HOLD_MS);
    // Runs once per press, as it removes its own listeners. Talking ends wherever the pointer is
    // released, but a click counts only over the button. After 'pointercancel', 'blur' or a closed
    // window, a short press is dropped without vibration.
    const release = (event?: Event) => {
      clearTimeout(timer);
      holdRef.current = undefined;
      for (const name of RELEASES) window.removeEventListener(name, release);
      if (isTalking) getActions().toggleGroupCallMute({ value: true });
      else if (event?.type === 'pointerup' && ref.current?.contains(event.target as Node)) toggle();
      else return;
      navigator.vibrate?.(VIBRATION_MS);
    };
    for (const name of RELEASES) window.addEventListener(name, release);
    return release;
  }

  const wasMutedByAdmin = usePreviousValue(isMutedByAdmin);
  // The previous value is left out of the dependencies on purpose: otherwise, a later render could
  // replace the segment while it plays. On the first render it is undefined, so a user muted by an
  // admin gets the still [0, 0] instead of a transition.
  const segment = useMemo((): RLottieSegment => {
    if (isMutedByAdmin) {
      if (wasMutedByAdmin !== false) return [0, 0];
      return noAudioStream ? [99, 135] : [136, 172];
    }
    // Being allowed to speak has its own segment, whatever the audio stream is.
    if (wasMutedByAdmin) return [0, 36];
    return noAudioStream ? [69, 99] : [36, 69];
  }, [isMutedByAdmin, noAudioStream]);
  const label = translate(isMuted ? 'VoipUnmute' : 'VoipMute');

  return (
    <div className="CallButton MicrophoneButton">
      <button
        ref={ref}
        type="button"
        className={joinClassNames(isMutedByAdmin ? 'muted-by-admin' : !noAudioStream && 'on')}
        aria-label={label}
        title={label}
        disabled={!isConnected}
        onPointerDown={handlePointerDown}
        // Pointers are handled by `pointerdown` and `pointerup`.
        // Only clicks from keys or screen readers have `detail` 0.
        onClick={(event) => event.detail === 0 && toggle()}
        onContextMenu={(event) => event.preventDefault()}
      >
        <AnimatedIcon
          key={handSegment ? 'hand' : 'voice'}
          vxsUrl={handSegment ? LOCAL_VXS_ANIMATIONS.HandFilled : LOCAL_VXS_ANIMATIONS.VoiceMini}
          playSegment={handSegment ?? segment}
          size={ICON_SIZE}
          nonInteractive
          noTransition
        />
      </button>
      <div className="caption" aria-hidden>
        {label}
      </div>
    </div>
  );
};

/**
 * Listened for on the window, since the pointer may leave the button before it is released. After
 * a loss of focus, 'pointerup' may not arrive at all.
 */
const RELEASES = ['pointerup', 'pointercancel', 'blur'];

/**
 * The chances are 32, 32, 33 and 3 percent. For example, 50 gives [120, 240], and 98 gives the
 * rare [420, 540].
 */
function pickHandSegment(): RLottieSegment {
  const chance = Math.random() * 100;
  if (chance < 32) return [0, 120];
  if (chance < 64) return [120, 240];
  return chance < 97 ? [240, 420] : [420, 540];
}

export default memo(MicrophoneButton);
