/*
 * Plays the sticker effect of an emoji interaction at the place of the emoji and then has the
 * interaction stopped by its id. Once a start size is known, a timer of 3000 ms leads to the
 * hiding state, and a second one of 250 ms to the action. Input outside an animated emoji enters
 * the hiding state earlier, so both ways end through the same last step.
 */
import Vexel, {
  memo,
  PLATFORM_IS_ANDROID,
  startHeavyAnimation,
  toElement,
  useBooleanState,
  useDeferredEffect,
  useDelayedCall,
  useMediaHashUrl,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectAnimatedEmojiEffect } from '../../../global/selectors';
import type { EmojiInteraction } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import AnimatedSticker from '../../common/stickers/AnimatedSticker';
import './EmojiInteractionAnimation.scss';

type OwnProps = { interaction: EmojiInteraction };
type StateProps = { effectId?: string };

const SIZE = 309;
const PLAYING_MS = 3000;
const HIDING_MS = 250;
const STOPPING_EVENTS = ['touchstart', 'touchmove', 'mousedown', 'wheel'] as const;

/** The effect of a tapped emoji. It grows out of the emoji and ends early when the user scrolls or clicks elsewhere. */
const EmojiInteractionAnimation = ({ interaction, effectId }: OwnProps & StateProps) => {
  const { id, x = 0, y = 0, startSize, isReversed } = interaction;
  const url = useMediaHashUrl(effectId && `sticker${effectId}`);
  const [isPlaying, notePlaying] = useBooleanState();
  const [isHiding, hide] = useBooleanState();
  // An interaction that the partner has started has no position until its emoji has been found on the page.
  const isPlaced = startSize !== undefined;

  useDelayedCall(hide, isPlaced ? PLAYING_MS : undefined);
  useDelayedCall(() => getActions().stopActiveEmojiInteraction({ id }), isHiding ? HIDING_MS : undefined);
  // The effect's return value is its cleanup, so what startHeavyAnimation returns is run as soon
  // as hiding starts or the component unmounts.
  useDeferredEffect(() => (isPlaced && !isHiding ? startHeavyAnimation() : undefined), [isPlaced, isHiding]);
  useDeferredEffect(() => {
    // Input on any animated emoji leaves the effect running, so further taps on the emoji don't
    // cut it off.
    const stop = ({ target }: Event) => {
      if (!toElement(target as Node)?.closest('.AnimatedEmoji')) hide();
    };
    for (const type of STOPPING_EVENTS) document.addEventListener(type, stop, { passive: true });
    return () => {
      for (const type of STOPPING_EVENTS) document.removeEventListener(type, stop);
    };
  }, []);

  if (!isPlaced) return undefined;
  // The box has the full SIZE and is scaled down to the emoji. With x = 400 and startSize = 103,
  // left is 400 + 103 - 309 = 194, so both right edges are at 503; reversed, both left edges are
  // at 400. The top moves up by 103, which centres the box on the emoji, and the scale is 1/3.
  const left = isReversed ? x : x + startSize - SIZE;
  return (
    <div
      className={joinClassNames(
        'EmojiInteractionAnimation',
        isPlaying && 'playing',
        isHiding && 'hiding',
        isReversed && 'reversed',
      )}
      style={`left: ${left}px; top: ${y + (startSize - SIZE) / 2}px; --scale: ${startSize / SIZE}`}
    >
      {url && (
        <AnimatedSticker
          vxsUrl={url}
          size={SIZE}
          quality={PLATFORM_IS_ANDROID ? 0.5 : undefined}
          play
          noLoop
          forceAlways
          onLoad={notePlaying}
        />
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { interaction }): StateProps => ({
      effectId: selectAnimatedEmojiEffect(global, interaction.animatedEffect)?.id,
    }),
  )(EmojiInteractionAnimation),
);
