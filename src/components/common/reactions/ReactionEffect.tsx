/*
 * Plays a chosen reaction once: an icon in the center for built-in reactions, and an effect around
 * it for all kinds. The reaction is matched with the available ones by its emoticon, and their
 * animations are preferred to a random generic effect. The media URLs are derived from these
 * stickers, and nothing is rendered until the needed ones are there. The end of the effect, the
 * end of the particles and unmounting all lead to the same stop action, which names the container
 * and the reaction.
 */
import Vexel, { memo, REM, useMediaHashUrl, useMemo, useMountEffect, useStableCallback } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isSameReaction } from '../../../global/helpers';
import type { AppAvailableReaction, AppReaction, AppStickerSet } from '../../../shared/types';
import CustomReactionParticles from '../customEmoji/CustomReactionParticles';
import { useCustomEmoji } from '../customEmoji/useCustomEmoji';
import AnimatedSticker from '../stickers/AnimatedSticker';

type OwnProps = {
  className?: string;
  containerId: string;
  reaction: AppReaction;
  /** The size of the static icon, in px. */
  size: number;
  /** Called when the animated icon replaces the static one, and when it ends. */
  onMovingChange: (isMoving: boolean) => void;
};

type StateProps = {
  availableReactions?: AppAvailableReaction[];
  genericEffects?: AppStickerSet;
};

const EFFECT_SIZE = 6.5 * REM;
/** The animation of the icon needs more room than the icon itself. */
const CENTER_SCALE = 1.9;
const MIN_PARTICLE_SIZE = REM;

/** Plays the animation of a reaction and the effect around it once. */
const ReactionEffect = ({
  className,
  containerId,
  reaction,
  size,
  onMovingChange,
  availableReactions,
  genericEffects,
}: OwnProps & StateProps) => {
  const { documentId } = reaction;
  const { customEmoji } = useCustomEmoji(documentId);
  // A custom emoji is looked up by the ordinary emoji it stands for, so it can borrow the
  // surrounding animation of a built-in reaction. In that case no particles are shown.
  const emoticon = documentId ? customEmoji?.emoji : reaction.emoticon;
  const available = emoticon && availableReactions?.find((current) => isSameReaction(current.reaction, { emoticon }));
  const { centerIcon, aroundAnimation } = available || {};

  const isKnown = !documentId || Boolean(customEmoji);
  // The choice waits until a custom emoji has been loaded. Otherwise a random effect could start
  // and then be replaced by the matching one. Memoizing also keeps the random pick the same across
  // renders.
  const effectId = useMemo(() => {
    if (!isKnown) return undefined;
    return aroundAnimation?.id ?? pickAtRandom(genericEffects?.stickers)?.id;
  }, [isKnown, aroundAnimation, genericEffects]);

  const centerUrl = useMediaHashUrl(!documentId && centerIcon && `sticker${centerIcon.id}`);
  const effectUrl = useMediaHashUrl(effectId && `sticker${effectId}`);
  const stop = useStableCallback(() => getActions().stopActiveReaction({ containerId, reaction }));
  // The effect isn't played again when the user returns to the chat.
  useMountEffect(() => stop);

  // A custom emoji needs only the effect, while a built-in reaction waits for both animations.
  if (!effectUrl || !(documentId || centerUrl)) return undefined;
  // The size of the center is rounded to an even number: a size of 25 gives 47.5, and half of
  // that, 23.75, is rounded to 24 and doubled to 48.
  return (
    <div className={`ReactionEffect ${className}`}>
      {centerUrl && (
        <AnimatedSticker
          vxsUrl={centerUrl}
          size={Math.round((size * CENTER_SCALE) / 2) * 2}
          play
          noLoop
          forceOnHeavyAnimation
          onLoad={() => onMovingChange(true)}
          onEnded={() => onMovingChange(false)}
        />
      )}
      <AnimatedSticker vxsUrl={effectUrl} size={EFFECT_SIZE} play noLoop forceOnHeavyAnimation onEnded={stop} />
      {customEmoji && !aroundAnimation && (
        <CustomReactionParticles
          customEmoji={customEmoji}
          size={Math.max(size / 2, MIN_PARTICLE_SIZE)}
          onEnded={stop}
        />
      )}
    </div>
  );
};

/**
 * For a missing or empty list the index is 0, so the result is undefined.
 */
function pickAtRandom<Item>(items: readonly Item[] = []): Item | undefined {
  return items[Math.floor(Math.random() * items.length)];
}

export default memo(
  withGlobal<OwnProps>(
    ({ availableReactions, genericEmojiEffects }): StateProps => ({
      availableReactions,
      genericEffects: genericEmojiEffects,
    }),
  )(ReactionEffect),
);
