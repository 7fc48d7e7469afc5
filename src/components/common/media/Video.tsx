/*
 * Takes a message's video from its preview through loading to muted playback. One visibility flag
 * lets useMediaTransfer load the file, and a second one, which also needs the first, creates the
 * player and lets it play. The player reports back when it's ready, which ends the loading state
 * and hides the preview. A click goes to a running upload or download first, then to loading, the
 * spoiler and the onClick of the parent. The time events of the player feed the countdown in the
 * corner.
 */
import { getMediaFromMemory } from '../../../app/media';
import Vexel, {
  memo,
  type ObserveFn,
  useBooleanState,
  useIntersectionFlag,
  useLayoutFlags,
  useMediaHashUrl,
  useOpenClassNames,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getMessageMediaHash } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import Icon from '../../ui/Icon';
import OptimizedVideo from '../../ui/OptimizedVideo';
import RevealTransition from '../../ui/transitions/RevealTransition';
import { calculateVideoDimensions } from '../helpers/mediaSizes';
import { describeVideo } from './describeVideo';
import MediaBox, { getWidthStyle, type MediaProps } from './MediaBox';
import { MIN_MEDIA_HEIGHT } from './mediaBoxSize';
import { useMediaTransfer } from './useMediaTransfer';
import { useVideoSupportCheck } from './useVideoSupportCheck';

type OwnProps = MediaProps & {
  observeIntersectionForPlaying?: ObserveFn;
  canAutoPlay?: boolean;
};

type MediaEvent = Event & { readonly currentTarget: HTMLVideoElement };

