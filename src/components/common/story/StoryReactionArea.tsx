/*
 * Draws a suggested reaction as a bubble over a story and, in the active story, sends that
 * reaction when the bubble is pressed. The resize observer measures the bubble first, and the
 * picture and the count are sized from that, so neither is rendered before the first measurement.
 * A container id ties the press to its effect: it goes out with the action, and the reactions
 * stored under the same id in the tab record decide whether the picture is shown as active.
 */
import Vexel, {
  memo,
  usePersistentRef,
  useSharedResizeObserver,
  useStableCallback,
  useState,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getStoryKey, isSameReaction } from '../../../global/helpers';
import { selectTabRecord } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import { isUserId } from '../../../shared/peerIds';
import type { AppAvailableReaction, AppFullStory, AppMediaArea, AppReaction } from '../../../shared/types';
import ReactionWithEffect from '../reactions/ReactionWithEffect';
import { getAreaStyle } from './getAreaStyle';
import './StoryReactionArea.scss';

type OwnProps = {
  story: AppFullStory;
  area: Extract<AppMediaArea, { type: 'suggestedReaction' }>;
  index: number;
  isActive: boolean;
};
type StateProps = {
  availableReactions?: readonly AppAvailableReaction[];
  activeReactions?: readonly AppReaction[];
};

/**
 * The picture takes this share of the bubble's height, and the count's font is half of the
 * picture: a bubble 50px high gives a picture of 30px and a font of 15px.
 */
const SIZE_IN_BUBBLE = 0.6;

/** A bubble on a story with a reaction that viewers can send by pressing it. */
const StoryReactionArea = ({
  story,
  area,
  index,
  isActive,
  availableReactions,
  activeReactions,
}: OwnProps & StateProps) => {
  const { reaction, isDark, isFlipped } = area;
  const { id: storyId, peerId, views } = story;
  const ref = usePersistentRef<HTMLButtonElement>();
  const [size, setSize] = useState<number>();
  const containerId = getContainerId(story, index, isActive);

  useSharedResizeObserver(ref, ({ contentRect }) => setSize(Math.round(contentRect.height * SIZE_IN_BUBBLE)));

  const send = useStableCallback(() => getActions().sendStoryReaction({ peerId, storyId, containerId, reaction }));

  // Counts are shown only in the active story, and only if its peer isn't a user. Elsewhere the
  // count is 0, which hides the number just as a missing result does.
  const isCounted = isActive && !isUserId(peerId);
  const count = isCounted ? views?.reactions?.find((result) => isSameReaction(result.reaction, reaction))?.count : 0;
  return (
    <button
      ref={ref}
      type="button"
      className={joinClassNames(
        'StoryReactionArea media-area',
        isDark && 'dark',
        isFlipped && 'flipped',
        Boolean(count) && 'counted',
      )}
      style={getAreaStyle(area)}
      tabIndex={isActive ? undefined : -1}
      onClick={isActive ? send : undefined}
    >
      <span className="bubble" />
      <div className="picture">
        {size && (
          <ReactionWithEffect
            containerId={containerId}
            reaction={reaction}
            availableReactions={availableReactions}
            isActive={Boolean(activeReactions?.some((active) => isSameReaction(active, reaction)))}
            size={size}
          />
        )}
      </div>
      {size && Boolean(count) && (
        <span className="count" style={`font-size: ${size / 2}px`}>
          {formatIntegerCompact(count!)}
        </span>
      )}
    </button>
  );
};

/**
 * The index separates several bubbles on one story, and the suffix keeps a preview from playing
 * the effect of the same story in the viewer. The component and the selector below must build the
 * id from the same values, or the effect is never found.
 */
function getContainerId({ id, peerId }: AppFullStory, index: number, isActive: boolean) {
  return `${getStoryKey(peerId, id)}-${index}-${isActive ? 'viewer' : 'preview'}`;
}

export default memo(
  withGlobal<OwnProps>(
    (global, { story, index, isActive }): StateProps => ({
      availableReactions: global.availableReactions,
      activeReactions: selectTabRecord(global).activeReactions[getContainerId(story, index, isActive)],
    }),
  )(StoryReactionArea),
);
