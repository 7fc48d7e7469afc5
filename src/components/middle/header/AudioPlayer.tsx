/*
 * Shows a player in the header for the audio message named in the player state of the tab. Two
 * wrappers read the global state: the outer one looks up the message and animates the appearance
 * and disappearance, the inner one adds the sender and the player settings. The component in the
 * middle gets the track and the playing state from useAudioTrack, controls playback through them,
 * and sends volume, muting and closing to the global actions. These change the state, which comes
 * back as new props.
 */
import { hasPlaybackRates } from '../../../app/audio';
import { getMediaFromMemory } from '../../../app/media';
import Vexel, {
  memo,
  PLATFORM_IS_IOS,
  useLayoutFlags,
  useOpenCloseTransition,
  usePreviousWhileEmpty,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getMessageMediaHash, getSenderTitle } from '../../../global/helpers';
import { selectChatMessage, selectSender, selectTabRecord } from '../../../global/selectors';
import type { AudioPlayerState } from '../../../global/types/tabState/media';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage, AppPeer, IconName } from '../../../shared/types';
import { useAudioTrack } from '../../common/audio/useAudioTrack';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import RangeSlider from '../../ui/choices/RangeSlider';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import RippleEffect from '../../ui/RippleEffect';
import PlaybackRateMenu from './PlaybackRateMenu';
import './AudioPlayer.scss';

type OwnProps = { message: AppMessage; className?: string };

type StateProps = { sender?: AppPeer; player: AudioPlayerState };

/** Controls for the audio that is playing, in whichever chat its message is. */
const AudioPlayer = ({ message, className, sender, player }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile, isTouchScreen } = useLayoutFlags();
  const { chatId, id: messageId } = message;
  const { audio } = message.content;
  const { volume, isMuted } = player;

  const hash = getMessageMediaHash(message, 'inline');
  // Without a hash there is no lookup, and the url is empty as well. Media is taken from memory
  // here, and no download is started for it.
  const url = hash && getMediaFromMemory(hash);
  const { track, isPlaying, playPause } = useAudioTrack({ message, url, noProgress: true });

  const focusMessage = useStableCallback(() => getActions().focusMessage({ chatId, messageId }));
  const toggleMuted = useStableCallback(() => getActions().setAudioPlayerMuted({ isMuted: !isMuted }));
  // The slider counts from 0 to 100 and the state from 0 to 1, so 45 is stored as 0.45.
  const setVolume = useStableCallback((value: number) => getActions().setAudioPlayerVolume({ volume: value / 100 }));
  // Both steps are needed: the first ends the sound, the second clears the player state that keeps
  // this bar open.
  const close = useStableCallback(() => {
    track.stop();
    getActions().closeAudioPlayer();
  });

  const senderTitle = sender && getSenderTitle(translate, sender);
  // A music file shows its title, or its file name if it has none. A message without audio
  // content, such as a voice message, is named after its sender, and the title stays empty if the
  // sender is not known.
  const title = audio ? (audio.title ?? audio.fileName) : (senderTitle ?? '');
  const subtitle = audio ? audio.performer : translate('AttachAudio');

  // The slider shows 0 while muted, but the volume itself is kept, so unmuting brings the old
  // position back. Rounding is needed because of floating-point numbers: 0.29 * 100 gives
  // 28.999999999999996. The play and pause icons are both in the page, and the class of their
  // button tells which state applies.
  return (
    <section
      className={joinClassNames('AudioPlayer', className)}
      dir={translate.isRtl ? 'rtl' : undefined}
      aria-label={title}
    >
      <div className="AudioPlayer-content" {...makePressable(focusMessage)}>
        <div className="title" dir="auto">
          {renderText(title)}
        </div>
        {subtitle && (
          <div className="subtitle" dir="auto">
            {renderText(subtitle)}
          </div>
        )}
        <RippleEffect />
      </div>
      {/* Playback controls go from left to right in every language. */}
      <div className="track-buttons" dir="ltr">
        <IconButton
          icon="skip-previous"
          ripple={!isMobile}
          className="player-button"
          disabled={track.isFirst}
          ariaLabel={translate('Previous track')}
          onClick={track.requestPreviousTrack}
        />
        <Button
          round
          size="smaller"
          color="translucent"
          ripple={!isMobile}
          className={joinClassNames('toggle-play player-button', isPlaying ? 'pause' : 'play')}
          ariaLabel={translate(isPlaying ? 'Pause audio' : 'Play audio')}
          onClick={playPause}
        >
          <Icon name="play" />
          <Icon name="pause" />
        </Button>
        <IconButton
          icon="skip-next"
          ripple={!isMobile}
          className="player-button"
          disabled={track.isLast}
          ariaLabel={translate('Next track')}
          onClick={track.requestNextTrack}
        />
      </div>
      <div className="volume-button-wrapper">
        <IconButton
          icon={getVolumeIcon(player)}
          ripple={!isMobile}
          className="player-button volume-button"
          ariaLabel={translate('Volume')}
          isPressed={isMuted}
          // On touch screens, a press shows the slider instead. iOS has no slider.
          onClick={isTouchScreen && !PLATFORM_IS_IOS ? undefined : toggleMuted}
        />
        {!PLATFORM_IS_IOS && (
          <div className="volume-slider-wrapper">
            <div className="volume-slider-spacer" />
            <div className="volume-slider">
              <RangeSlider
                ariaLabel={translate('Volume')}
                value={isMuted ? 0 : Math.round(volume * 100)}
                onChange={setVolume}
              />
            </div>
          </div>
        )}
      </div>
      {hasPlaybackRates(message) && <PlaybackRateMenu player={player} />}
      <IconButton icon="close" className="player-close" ariaLabel={translate('Close player')} onClick={close} />
    </section>
  );
};

