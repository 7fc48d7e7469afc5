/*
 * Plays the video or GIF of a slide and ties the video element to the shared signals, the viewer's
 * sound settings and the controls. Media events flow in: time updates, waiting and the end go to
 * the signals of videoControls, while duration, play and pause become local state. Commands flow
 * back through stable callbacks, which the control bar, the keys and clicks share. Playback also
 * depends on the surroundings: it stops when the slide moves or the viewer closes, except in
 * picture-in-picture. On unmount the signals are reset for the next video.
 */
import Vexel, {
  cancelEvent,
  HAS_COARSE_POINTER,
  memo,
  PLATFORM_IS_IOS,
  playMediaSafely,
  type Ref,
  useDeferredEffect,
  useFullscreen,
  useLayoutFlags,
  useMediaBuffering,
  useMediaReleaseOnUnmount,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import { clampValue } from '../../../shared/numbers';
import type { AppDimensions } from '../../../shared/types';
import { useVideoSupportCheck } from '../../common/media/useVideoSupportCheck';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import ProgressSpinner from '../../ui/placeholders/ProgressSpinner';
import RevealTransition from '../../ui/transitions/RevealTransition';
import { usePictureInPicture } from './usePictureInPicture';
import { usePlayerKeys } from './usePlayerKeys';
import VideoPlayerControls from './VideoPlayerControls';
import {
  getIsPictureInPicture,
  setAreControlsShown,
  setCurrentTime,
  setIsWaiting,
  showControls,
} from './videoControls';
import './VideoPlayer.scss';

type OwnProps = {
  url?: string;
  isGif?: boolean;
  posterUrl?: string;
  posterSize: AppDimensions;
  /** The progress from 0 to 1. */
  loadProgress: number;
  /** The size in bytes. */
  fileSize: number;
  isMediaViewerOpen: boolean;
  /** The slide is moving, so the video pauses. */
  noPlay?: boolean;
  volume: number;
  isMuted: boolean;
  playbackRate: number;
  isProtected?: boolean;
  isForceMobileVersion?: boolean;
  /** For animated profile photos, which close when they are clicked, like other photos. */
  shouldCloseOnClick?: boolean;
  /** The click ends a drag, so it must not start or pause the video. */
  isClickDisabled?: boolean;
  isPreviewDisabled?: boolean;
  onClose: () => void;
};

const MAX_LOOPED_S = 30;
/** On iOS, videos don't start by themselves. */
const STARTS_BY_ITSELF = !(PLATFORM_IS_IOS && HAS_COARSE_POINTER);

const VideoPlayer = ({
  url,
  isGif = false,
  posterUrl,
  posterSize,
  loadProgress,
  fileSize,
  isMediaViewerOpen,
  noPlay = false,
  volume,
  isMuted,
  playbackRate,
  isProtected,
  isForceMobileVersion,
  shouldCloseOnClick,
  isClickDisabled,
  isPreviewDisabled,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const videoRef = usePersistentRef<HTMLVideoElement>();
  const { isMobile } = useLayoutFlags();
  // This is only the expected state until the first play or pause event. Where videos don't start
  // by themselves it is false from the beginning, so the play button shows at once.
  const [isPlaying, setIsPlaying] = useState(STARTS_BY_ITSELF);
  const [duration, setDuration] = useState(0);
  // Whole seconds are compared: 30.9 s counts as 30 and loops, 31 s doesn't. Until the duration is
  // known it is 0, so the video counts as looped at first.
  const isLooped = isGif || Math.floor(duration) <= MAX_LOOPED_S;

  const isUnsupported = useVideoSupportCheck(videoRef, false, !url);
  const [isFullscreen, enterFullscreen, exitFullscreen] = useFullscreen(videoRef, setIsPlaying);
  const pictureInPicture = usePictureInPicture(videoRef);
  const { isReady, isBuffered, bufferedRanges, bufferedProgress, bufferingHandlers } = useMediaBuffering(
    true,
    handleTimeUpdate,
  );

  useMediaReleaseOnUnmount(videoRef, []);
  // The signals belong to their module and outlive this component. Without the reset, the next
  // video would begin with this one's time, waiting state and visible controls.
  useMountEffect(() => () => {
    setAreControlsShown(false);
    setCurrentTime(0);
    setIsWaiting(false);
  });
  // In full screen, the browser's own controls would offer to save the video.
  useDeferredEffect(() => {
    if (isProtected) videoRef.current!.setAttribute('controlslist', 'nodownload');
  }, [isProtected]);
  // Loading another source sets the element's playback rate back to its default, so the settings
  // are applied again when the url changes.
  useDeferredEffect(() => {
    Object.assign(videoRef.current!, { volume, muted: isGif || isMuted, playbackRate });
  }, [volume, isGif, isMuted, playbackRate, url]);
  usePlaybackWhile(videoRef, Boolean(url) && !noPlay && isMediaViewerOpen && !isUnsupported);

  function handleTimeUpdate({ target }: Event) {
    const video = target as HTMLVideoElement;
    // Without data beyond the current frame the video is still stalled, so the waiting state must
    // stay.
    if (video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA) return;
    setIsWaiting(false);
    setCurrentTime(!isLooped && video.ended ? 0 : video.currentTime);
  }

  // A looping video fires no ended event, so this runs for longer ones only. The element is paused
  // at its end, so after the jump it rests at the start.
  function handleEnd() {
    seek(0);
    setAreControlsShown(true);
  }

  // The signal is set here too, because handleTimeUpdate skips updates while data for the new
  // position is missing, and the shown time would lag behind.
  const seek = useStableCallback((seconds: number) => {
    videoRef.current!.currentTime = seconds;
    setCurrentTime(seconds);
  });

  const togglePlay = useStableCallback(() => {
    const video = videoRef.current!;
    // After a network error, the video is loaded again and continues at the same position.
    if (video.error) {
      // Loading resets the position to 0, so it must be read before.
      const { currentTime } = video;
      video.load();
      video.currentTime = currentTime;
    }
    if (video.paused) playMediaSafely(video);
    else video.pause();
  });

  const toggleSound = useStableCallback(() => {
    // If the volume is 0, unmuting alone would have no effect.
    if (volume) getActions().setMediaViewerMuted({ isMuted: !isMuted });
    else changeVolume(1);
  });

  const toggleFullscreen = useStableCallback(() => (isFullscreen ? exitFullscreen : enterFullscreen)?.());

  const handleClick = useStableCallback(() => {
    // On touch screens, a tap shows the controls.
    if (HAS_COARSE_POINTER || isMobile || isFullscreen || isClickDisabled) return;
    if (shouldCloseOnClick) onClose();
    else togglePlay();
  });

  // The keys are left alone in picture-in-picture, because the user may be typing in a chat then.
  // Seeking stays within the video: at 3 s, a step of -5 leads to 0, not to -2.
  usePlayerKeys(isMediaViewerOpen && !noPlay && !pictureInPicture.isActive && !shouldCloseOnClick, {
    onPlayPause: togglePlay,
    onSeekBy: isFullscreen
      ? (seconds) => seek(clampValue(videoRef.current!.currentTime + seconds, 0, duration))
      : undefined,
  });

  const canHover = !HAS_COARSE_POINTER && !isForceMobileVersion;
  // A double click also fires two clicks. Outside full screen they toggle playback twice, so it is
  // as before when full screen opens, unless a click closes the viewer.
  const pressProps = { onClick: handleClick, onDoubleClick: HAS_COARSE_POINTER ? undefined : toggleFullscreen };
  const isBuffering = !isBuffered && !isUnsupported;

  return (
    <div
      className={joinClassNames('VideoPlayer', isGif && 'is-gif')}
      style={`width: ${posterSize.width}px; height: ${posterSize.height}px`}
      onMouseMove={canHover ? showControls : undefined}
      onMouseLeave={canHover ? hideControls : undefined}
    >
      <video
        ref={videoRef}
        src={url}
        poster={posterUrl}
        loop={isLooped}
        playsInline
        draggable={false}
        {...pressProps}
        {...bufferingHandlers}
        onContextMenu={isProtected ? cancelEvent : undefined}
        onDurationChange={({ target }: Event) => setDuration(readDuration(target as HTMLVideoElement))}
        onWaiting={() => setIsWaiting(true)}
        onPlay={() => setIsPlaying(true)}
        onPause={(event: Event) => {
          // This handler replaces the onPause spread from bufferingHandlers above, so it has to
          // pass the event on, or useMediaBuffering would miss the pause.
          setIsPlaying(false);
          bufferingHandlers.onPause(event);
        }}
        onEnded={handleEnd}
      />
      {isProtected && <div className="protector" onContextMenu={cancelEvent} {...pressProps} />}
      {PLATFORM_IS_IOS && !isPlaying && !isGif && (
        <Button round className="play-button" ariaLabel={translate('AccActionPlay')} onClick={togglePlay}>
          <Icon name="play" />
        </Button>
      )}
      {!PLATFORM_IS_IOS && (
        <RevealTransition className="buffering" isOpen={isBuffering}>
          <span>{translate('Buffering...')}</span>
          <ProgressSpinner size="xl" square progress={isBuffered ? 1 : loadProgress} onClick={onClose} />
        </RevealTransition>
      )}
      {!isGif && !isUnsupported && (
        <VideoPlayerControls
          url={url}
          duration={duration}
          fileSize={fileSize}
          posterSize={posterSize}
          bufferedRanges={bufferedRanges}
          bufferedProgress={bufferedProgress}
          isBuffered={isBuffered}
          isReady={isReady}
          isPlaying={isPlaying}
          volume={volume}
          isMuted={isMuted}
          playbackRate={playbackRate}
          isFullscreen={isFullscreen}
          isFullscreenSupported={Boolean(enterFullscreen)}
          isPictureInPictureSupported={pictureInPicture.isSupported}
          isForceMobileVersion={isForceMobileVersion}
          isPreviewDisabled={isPreviewDisabled}
          onPlayPause={togglePlay}
          onSeek={seek}
          onVolumeClick={toggleSound}
          onVolumeChange={changeVolume}
          onPlaybackRateChange={changePlaybackRate}
          onPictureInPictureChange={pictureInPicture.enter}
          onChangeFullscreen={toggleFullscreen}
        />
      )}
    </div>
  );
};

/** Pauses the video while it can't play, and resumes it afterwards, unless the user has paused it. */
function usePlaybackWhile(videoRef: Ref<HTMLVideoElement | undefined>, canPlay: boolean) {
  // Tells whether to play at the next chance. While the url is missing, the video is paused anyway
  // and the value stays as it is, so playback can start once the url arrives.
  const shouldPlayRef = usePersistentRef(STARTS_BY_ITSELF);

  useDeferredEffect(() => {
    const video = videoRef.current!;
    if (canPlay) {
      if (shouldPlayRef.current) playMediaSafely(video);
      // The wish is used up here. If the user then pauses and the slide moves, the video is
      // already paused, the value stays false, and nothing resumes.
      shouldPlayRef.current = false;
    } else if (!video.paused && !getIsPictureInPicture()) {
      shouldPlayRef.current = true;
      video.pause();
    }
  }, [canPlay]);
}

/**
 * The duration is NaN before the metadata is loaded and Infinity for a stream without an end. Both
 * become 0, which stands for unknown here.
 */
function readDuration({ duration }: HTMLVideoElement) {
  return Number.isFinite(duration) ? duration : 0;
}

/** The controls stay visible while the user drags along the seek line, even if the pointer leaves the video. */
function hideControls({ buttons }: MouseEvent) {
  if (!buttons) setAreControlsShown(false);
}

function changeVolume(volume: number) {
  getActions().setMediaViewerVolume({ volume });
}

function changePlaybackRate(playbackRate: number) {
  getActions().setMediaViewerPlaybackRate({ playbackRate });
}

export default memo(VideoPlayer);
