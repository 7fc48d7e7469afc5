/*
 * Combines the loading, playback and transfer of a message's sound into one row with a single main
 * button. The global state tells whether the player has this message open, which in turn allows
 * music to load; the resulting URL goes to the track hook, whose state drives the button, the
 * waveform and the details. Pressing the button cancels, pauses, closes or plays, depending on
 * what is going on. Downloading to the device is a separate process with its own button, though it
 * shares the progress spinner.
 */
import { pauseCurrentTrack } from '../../../app/audio';
import Vexel, {
  memo,
  useLayoutFlags,
  useMediaBuffering,
  useMediaHashUrl,
  useStableCallback,
  useTranslateFunction,
  viewportTracker,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  getMediaTransferState,
  getMessageMediaFormat,
  getMessageMediaHash,
  isMessageFailed,
} from '../../../global/helpers';
import { selectTabRecord } from '../../../global/selectors';
import type { ThemeKey } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { AudioOrigin } from '../../../shared/enums';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import type { AppMessage } from '../../../shared/types';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import ProgressSpinner from '../../ui/placeholders/ProgressSpinner';
import RevealTransition from '../../ui/transitions/RevealTransition';
import { useMediaLoadProgress } from '../media/useMediaLoadProgress';
import { getIsMidway, MusicDetails, SearchDetails } from './AudioDetails';
import SeekArea from './SeekArea';
import TranscribeButton, { type TranscriptionProps } from './TranscribeButton';
import { useAudioTrack } from './useAudioTrack';
import { useMarkHeard } from './useMarkHeard';
import Waveform from './Waveform';
import { getSpikeCount } from './waveformSamples';
import '../media/selectControl.scss';
import './Audio.scss';

type OwnProps = TranscriptionProps & {
  message: AppMessage;
  origin: AudioOrigin;
  theme: ThemeKey;
  senderTitle?: string;
  /** In seconds. */
  date?: number;
  /**
   * Takes precedence over the download progress, even when it is 0.
   */
  uploadProgress?: number;
  noAvatars?: boolean;
  className?: string;
  isSelectable?: boolean;
  isSelected?: boolean;
  isDownloading?: boolean;
  canDownload?: boolean;
  canTranscribe?: boolean;
  /**
   * Has to open the player for this message. The row learns of it through the global state, as
   * isOpen.
   */
  onPlay: (messageId: number, chatId: string) => void;
  onDateClick?: (messageId: number, chatId: string) => void;
  onCancelUpload?: () => void;
};

type StateProps = {
  /** The player has loaded the sound, whether it's playing or not. */
  isOpen: boolean;
};

/** Widths of the window, in px. */
const NARROW_MAX_WIDTH = 375;
/**
 * The limits are inclusive and overlap: at 400 px only isMedium is true, at 375 px isNarrow is
 * true too.
 */
const MEDIUM_MAX_WIDTH = 410;