/**
 * Being muted comes before the level, so a loud but muted player has the muted icon. The limits
 * belong to the step above them: 0.29 gives 'volume-1', 0.3 gives 'volume-2' and 0.6 gives
 * 'volume-3'.
 */
function getVolumeIcon({ volume, isMuted }: AudioPlayerState): IconName {
  if (!volume || isMuted) return 'muted';
  if (volume < 0.3) return 'volume-1';
  return volume < 0.6 ? 'volume-2' : 'volume-3';
}

/**
 * Connected separately from HeaderPlayer, because the sender has to be looked up for the message
 * on display. During the closing animation, that is the last message and no longer one from the
 * player state.
 */
const PlayerOfMessage = memo(
  withGlobal<OwnProps>(
    (global, { message }): StateProps => ({
      sender: selectSender(global, message),
      player: selectTabRecord(global).audioPlayer,
    }),
  )(AudioPlayer),
);

/** Shows the player while something is playing, with an animation at the start and end. */
const HeaderPlayer = ({ message }: { message?: AppMessage }) => {
  // Rendering goes on for a while after the message is gone, until the closing animation has
  // ended.
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(Boolean(message));
  const shownMessage = usePreviousWhileEmpty(message);
  // Both checks are needed. The first ends the rendering after the animation, the second covers
  // the time before any message has been played.
  if (!shouldRender || !shownMessage) return undefined;
  // The key contains the chat id because message ids can repeat between chats. With another
  // message the player is mounted anew, so no state of the previous track is carried over.
  return (
    <PlayerOfMessage
      key={`${shownMessage.chatId}-${shownMessage.id}`}
      message={shownMessage}
      className={transitionClassNames}
    />
  );
};

export default memo(
  withGlobal((global): { message?: AppMessage } => {
    // If either id is missing, there is no message, and this is what starts the closing animation.
    const { chatId, messageId } = selectTabRecord(global).audioPlayer;
    return { message: chatId && messageId ? selectChatMessage(global, chatId, messageId) : undefined };
  })(HeaderPlayer),
);
