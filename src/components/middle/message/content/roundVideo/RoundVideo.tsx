/*
 * Renders a video that loops without sound while it is in sight, and drives it with two flags.
 * `isActivated` decides about sound, looping, the ring and the running time, while `isPaused`
 * holds playback back. The first press rewinds and activates, and later presses switch between
 * pausing and playing. The end of the video, or a call of `stop` by the holder of the claim on
 * sound, leads back to the silent loop. As long as there is no media URL, a press goes to the
 * transfer instead.
 */
import { claimSound } from '../../../../../app/audio';
import Vexel, {
  type ElementEvent,
  playMediaSafely,
  useBooleanState,
  useIntersectionFlag,
  useMountEffect,
  useOpenClassNames,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import { joinClassNames } from '../../../../../shared/classNames';
import { formatMediaDuration } from '../../../../../shared/formats/durationFormats';
import { useMarkHeard } from '../../../../common/audio/useMarkHeard';
import { makePressable } from '../../../../common/helpers/makePressable';
import { ROUND_VIDEO_SIZE_PX } from '../../../../common/helpers/mediaSizes';
import { describeVideo } from '../../../../common/media/describeVideo';
import { useBlurredThumb } from '../../../../common/media/useBlurredThumb';
import { useMediaTransfer } from '../../../../common/media/useMediaTransfer';
import Icon from '../../../../ui/Icon';
import OptimizedVideo from '../../../../ui/OptimizedVideo';
import ProgressSpinner from '../../../../ui/placeholders/ProgressSpinner';
import RevealTransition from '../../../../ui/transitions/RevealTransition';
import type { ContentProps } from '../contentKind';
import { cancelUpload, selectTransferState, type TransferState } from '../transferState';
import './RoundVideo.scss';

const RING_RADIUS = ROUND_VIDEO_SIZE_PX / 2 - 6;
/**
 * The dash of the ring is as long as the whole ring, and its offset hides the part that hasn't
 * been played. After 5 of 20 seconds the offset is three quarters of this length, so one quarter
 * is drawn. A duration of 0 is replaced by 1 to avoid a division by zero, and the share is capped
 * at 1 if the time runs past the duration.
 */
const RING_LENGTH = 2 * RING_RADIUS * Math.PI;

/** A round video message. It repeats without sound. A press plays it with sound from the beginning. */
const RoundVideo = ({
  message,
  list,
  isProtected,
  canAutoLoad,
  uploadProgress,
  isDownloading,
}: ContentProps & TransferState) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const videoRef = usePersistentRef<HTMLVideoElement>();
  const translate = useTranslateFunction();
  const { blobUrl, duration } = message.content.video!;

  const isNear = useIntersectionFlag(ref, list.observeIntersectionForLoading);
  const isInSight = useIntersectionFlag(ref, list.observeIntersectionForPlaying);
  const thumbRef = useBlurredThumb(message);
  // Set by the player once it is ready. Until then the blurred thumbnail stays open above the
  // video.
  const [isReady, markReady] = useBooleanState();
  const thumbClassNames = useOpenClassNames(!isReady);
  // A message with a `blobUrl` counts as ready from the first render, without waiting for the
  // player to report.
  const transfer = useMediaTransfer({
    message,
    blobUrl,
    canAutoLoad,
    isIntersecting: isNear,
    uploadProgress,
    isDownloading,
    isReady: isReady || Boolean(blobUrl),
    onCancelUpload: cancelUpload,
  });
  const { mediaUrl, isTransferring, isLoadAllowed } = transfer;

  const [isActivated, activate, deactivate] = useBooleanState();
  const [isPaused, pause, resume] = useBooleanState();
  const [time, setTime] = useState(0);
  useMarkHeard(message, isActivated);

  // Returns to the silent loop from playing as well as from a pause. Without `resume`, a video
  // that is stopped during a pause would keep `canPlay` false, and the loop would stand still.
  const stop = useStableCallback(() => {
    deactivate();
    resume();
    setTime(0);
  });
  const handleEnd = useStableCallback(() => {
    const video = videoRef.current!;
    // The video doesn't restart by itself after its end. It's muted here, since the next render would do so too late.
    video.muted = true;
    // The end is reached only with `loop` off, so the video has to be started again here. The
    // render after `stop` sets `loop` once more.
    playMediaSafely(video);
    stop();
  });
  const releaseSoundRef = usePersistentRef<() => void>();
  // The ref is read at unmount and not at mount, so it is the latest claim that gets released. A
  // video that has never sounded has nothing to release.
  useMountEffect(() => () => releaseSoundRef.current?.());

  // Serves both the first press and the return from a pause, so sound is claimed anew each time.
  const play = useStableCallback(() => {
    releaseSoundRef.current = claimSound(stop);
    resume();
  });

  const handlePress = useStableCallback(() => {
    // A truthy result means that the press has been used up by the transfer, so it must not start
    // or pause the video too.
    if (transfer.interrupt()) return;
    if (!mediaUrl) {
      transfer.toggleLoading();
    } else if (!isActivated) {
      // If `loop` were still set during the jump to the beginning, WebKit would never report the end.
      Object.assign(videoRef.current!, { loop: false, currentTime: 0 });
      play();
      activate();
    } else if (isPaused) {
      play();
    } else {
      pause();
    }
  });

  const followTime = useStableCallback(({ currentTarget }: ElementEvent<HTMLVideoElement>) => {
    // The silent loop reports its time as well. Ignoring that keeps `time` at 0 and spares a
    // render for each report.
    if (isActivated) setTime(currentTarget.currentTime);
  });

  // A paused video isn't sounding: it shows the muted icon again, yet keeps its ring and its
  // current time, which depend on `isActivated` alone.
  const isSounding = isActivated && !isPaused;
  const accessibility = {
    'aria-label': describeVideo(translate, message.content.video!),
    'aria-pressed': isSounding,
    ...makePressable(handlePress),
  };
  return (
    <div ref={ref} className="RoundVideo media-inner" {...accessibility}>
      {mediaUrl && (
        <div className="video-wrapper">
          <OptimizedVideo
            ref={videoRef}
            className="full-media"
            src={mediaUrl}
            width={ROUND_VIDEO_SIZE_PX}
            height={ROUND_VIDEO_SIZE_PX}
            canPlay={isInSight && !isPaused}
            isHeard={isActivated}
            muted={!isActivated}
            loop={!isActivated}
            playsInline
            disablePictureInPicture
            draggable={!isProtected}
            onReady={markReady}
            onTimeUpdate={followTime}
            onEnded={handleEnd}
          />
        </div>
      )}
      <canvas ref={thumbRef} className={joinClassNames('thumbnail', thumbClassNames)} />
      {isActivated && (
        <svg className="progress" viewBox={`0 0 ${ROUND_VIDEO_SIZE_PX} ${ROUND_VIDEO_SIZE_PX}`} aria-hidden="true">
          <circle
            className="progress-circle"
            cx={ROUND_VIDEO_SIZE_PX / 2}
            cy={ROUND_VIDEO_SIZE_PX / 2}
            r={RING_RADIUS}
            stroke-dasharray={RING_LENGTH}
            stroke-dashoffset={RING_LENGTH * (1 - Math.min(time / (duration || 1), 1))}
          />
        </svg>
      )}
      <RevealTransition className="media-loading" isOpen={isTransferring}>
        <ProgressSpinner progress={transfer.transferProgress} />
      </RevealTransition>
      {!mediaUrl && !isLoadAllowed && !isTransferring && <Icon name="download" />}
      <span className="message-media-duration">
        {formatMediaDuration(isActivated ? time : duration)}
        {!isSounding && <Icon name="muted" />}
      </span>
    </div>
  );
};

export default withGlobal<ContentProps>(selectTransferState)(RoundVideo);
