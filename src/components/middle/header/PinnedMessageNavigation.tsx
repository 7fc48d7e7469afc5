/*
 * Draws the strip of bars beside the pinned message in the header. The geometry comes from
 * getPinnedMarks, and this component turns it into a clip path shaped like the bars. The clip path
 * cuts the track, and a mark moves inside the track to the bar of the current message.
 */
import Vexel, { memo } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { getPinnedMarks, PINNED_MARK_WIDTH } from './pinnedMarks';

type OwnProps = { count: number; index: number };

/** Shows a bar for each pinned message. The current one is brighter. */
const PinnedMessageNavigation = ({ count, index }: OwnProps) => {
  if (count === 1) return <div className="pinned-message-border single" />;

  // Up to four bars fit into the visible 36px. Five make a track of 5 * 7.5 + 4 * 2 = 45.5px,
  // which trackOffset shifts upwards; that is also where the fading starts.
  const { bars, markHeight, trackHeight, markOffset, trackOffset } = getPinnedMarks(count, index);
  const clipPathId = `clipPath${count}`;
  const clipPath = bars
    .map((y) => `<rect x="0" y="${y}" width="${PINNED_MARK_WIDTH}" height="${markHeight}" rx="1" ry="1" />`)
    .join('');

  return (
    <div className={joinClassNames('pinned-message-border', count > 4 && 'fading')}>
      <svg height="0" width="0" aria-hidden>
        <defs dangerouslySetInnerHTML={{ __html: `<clipPath id="${clipPathId}">${clipPath}</clipPath>` }} />
      </svg>
      <div
        className="pinned-message-border-track"
        style={`clip-path: url("#${clipPathId}"); height: ${trackHeight}px; transform: translateY(-${trackOffset}px)`}
      >
        <div
          className="pinned-message-border-mark"
          style={`height: ${markHeight}px; transform: translateY(${markOffset}px)`}
        />
      </div>
    </div>
  );
};

export default memo(PinnedMessageNavigation);