/** The video of a message or of its link preview. While it's visible, it plays without sound. */
const Video = ({
  id,
  message,
  observeIntersectionForLoading,
  observeIntersectionForPlaying,
  noAvatars,
  canAutoLoad,
  canAutoPlay = false,
  uploadProgress,
  isDownloading,
  forcedWidth,
  dimensions,
  place,
  asForwarded,
  isProtected,
  onClick,
  onCancelUpload,
}: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const videoRef = usePersistentRef<HTMLVideoElement>();
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();

  // The message must have a video of its own or one in its link preview, otherwise this throws.
  // Its own video wins if both exist.
  const video = message.content.video ?? message.content.webPage!.video!;
  const { isGif } = video;
  // This is calculated for album items too, but their given dimensions replace it in the MediaBox.
  const size = calculateVideoDimensions(video, {
    fromOwnMessage: message.isOutgoing,
    asForwarded,
    isWebPageMedia: Boolean(message.content.webPage?.video),
    noAvatars,
    isMobile,
  });

  // Album items never count as narrow. For others, a low video or a forced width leaves room
  // around the picture, which the blurred background class is for.
  const isNarrow = !dimensions && (size.height < MIN_MEDIA_HEIGHT || Boolean(forcedWidth));

  const isNear = useIntersectionFlag(ref, observeIntersectionForLoading);
  const isInSight = useIntersectionFlag(ref, observeIntersectionForPlaying) && isNear;
  // A video that the user only scrolls past gets no player, since creating one takes too much work.
  const wasSeenRef = usePersistentRef(isNear);
  // The ref only changes from false to true, so the player stays when the user scrolls away, and
  // just pauses. It's set during rendering because the lines below need the new value in this same
  // render.
  if (isInSight) wasSeenRef.current = true;

  const [isPlayerReady, markPlayerReady] = useBooleanState();
  // The state keeps the answer of the first render. A file that arrives later doesn't change it,
  // so such a video still waits for its player.
  const [wasInMemory] = useState(isInMemory(getMessageMediaHash(message, 'inline')));
  // For isReady, undefined and false differ: undefined falls back to whether there is a URL, while
  // false keeps the loading state although the file has arrived. So a video in sight shows its
  // spinner until the player can show something.
  const transfer = useMediaTransfer({
    message,
    blobUrl: video.blobUrl,
    canAutoLoad,
    isIntersecting: isNear,
    uploadProgress,
    isDownloading,
    onCancelUpload,
    // Without a player, only the file has to be loaded.
    isReady: wasSeenRef.current ? isPlayerReady || wasInMemory || Boolean(video.blobUrl) : undefined,
  });
  const { mediaUrl, isUploading, isTransferring, isLoadAllowed, transferProgress } = transfer;

  const previewHash = getMessageMediaHash(message, 'preview');
  const [wasPreviewInMemory] = useState(isInMemory(previewHash));
  const previewUrl = useMediaHashUrl(previewHash, !isNear);
  const previewClassNames = useOpenClassNames(previewUrl && !isPlayerReady);

  // Only the first values count here. A video with a spoiler starts paused even if autoplay is on,
  // and the click that uncovers it also starts it.
  const [isPlayAllowed, setIsPlayAllowed] = useState(canAutoPlay && !video.isSpoiler);
  const [isCovered, , uncover] = useBooleanState(video.isSpoiler);
  const isPlayerWanted = Boolean(mediaUrl) && wasSeenRef.current;
  const isUnsupported = useVideoSupportCheck(videoRef, true, !isPlayerWanted);

  const { timeLeft, followTime } = useTimeLeft(video.duration);

  // The order matters: cancelling an upload or a download to the disk uses up the click, so
  // nothing opens by accident. With a URL, the first click on a covered video uncovers it, and the
  // next one calls onClick. Without a URL, a click pauses or continues loading.
  const handleClick = useStableCallback(() => {
    if (transfer.interrupt()) return;
    if (mediaUrl) {
      setIsPlayAllowed(true);
      if (isCovered) uncover();
      else onClick?.(message.id);
    } else {
      transfer.toggleLoading();
    }
  });
  // A video that is loaded, playing and uncovered has nothing left to do on a click unless the
  // parent gave an onClick, so it gets no handler.
  const leadsSomewhere = isTransferring || !mediaUrl || !isPlayAllowed || isCovered || Boolean(onClick);
  const isSpinnerShown = isTransferring && !isUnsupported;
  // The progress of a download is also shown for unsupported videos, since users save them for other programs.
  const isProgressShown = isSpinnerShown || isDownloading;

  return (
    <MediaBox
      ref={ref}
      id={id}
      className="Video dark"
      label={describeVideo(translate, video)}
      message={message}
      size={dimensions ?? size}
      isAlbumItem={Boolean(dimensions)}
      isNarrow={isNarrow}
      forcedWidth={forcedWidth}
      place={place}
      noThumb={wasPreviewInMemory}
      isProtected={isProtected}
      isCovered={isCovered}
      transfer={transfer}
      isTransferHidden={isUnsupported}
      onClick={leadsSomewhere ? handleClick : undefined}
    >
      {isPlayerWanted && (
        <OptimizedVideo
          ref={videoRef}
          src={mediaUrl}
          className={joinClassNames('full-media', isNarrow && 'with-blurred-bg')}
          style={getWidthStyle(forcedWidth)}
          canPlay={isPlayAllowed && isInSight && !isUnsupported}
          muted
          loop
          playsInline
          disablePictureInPicture
          draggable={!isProtected}
          onReady={markPlayerReady}
          onTimeUpdate={followTime}
        />
      )}
      {previewUrl && (
        <img
          src={previewUrl}
          className={joinClassNames('thumbnail', isNarrow && 'with-blurred-bg', previewClassNames)}
          style={getWidthStyle(forcedWidth)}
          alt=""
          draggable={!isProtected}
        />
      )}
      <RevealTransition
        className="play-icon"
        isOpen={(isLoadAllowed || Boolean(mediaUrl)) && !isPlayAllowed && !isSpinnerShown}
      >
        <Icon name="large-play" />
      </RevealTransition>
      {isProgressShown ? (
        <span className="message-transfer-progress">
          {isUploading || isDownloading ? `${Math.round(transferProgress * 100)}%` : '...'}
        </span>
      ) : (
        <span className="message-media-duration">
          {isGif ? 'GIF' : formatMediaDuration(timeLeft)}
          {isUnsupported && <Icon name="message-failed" className="playback-failed" />}
        </span>
      )}
    </MediaBox>
  );
};

/**
 * A missing hash counts as not in memory.
 */
function isInMemory(mediaHash?: string) {
  return Boolean(mediaHash && getMediaFromMemory(mediaHash));
}

/** Returns the remaining time in whole seconds, so that the component only renders once per second. */
function useTimeLeft(recordedDuration = 0) {
  const [timeLeft, setTimeLeft] = useState(recordedDuration);

  const followTime = useStableCallback(({ currentTarget: { duration, currentTime } }: MediaEvent) => {
    // During the first second, the full duration is shown.
    const played = Math.max(0, currentTime - 1);
    // The duration of the element is NaN before its metadata has loaded and can be infinite for a
    // stream, so the recorded one takes its place.
    const whole = Number.isFinite(duration) ? duration : recordedDuration;
    // With 8 seconds, a current time of 0.9 gives 8, and 2.5 gives floor(8 - 1.5) = 6. At the end,
    // 1 is shown instead of 0, because of the second that was held back at the start.
    setTimeLeft(Math.max(0, Math.floor(whole - played)));
  });

  return { timeLeft, followTime };
}

export default memo(Video);