/** Plays the sound of a message: music, a voice message, or a round video in a list. */
const Audio = ({
  message,
  origin,
  theme,
  senderTitle,
  date,
  uploadProgress,
  noAvatars = false,
  className,
  isSelectable,
  isSelected,
  isDownloading = false,
  canDownload,
  canTranscribe,
  isOpen,
  onPlay,
  onDateClick,
  onCancelUpload,
  ...transcription
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  // Both are undefined for a round video, which therefore falls through to the general details
  // below.
  const { audio, voice } = message.content;
  const isInline = origin === AudioOrigin.Inline;

  // Music isn't loaded before it's opened, since the files are large if they can't be streamed.
  const soundHash = getMessageMediaHash(message, 'inline');
  // Voice messages and round videos load at once. Scheduled music does too, because isOpen is
  // always false for scheduled messages and would never start the loading.
  const shouldLoad = !audio || isOpen || Boolean(message.isScheduled);
  const url = useMediaHashUrl(soundHash, !shouldLoad, getMessageMediaFormat(message, 'inline'));
  // Only music has a cover; for other messages the hash is falsy and nothing is requested.
  const coverUrl = useMediaHashUrl(audio && getMessageMediaHash(message, 'pictogram'));
  const { loadProgress: downloadProgress } = useMediaLoadProgress(
    getMessageMediaHash(message, 'download'),
    !isDownloading,
    getMessageMediaFormat(message, 'download'),
  );

  const { isBuffered, bufferedRanges, bufferingHandlers } = useMediaBuffering();
  // The buffering hook listens to the events of the track, which is how isBuffered and the ranges
  // follow the sound that is playing.
  const { playPause, ...trackState } = useAudioTrack({ message, url, onEvent: bufferingHandlers.onProgress });
  const playback = { ...trackState, bufferedRanges };
  const { track, isPlaying, duration, playProgress } = playback;
  useMarkHeard(message, isDownloading);

  // While playing, the row waits for the buffer. Otherwise it is loading only if the player has it
  // open and the URL hasn't arrived, so the early loading of a voice message shows no spinner.
  const isLoading = isPlaying ? !isBuffered : isOpen && !url;
  const transfer = getMediaTransferState(message, uploadProgress ?? downloadProgress, isLoading || isDownloading);
  // A failed upload waits until the user tries again.
  const isUploading = transfer.isUploading && !isMessageFailed(message);
  // Decides whether the spinner is visible. It includes a download to the device, which isBusy
  // further down leaves out.
  const isTransferring = isUploading || isLoading || isDownloading;

  // The order of the cases matters. An upload is cancelled before playback is considered, and a
  // sound that plays but still buffers is paused. An open sound without a URL is closed, which
  // gives up the wait for it. In the remaining case the sound is opened or resumed, provided that
  // the message has a hash to load.
  const handlePress = useStableCallback(() => {
    const actions = getActions();
    if (isUploading) {
      onCancelUpload?.();
    } else if (isPlaying) {
      // Toggles the track, so it pauses here and starts further below.
      playPause();
    } else if (isOpen && !url) {
      actions.closeAudioPlayer();
    } else if (soundHash) {
      // The player is opened before its origin is set and before the track starts.
      onPlay(message.id, message.chatId);
      actions.setAudioPlayerOrigin({ origin });
      // With a URL the track can start within this click. Without one, the sound that is playing
      // now is paused, so that it doesn't go on while this one loads.
      if (url) playPause();
      else pauseCurrentTrack();
    }
  });

  // One button starts and cancels the download, depending on isDownloading. Playback isn't
  // affected.
  const handleDownload = useStableCallback(() => {
    if (isDownloading) getActions().cancelMessageMediaDownload({ message });
    else getActions().downloadMessageMedia({ message });
  });

  // Expects a voice message, which renderDetails checks before. The time shown is the elapsed part
  // once playback has begun: 60 seconds at a progress of 0.25 give 15 seconds, while a progress of
  // 0 gives the full 60.
  function renderVoice() {
    // An unread message from someone else gets a waveform with a progress of 1, whatever its real
    // position is. The user's own messages show their real progress even if they are unread.
    const isUnread = Boolean(message.isMediaUnread);
    // The width of the window limits how many spikes the waveform gets, along with the length of
    // the message and the space taken by avatars.
    const { width } = viewportTracker.get();
    const place = {
      isMobile,
      noAvatars,
      isNarrow: width <= NARROW_MAX_WIDTH,
      isMedium: width <= MEDIUM_MAX_WIDTH,
    };
    return (
      <div className="content">
        <div className="waveform-wrapper">
          <SeekArea className="waveform" track={track} duration={duration} isActive={getIsMidway(playback)}>
            <Waveform
              voice={voice!}
              spikeCount={getSpikeCount(voice!.duration, place)}
              progress={isUnread && !message.isOutgoing ? 1 : playProgress}
              isOwn={message.isOutgoing}
              theme={theme}
            />
          </SeekArea>
          {canTranscribe && <TranscribeButton message={message} {...transcription} />}
        </div>
        <p className={joinClassNames('voice-duration', isUnread && 'unread')}>
          {formatMediaDuration(playProgress ? duration * playProgress : duration)}
        </p>
      </div>
    );
  }

  // Only an inline voice message has a waveform. Voice messages in other places get the general
  // details.
  function renderDetails() {
    if (voice && isInline) return renderVoice();

    // Music has its own details except in search results. Those, like voice messages in lists and
    // round videos, use SearchDetails.
    const Details = audio && origin !== AudioOrigin.Search ? MusicDetails : SearchDetails;
    return (
      <Details
        message={message}
        playback={playback}
        senderTitle={senderTitle}
        date={date}
        transferProgress={isTransferring ? transfer.transferProgress : undefined}
        onDateClick={onDateClick && (() => onDateClick(message.id, message.chatId))}
      />
    );
  }

  // In these states the spinner can be pressed like the main button, and shows a cross. During a
  // mere download it only shows progress, since the download button does the cancelling.
  const isBusy = isLoading || isUploading;
  return (
    <div
      className={joinClassNames(
        'Audio',
        className,
        isInline && 'inline',
        isInline && message.isOutgoing && 'own',
        !isInline && 'bigger',
        isSelected && 'audio-is-selected',
      )}
      dir={translate.isRtl ? 'rtl' : 'ltr'}
    >
      {isSelectable && <div className="message-select-control">{isSelected && <Icon name="select" />}</div>}
      <div className="audio-controls">
        <Button
          round
          ripple={!isMobile}
          size="smaller"
          color={coverUrl ? 'translucent-white' : 'primary'}
          className={joinClassNames('toggle-play', isBusy ? 'loading' : isPlaying ? 'pause' : 'play')}
          backgroundImage={coverUrl}
          ariaLabel={translate(isUploading ? 'Cancel' : isPlaying ? 'Pause audio' : 'Play audio')}
          onClick={handlePress}
        >
          <Icon name="play" />
          <Icon name="pause" />
        </Button>
        <RevealTransition className={joinClassNames('media-loading', isBusy && 'interactive')} isOpen={isTransferring}>
          <ProgressSpinner
            progress={transfer.transferProgress}
            transparent
            size="m"
            noCross={!isBusy}
            onClick={isBusy ? handlePress : undefined}
          />
        </RevealTransition>
        {audio && canDownload && !isUploading && (
          <Button
            round
            size="tiny"
            className="download-button"
            ariaLabel={translate(isDownloading ? 'Cancel download' : 'Download')}
            onClick={handleDownload}
          >
            <Icon name={isDownloading ? 'close' : 'arrow-down'} />
          </Button>
        )}
      </div>
      {renderDetails()}
    </div>
  );
};

/**
 * The selector reduces the player's state to one boolean, so opening another message changes the
 * props of only the rows whose isOpen value changes.
 */
export default memo(
  withGlobal<OwnProps>((global, { message }): StateProps => {
    // Both ids have to match, and a scheduled message never counts as open, even if its id equals
    // that of the message in the player.
    const { chatId, messageId } = selectTabRecord(global).audioPlayer;
    return { isOpen: messageId === message.id && chatId === message.chatId && !message.isScheduled };
  })(Audio),
);
