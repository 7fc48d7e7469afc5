/*
 * Draws the row of progress bars and tells the parent when the time of a photo is over. Each bar
 * gets its state from its place relative to the current story. Only the active one has an
 * animation, which one effect creates paused and the next one plays or pauses.
 */
import Vexel, { memo, useDeferredEffect, usePersistentRef, useStableCallback } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './StoryProgress.scss';

type OwnProps = {
  storyIds: readonly number[];
  storyId: number;
  /** The duration of a video in seconds. */
  duration?: number;
  isRunning: boolean;
  onPhotoEnd: () => void;
};

const PHOTO_S = 6;

/** A line for each story of the author. The line of the current story fills while it plays. */
const StoryProgress = ({ storyIds, storyId, duration, isRunning, onPhotoEnd }: OwnProps) => {
  // With the ids 5, 8, 9 and the current story 8, the index is 1: 5 is viewed, 8 active and 9
  // still empty. An id outside the list gives -1, and no bar is viewed or active.
  const currentIndex = storyIds.indexOf(storyId);
  return (
    <div className="StoryProgress" dir="ltr">
      {storyIds.map((id, index) => (
        <StoryProgressBar
          key={id}
          isActive={index === currentIndex}
          isViewed={index < currentIndex}
          isVideo={duration !== undefined}
          duration={duration || PHOTO_S}
          isPaused={!isRunning}
          onImageComplete={onPhotoEnd}
        />
      ))}
    </div>
  );
};

type BarProps = {
  isActive: boolean;
  isViewed: boolean;
  isVideo: boolean;
  duration: number;
  isPaused: boolean;
  onImageComplete: () => void;
};

const StoryProgressBar = ({ isActive, isViewed, isVideo, duration, isPaused, onImageComplete }: BarProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const animationRef = usePersistentRef<Animation>();
  const handleFinish = useStableCallback(() => {
    // The end of a video's bar is not reported.
    if (!isVideo) onImageComplete();
  });

  // The animation also measures the time of a photo, so it runs even if animations are turned off.
  useDeferredEffect(() => {
    if (!isActive) return undefined;
    const frames = { transform: ['translateX(-100%)', 'translateX(0)'] };
    // The API expects milliseconds, so a photo's 6 seconds become 6000. The fill mode keeps the
    // bar full after the end.
    const animation = ref.current!.animate(frames, { duration: duration * 1000, fill: 'both' });
    animation.pause();
    animation.onfinish = handleFinish;
    animationRef.current = animation;
    return () => {
      // Cancelling does not fire onfinish, so leaving a photo early does not count as its end.
      animation.cancel();
      animationRef.current = undefined;
    };
  }, [isActive, duration]);

  // Has to follow the effect above and share its dependencies, because each new animation starts
  // paused and waits here to be played.
  useDeferredEffect(() => {
    const animation = animationRef.current;
    if (isPaused) animation?.pause();
    else if (animation?.playState === 'paused') animation.play();
  }, [isActive, duration, isPaused]);

  return (
    <div className={joinClassNames('story-progress-bar', isViewed && 'viewed', isActive && 'active')}>
      {isActive && <div ref={ref} className="fill" />}
    </div>
  );
};

export default memo(StoryProgress);
