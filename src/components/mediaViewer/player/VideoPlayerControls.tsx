/*
 * Renders the control bar of a video, with the seek line, sound, played time and playback rates.
 * The player passes in the media state and receives the commands through callbacks, so nothing
 * here touches the video element. Visibility and the current time come from the shared signals of
 * videoControls instead, which gestures and the player change too. With a mouse, the player hides
 * the bar when the pointer leaves. On touch screens and in the mobile version a timer here does
 * it, which further use restarts.
 */
import Vexel, {
  type BufferedRange,
  HAS_COARSE_POINTER,
  memo,
  PLATFORM_IS_IOS,
  queueMutateTask,
  stopPropagation,
  useBooleanState,
  useDeferredEffect,
  useDelayedCall,
  usePersistentRef,
  useSignalEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { formatLocalizedFileSize } from '../../../shared/formats/numberFormats';
import type { AppDimensions, IconName } from '../../../shared/types';
import Button from '../../ui/Button';
import RangeSlider from '../../ui/choices/RangeSlider';
import IconButton from '../../ui/IconButton';
import Menu from '../../ui/menus/Menu';
import MenuItem from '../../ui/menus/MenuItem';
import { useBodyClass } from '../useBodyClass';
import SeekLine from './SeekLine';
import {
  getCurrentTime,
  setAreControlsShown,
  showControls,
  useAreControlsVisible,
  useControlsUsedAt,
} from './videoControls';
import './VideoPlayerControls.scss';

type OwnProps = {
  url?: string;
  /** The duration in seconds. */
  duration: number;
  /** The size in bytes. */
  fileSize: number;
  posterSize: AppDimensions;
  bufferedRanges: BufferedRange[];
  /** The loaded part, from 0 to 1. */
  bufferedProgress: number;
  /**
   * While this is false, the bar shows the loaded size beside the total: 8,000,000 bytes at a
   * progress of 0.25 give 2,000,000.
   */
  isBuffered: boolean;
  isReady: boolean;
  isPlaying: boolean;
  volume: number;
  isMuted: boolean;
  playbackRate: number;
  isFullscreen: boolean;
  isFullscreenSupported: boolean;
  isPictureInPictureSupported: boolean;
  isForceMobileVersion?: boolean;
  isPreviewDisabled?: boolean;
  onPlayPause: () => void;
  onSeek: (seconds: number) => void;
  onVolumeClick: () => void;
  onVolumeChange: (volume: number) => void;
  onPlaybackRateChange: (playbackRate: number) => void;
  onPictureInPictureChange: () => void;
  onChangeFullscreen: () => void;
};

const PLAYBACK_RATES = [0.5, 1, 1.5, 2];
const HIDE_AFTER_MS = 3000;

const VideoPlayerControls = ({
  url,
  duration,
  fileSize,
  posterSize,
  bufferedRanges,
  bufferedProgress,
  isBuffered,
  isReady,
  isPlaying,
  volume,
  isMuted,
  playbackRate,
  isFullscreen,
  isFullscreenSupported,
  isPictureInPictureSupported,
  isForceMobileVersion,
  isPreviewDisabled,
  onPlayPause,
  onSeek,
  onVolumeClick,
  onVolumeChange,
  onPlaybackRateChange,
  onPictureInPictureChange,
  onChangeFullscreen,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const isVisible = useAreControlsVisible();
  // Muting leaves the volume itself alone, so the slider, icon and label use this value: muted at
  // 0.8 they show 0, and after unmuting 0.8 again.
  const heardVolume = isMuted ? 0 : volume;
  const [isRateMenuOpen, openRateMenu, closeRateMenu] = useBooleanState();
  const [isSeeking, startSeeking, endSeeking] = useBooleanState();

  const isHiddenByTime = HAS_COARSE_POINTER || isForceMobileVersion;
  // A paused video, an open rate menu or a drag on the seek line keeps the bar in place, as it
  // would otherwise vanish while the user still needs it.
  const willHide = isHiddenByTime && isVisible && isPlaying && !isRateMenuOpen && !isSeeking;
  // The time of the last use restarts the delay. It counts in whole seconds: uses at 10.2 s and
  // 10.9 s both give 10, so the delay runs on from the first and ends at 13.2 s.
  useDelayedCall(() => setAreControlsShown(false), willHide ? HIDE_AFTER_MS : undefined, [useControlsUsedAt()]);

  useBodyClass('video-controls-visible', isVisible);
  // The bar can also be hidden by other means than the timer, such as zooming. A menu left open
  // would come back with the bar and keep the timer off.
  useDeferredEffect(() => {
    if (!isVisible) closeRateMenu();
  }, [isVisible]);

  // The slider works in percent and the volume from 0 to 1, so 35 becomes 0.35.
  const changeVolume = useStableCallback((percent: number) => onVolumeChange(percent / 100));
  // The drag has to be ended here, or the timer would stay off after the first seek.
  const handleSeek = useStableCallback((seconds: number) => {
    endSeeking();
    onSeek(seconds);
  });

  return (
    // biome-ignore lint/a11y: the handler only keeps clicks from the slide below
    <div
      className={joinClassNames('VideoPlayerControls', isForceMobileVersion && 'mobile', isVisible && 'active')}
      dir="ltr"
      onClick={stopPropagation}
      // Keyboard users can move the focus to the hidden controls, so these appear.
      onFocus={showControls}
      onPointerUp={showControls}
    >
      <SeekLine
        url={url}
        duration={duration}
        bufferedRanges={bufferedRanges}
        posterSize={posterSize}
        playbackRate={playbackRate}
        isReady={isReady}
        isPlaying={isPlaying}
        isPreviewDisabled={isPreviewDisabled}
        onSeek={handleSeek}
        onSeekStart={startSeeking}
      />
      <div className="buttons">
        <ControlButton
          className="play"
          icon={isPlaying ? 'pause' : 'play'}
          label={translate(isPlaying ? 'Pause' : 'AccActionPlay')}
          onClick={onPlayPause}
        />
        <ControlButton
          className="volume"
          icon={getVolumeIcon(heardVolume)}
          label={translate(heardVolume ? 'lng_call_mute_audio' : 'lng_call_unmute_audio')}
          onClick={onVolumeClick}
        />
        {!PLATFORM_IS_IOS && (
          <RangeSlider
            className="volume-slider"
            ariaLabel={translate('Volume')}
            value={Math.round(heardVolume * 100)}
            bold
            onChange={changeVolume}
          />
        )}
        <PlayedTime duration={duration} />
        {!isBuffered && (
          <span className="file-size">
            {`${formatLocalizedFileSize(translate, fileSize * bufferedProgress)} / ${formatLocalizedFileSize(translate, fileSize)}`}
          </span>
        )}
        <div className="playback-rate">
          <Button
            round
            size="smaller"
            color="translucent-white"
            className="playback-rate-button"
            ariaLabel={`${translate('Playback Rate')}: ${playbackRate}x`}
            hasPopup
            isExpanded={isRateMenuOpen}
            onClick={openRateMenu}
          >
            {`${playbackRate}x`}
          </Button>
          <Menu
            isOpen={isRateMenuOpen}
            className="playback-rate-menu"
            ariaLabel={translate('Playback Rate')}
            positionX="right"
            positionY="bottom"
            autoClose
            onClose={closeRateMenu}
          >
            {PLAYBACK_RATES.map((rate) => (
              <MenuItem disabled={rate === playbackRate} onClick={() => onPlaybackRateChange(rate)}>
                {`${rate}x`}
              </MenuItem>
            ))}
          </Menu>
        </div>
        {isPictureInPictureSupported && (
          <ControlButton
            icon="open-in-new-tab"
            className="picture-in-picture"
            label={translate('Picture in picture')}
            onClick={onPictureInPictureChange}
          />
        )}
        {isFullscreenSupported && (
          <ControlButton
            className="fullscreen"
            icon={isFullscreen ? 'smallscreen' : 'fullscreen'}
            label={translate('Full screen')}
            onClick={onChangeFullscreen}
          />
        )}
      </div>
    </div>
  );
};

type ControlButtonProps = { className: string; icon: IconName; label: string; onClick: () => void };

const ControlButton = ({ className, icon, label, onClick }: ControlButtonProps) => (
  <IconButton icon={icon} color="translucent-white" className={className} ariaLabel={label} onClick={onClick} />
);

/**
 * Writes the time into the element itself. The signal changes several times a second during
 * playback, and this way none of these changes renders the component.
 */
const PlayedTime = ({ duration }: { duration: number }) => {
  const ref = usePersistentRef<HTMLSpanElement>();
  // The text is computed at once but written in a queued task, by which time the span may be gone.
  // Updates within the same second can give the same text, and then the DOM is left alone.
  const write = useStableCallback(() => {
    const text = `${formatMediaDuration(getCurrentTime(), duration)} / ${formatMediaDuration(duration)}`;
    queueMutateTask(() => {
      if (ref.current && ref.current.textContent !== text) ref.current.textContent = text;
    });
  });
  useSignalEffect(write, [getCurrentTime]);
  // The time signal doesn't change when only the duration becomes known, so that needs its own
  // effect. It also writes the first text after mounting.
  useDeferredEffect(write, [duration]);
  return <span ref={ref} className="player-time" />;
};

/**
 * Each limit belongs to the louder step: 0.29 gives volume-1, 0.3 gives volume-2 and 0.6 gives
 * volume-3. Only exactly 0 shows the muted icon, and the caller passes 0 for a muted video too.
 */
function getVolumeIcon(volume: number): IconName {
  if (volume === 0) return 'muted';
  if (volume < 0.3) return 'volume-1';
  return volume < 0.6 ? 'volume-2' : 'volume-3';
}

export default memo(VideoPlayerControls);
