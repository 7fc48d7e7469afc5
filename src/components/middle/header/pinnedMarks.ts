export const PINNED_MARK_WIDTH = 2;

const VIEW_HEIGHT = 36;
const GAP = 2;
/** The tops of three bars, whose heights in whole pixels can't be equal. */
const THREE_BARS = [0, 12, 25];

/**
 * Returns the positions and heights of the bars for the pinned messages, in px. The newest message has the lowest bar.
 */
export function getPinnedMarks(count: number, index: number) {
  const markIndex = count - index - 1;
  const markHeight = getMarkHeight(count, markIndex);
  const step = markHeight + GAP;
  const trackHeight = count <= 3 ? VIEW_HEIGHT : count * markHeight + GAP * (count - 1);

  return {
    bars: count === 3 ? THREE_BARS : Array.from({ length: count }, (_, i) => i * step),
    markHeight,
    trackHeight,
    markOffset: count === 3 ? THREE_BARS[markIndex] : step * markIndex,
    trackOffset: getTrackOffset(),
  };

  function getTrackOffset() {
    if (count <= 4 || markIndex <= 1) return 0;
    if (markIndex >= count - 2) return trackHeight - VIEW_HEIGHT;
    return (markHeight + 2 * GAP) / 2 + (markIndex - 2) * step;
  }
}

function getMarkHeight(count: number, markIndex: number) {
  if (count === 1) return VIEW_HEIGHT;
  if (count === 2) return 17;
  if (count === 3) return markIndex === 1 ? 12 : 11;
  return 7.5;
}
