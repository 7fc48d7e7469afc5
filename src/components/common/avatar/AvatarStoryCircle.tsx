/*
 * Shows the ring of stories around an avatar as a canvas. The wrapper selects the stories, the
 * close friend flag and the theme from the global state. The component reduces the story ids to
 * two counts, and an effect hands these to `drawStoryCircle`. As the effect depends on the counts
 * and not on the array, a new array with equal counts doesn't cause a new drawing.
 */
import Vexel, { memo, REM, useMutatePhaseEffect, usePersistentRef, usePixelRatio } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectPeerStories, selectTheme, selectUser } from '../../../global/selectors';
import type { ThemeKey } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import type { AvatarSize } from './Avatar';
import { drawStoryCircle } from './drawStoryCircle';

type OwnProps = {
  peerId: string;
  size?: AvatarSize;
  className?: string;
  withExtraGap?: boolean;
};

type StateProps = {
  isCloseFriend?: boolean;
  storyIds?: number[];
  lastReadId?: number;
  appTheme: ThemeKey;
};

/** The size of the ring for each size of the avatar. */
const SIZES_REM: Record<AvatarSize, number> = {
  micro: 1.125,
  tiny: 2.125,
  mini: 1.625,
  small: 2.25,
  'small-mobile': 2.625,
  medium: 2.875,
  large: 3.5,
  giant: 5.125,
  jumbo: 7.625,
};
const READ_COLORS: Record<ThemeKey, string> = { light: '#C4C9CC', dark: '#737373' };

const AvatarStoryCircle = ({
  size = 'large',
  className,
  withExtraGap,
  isCloseFriend,
  storyIds,
  lastReadId = 0,
  appTheme,
}: OwnProps & StateProps) => {
  const ref = usePersistentRef<HTMLCanvasElement>();
  const dpr = usePixelRatio();

  // This is in CSS pixels, while the drawing needs device pixels. With a `REM` of 16, `large`
  // gives 56 px, which is drawn at 112 if `dpr` is 2.
  const cssSize = SIZES_REM[size] * REM;
  const segmentsCount = storyIds?.length ?? 0;
  // Ids up to and including `lastReadId` count as read. With the ids 3, 5 and 8 and a `lastReadId`
  // of 5, two of three segments are read.
  const readSegmentsCount = storyIds?.filter((id) => id <= lastReadId).length ?? 0;

  useMutatePhaseEffect(() => {
    // Without stories there is no canvas. `segmentsCount` is a dependency, so the effect runs
    // again when the first story arrives.
    if (!ref.current) return;

    drawStoryCircle({
      canvas: ref.current,
      size: cssSize * dpr,
      color: isCloseFriend ? 'green' : 'blue',
      segmentsCount,
      readSegmentsCount,
      withExtraGap,
      readSegmentColor: READ_COLORS[appTheme],
      dpr,
    });
  }, [appTheme, isCloseFriend, cssSize, segmentsCount, readSegmentsCount, withExtraGap, dpr]);

  // This must stay below the hooks, which have to run in the same order in every render.
  if (!segmentsCount) return undefined;

  return (
    <canvas
      ref={ref}
      className={joinClassNames('story-circle', size, className)}
      style={`max-width: ${cssSize}px; max-height: ${cssSize}px`}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global, { peerId }): StateProps => {
    const stories = selectPeerStories(global, peerId);
    return {
      isCloseFriend: selectUser(global, peerId)?.isCloseFriend,
      storyIds: stories?.orderedIds,
      lastReadId: stories?.lastReadId,
      appTheme: selectTheme(global),
    };
  })(AvatarStoryCircle),
);
