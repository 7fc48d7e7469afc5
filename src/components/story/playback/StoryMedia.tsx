/*
 * Shows the best picture available for a story, and plays its video once the media is ready. The
 * layers go from a blurred thumbnail over a preview to the full photo or the video. `StoryVideo`
 * either streams the file through `useMediaSourceStream` or renders `<source>` elements. It turns
 * the events of the player into reports on running, ending and failing, and passes `storyKey` with
 * the first and the last so that the parent can tell which story they belong to.
 */
import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import { STORY_VIDEO_AVC_TYPE, STORY_VIDEO_HEVC_TYPE } from '../../../app/media/storyVideo';
import Vexel, {
  BROWSER_IS_SAFARI,
  type ElementEvent,
  memo,
  useDeferredEffect,
  useOpenClassNames,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import { roundTo } from '../../../shared/numbers';
import { useVideoSupportCheck } from '../../common/media/useVideoSupportCheck';
import Icon from '../../ui/Icon';
import OptimizedVideo from '../../ui/OptimizedVideo';
import Skeleton from '../../ui/placeholders/Skeleton';
import type { StoryProps } from '../useStoryProps';
import { useMediaSourceStream } from './useMediaSourceStream';
import './StoryMedia.scss';

type OwnProps = {
  storyKey: string;
  media: StoryProps;
  canPlay: boolean;
  isMuted: boolean;
  /** Called when a video is moving, and when it stops to wait for data. */
  onVideoRunning: (storyKey: string, isRunning: boolean) => void;
  onVideoEnd: () => void;
  /** Called when the browser can't play the video. */
  onVideoFailure: (storyKey: string) => void;
};

/**
 * The least `readyState` at which a video counts as running. `HAVE_FUTURE_DATA` means that there
 * is data beyond the current position, `HAVE_ENOUGH_DATA` that playback is expected to reach the
 * end without a stop.
 */
const PLAYABLE_READY_STATE = BROWSER_IS_SAFARI ? HTMLMediaElement.HAVE_ENOUGH_DATA : HTMLMediaElement.HAVE_FUTURE_DATA;

/** The photo or video of a story. A thumbnail is shown until it is loaded. */
const StoryMedia = ({ storyKey, media, canPlay, isMuted, onVideoRunning, onVideoEnd, onVideoFailure }: OwnProps) => {
  const { video, thumbnail, previewUrl, fullUrl, isDeleted, isMediaReady, bestImageUrl } = media;
  const previewClassNames = useOpenClassNames(previewUrl);
  const photoClassNames = useOpenClassNames(fullUrl);
  const thumbRef = useBlurredCanvas(thumbnail, Boolean(bestImageUrl));

  if (isDeleted) {
    return (
      <div className="StoryMedia gone">
        <Icon name="story-expired" />
      </div>
    );
  }

  return (
    <div className="StoryMedia">
      {thumbnail && !bestImageUrl && <canvas ref={thumbRef} />}
      {previewUrl && <img src={previewUrl} className={previewClassNames} alt="" draggable={false} />}
      {!isMediaReady && <Skeleton />}
      {!video && fullUrl && <img src={fullUrl} className={photoClassNames} alt="" draggable={false} />}
      {video && isMediaReady && (
        <StoryVideo
          storyKey={storyKey}
          media={media}
          canPlay={canPlay}
          isMuted={isMuted}
          onVideoRunning={onVideoRunning}
          onVideoEnd={onVideoEnd}
          onVideoFailure={onVideoFailure}
        />
      )}
    </div>
  );
};

/**
 * Relies on the parent to mount it anew for another story, since `hasEndedRef` has no reset for a
 * new `storyKey`.
 */
const StoryVideo = ({ storyKey, media, canPlay, isMuted, onVideoRunning, onVideoEnd, onVideoFailure }: OwnProps) => {
  const { fullUrl, altUrl } = media;
  const ref = usePersistentRef<HTMLVideoElement>();
  const hasEndedRef = usePersistentRef(false);
  const isStreamed = useMediaSourceStream(ref, fullUrl, STORY_VIDEO_HEVC_TYPE);
  const isUnsupported = useVideoSupportCheck(ref, false, isStreamed);
  // The parent then drops the duration and treats the story like a photo, so it still moves on
  // although the player gets no `canPlay`.
  useDeferredEffect(() => {
    if (isUnsupported) onVideoFailure(storyKey);
  }, [isUnsupported]);

  const handleStop = useStableCallback(() => onVideoRunning(storyKey, false));
  const handleTimeUpdate = useStableCallback(({ currentTarget }: ElementEvent<HTMLVideoElement>) => {
    const { readyState, currentTime, duration } = currentTarget;
    // Time updates come while the position advances, so they also report a video that moves again
    // after waiting for data.
    onVideoRunning(storyKey, readyState >= PLAYABLE_READY_STATE);
    // Several `timeupdate` events may come this close to the end, but only the first one counts.
    const hadEnded = hasEndedRef.current;
    // Both times are rounded, because the last event may come a fraction before the duration. A
    // duration of `NaN` or 0 doesn't count as an end. If the video starts again, the earlier
    // position sets this back to false, and the next end is reported, too.
    hasEndedRef.current = Boolean(duration) && roundTo(currentTime, 2) >= roundTo(duration, 2);
    if (hasEndedRef.current && !hadEnded) onVideoEnd();
  });

  return (
    <OptimizedVideo
      ref={ref}
      canPlay={canPlay && !isUnsupported}
      isPriority
      muted={isMuted}
      playsInline
      disablePictureInPicture
      disableRemotePlayback
      draggable={false}
      onTimeUpdate={handleTimeUpdate}
      onPause={handleStop}
      onWaiting={handleStop}
    >
      {!isStreamed && (
        <>
          <source src={fullUrl} type={STORY_VIDEO_HEVC_TYPE} />
          {altUrl && <source src={altUrl} type={STORY_VIDEO_AVC_TYPE} />}
          {/* The file may have another format than the type of the first source says. */}
          <source src={fullUrl} />
        </>
      )}
    </OptimizedVideo>
  );
};

export default memo(StoryMedia);
