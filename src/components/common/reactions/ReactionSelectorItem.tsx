/*
 * Renders one reaction as a toggle button whose icon passes through up to three stages. The static
 * icon is there first, and is removed when the appearance animation has loaded. The end of that
 * animation mounts the selection animation, which replaces it once loaded and then plays while the
 * pointer is over the button. Each stage stays until the next one is ready, so the button isn't
 * empty in between.
 */
import Vexel, { REM, useBooleanState, useMediaHashUrl, useStableCallback } from '../../../framework';
import { isSameReaction } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppAvailableReaction, AppReaction } from '../../../shared/types';
import AnimatedSticker from '../stickers/AnimatedSticker';
import ReactionStaticEmoji from './ReactionStaticEmoji';

type OwnProps = {
  reaction: AppReaction;
  index: number;
  availableReactions?: readonly AppAvailableReaction[];
  isChosen: boolean;
  canPlay: boolean;
  onToggle: (reaction: AppReaction) => void;
};

const SIZE = 2 * REM;
/**
 * Items appear one after another: the one with index 3 starts after 60 ms.
 */
const APPEARANCE_STEP_MS = 20;

/** A reaction with an animation for its appearance, and another one when the pointer is over it. */
const ReactionSelectorItem = ({ reaction, index, availableReactions, isChosen, canPlay, onToggle }: OwnProps) => {
  const [isPointedAt, startPointing, endPointing] = useBooleanState();
  // This flag and the two below are only ever set, so the icon doesn't return to an earlier stage
  // while the item is mounted.
  const [isMoving, startMoving] = useBooleanState();
  const [hasAppeared, noteAppeared] = useBooleanState();
  const [isSelectionReady, noteSelectionReady] = useBooleanState();
  const toggle = useStableCallback(() => onToggle(reaction));

  const available = availableReactions?.find((one) => isSameReaction(one.reaction, reaction));
  const { appearAnimation, selectAnimation } = available ?? {};
  // Only the two animations depend on canPlay. Without a URL for the appearance, the flags stay
  // unset and the static icon remains.
  const appearUrl = useMediaHashUrl(appearAnimation && `sticker${appearAnimation.id}`, !canPlay);
  const selectUrl = useMediaHashUrl(selectAnimation && `document${selectAnimation.id}`, !canPlay);

  return (
    <button
      type="button"
      className={joinClassNames('ReactionSelectorItem', isChosen && 'chosen')}
      style={`--appearance-delay: ${index * APPEARANCE_STEP_MS}ms`}
      title={available?.title}
      aria-label={available?.title ?? reaction.emoticon}
      aria-pressed={isChosen}
      tabIndex={-1}
      onClick={toggle}
      onMouseEnter={startPointing}
      onMouseLeave={endPointing}
    >
      {/* The static icon is shown until an animation starts, or if there is none. */}
      {!isMoving && <ReactionStaticEmoji reaction={reaction} availableReactions={availableReactions} size={SIZE} />}
      {appearUrl && !isSelectionReady && (
        <AnimatedSticker
          vxsUrl={appearUrl}
          size={SIZE}
          play
          noLoop
          forceOnHeavyAnimation
          onLoad={startMoving}
          onEnded={noteAppeared}
        />
      )}
      {selectUrl && hasAppeared && (
        <AnimatedSticker vxsUrl={selectUrl} size={SIZE} play={isPointedAt} noLoop onLoad={noteSelectionReady} />
      )}
    </button>
  );
};

export default ReactionSelectorItem;
