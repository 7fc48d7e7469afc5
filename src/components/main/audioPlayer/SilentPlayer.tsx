/*
 * Plays the audio named by the tab's audioPlayer state, without rendering anything. The container
 * looks up the message by its chat and message IDs, and PlayedMessage mounts one player for it, or
 * closes the audio player if the message is gone. SilentPlayer turns the media hash into a URL,
 * drives the track with it, and mirrors the track in the media session of the system. Its
 * callbacks from the system controls act on the same track.
 */
import { applyPlayerSettings, clearMediaSession, setMediaSession, updateMediaSession } from '../../../app/audio';
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import Vexel, {
  memo,
  useDeferredEffect,
  useMediaHashUrl,
  useMountEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getChatTitle, getMessageMediaFormat, getMessageMediaHash, getSenderTitle } from '../../../global/helpers';
import { selectChat, selectChatMessage, selectSender, selectTabRecord } from '../../../global/selectors';
import type { AudioPlayerState } from '../../../global/types/tabState/media';
import { PAGE_TITLE } from '../../../shared/constants';
import type { AppChat, AppMessage, AppPeer } from '../../../shared/types';
import { useAudioTrack } from '../../common/audio/useAudioTrack';
import { useMarkHeard } from '../../common/audio/useMarkHeard';
import { useArtwork } from './useArtwork';

type OwnProps = { message: AppMessage };

type StateProps = { sender?: AppPeer; chat?: AppChat; player: AudioPlayerState };

/**
 * Keeps the audio of a message playing when the user opens other
 * chats, and connects it with the media controls of the system.
 */
const SilentPlayer = ({ message, sender, chat, player }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { audio, voice } = message.content;
  const hash = getMessageMediaHash(message, 'inline');
  const format = getMessageMediaFormat(message, 'inline');
  const url = useMediaHashUrl(hash, false, format);

  const { track, isPlaying } = useAudioTrack({
    message,
    url,
    shouldPlay: true,
    noProgress: true,
    // Browsers fire timeupdate several times a second during playback, so the session is only
    // updated on the other events.
    onEvent({ type }, current) {
      if (type !== 'timeupdate') updateMediaSession(current);
    },
  });
  useMarkHeard(message, isPlaying);

  // Does nothing while the URL isn't known yet. The stable callback always sees the latest URL, so
  // the media session can keep this function, and the effect that sets the session needn't list it
  // as a dependency.
  const play = useStableCallback(() => {
    if (url) track.play(url);
  });
  const close = useStableCallback(() => {
    track.stop();
    getActions().closeAudioPlayer();
  });

  // Closes the player if there is nothing to play: the message has no media hash, or the fetch
  // yields no result. Media that is already in memory needs no such check.
  useDeferredEffect(() => {
    if (hash && getMediaFromMemory(hash)) return undefined;

    let isWanted = true;
    const loading = hash ? fetchMedia(hash, format) : Promise.resolve(undefined);
    void loading.then((loaded) => {
      if (!loaded && isWanted) close();
    });
    return () => {
      // When the hash changes or the player is unmounted, a late result must not close the player,
      // which may be playing another audio by then.
      isWanted = false;
    };
  }, [hash, format]);

  const { volume, isMuted, playbackRate, isPlaybackRateActive } = player;
  // The four values are only triggers: the effect applies the settings again when one of them
  // changes.
  useDeferredEffect(applyPlayerSettings, [volume, isMuted, playbackRate, isPlaybackRateActive]);

  // An audio without a title shows its file name, a voice message gets a translated label, and
  // other media have an empty title.
  const title = audio ? (audio.title ?? audio.fileName) : voice ? translate('AttachAudio') : '';
  const artist = audio?.performer ?? (sender && getSenderTitle(translate, sender));
  const album = chat ? getChatTitle(translate, chat) : PAGE_TITLE;
  const artwork = useArtwork(message, sender);
  useDeferredEffect(() => {
    // Nothing is cleared when playback pauses, so the system controls stay and their play button
    // can resume the track.
    if (isPlaying) setMediaSession(track, { title, artist, album, artwork: [{ src: artwork }] }, { play, stop: close });
  }, [isPlaying, title, artist, album, artwork]);
  // The effect returns clearMediaSession as its cleanup, so it runs on unmount and not on mount.
  useMountEffect(() => clearMediaSession);

  return undefined;
};

const PlayerOfMessage = memo(
  withGlobal<OwnProps>(
    (global, { message }): StateProps => ({
      sender: selectSender(global, message),
      chat: selectChat(global, message.chatId),
      player: selectTabRecord(global).audioPlayer,
    }),
  )(SilentPlayer),
);

type PlayedState = { messageId?: number; message?: AppMessage };

/** Plays the chosen audio until its message is deleted. */
const PlayedMessage = ({ messageId, message }: PlayedState) => {
  // Without a message ID nothing has been chosen, so there is nothing to close. An ID whose
  // message can't be found means that it is gone.
  const isGone = Boolean(messageId && !message);
  useDeferredEffect(() => {
    if (isGone) getActions().closeAudioPlayer();
  }, [isGone]);
  // When the page is locked, the audio stops, and it doesn't start again by itself.
  useMountEffect(() => () => getActions().closeAudioPlayer());
  // The chat is part of the key, so message 5 of one chat and message 5 of another are told apart.
  // A new key mounts a new player, and no state of the previous message carries over.
  return message && <PlayerOfMessage key={`${message.chatId}-${message.id}`} message={message} />;
};

export default memo(
  withGlobal((global): PlayedState => {
    const { chatId, messageId } = selectTabRecord(global).audioPlayer;
    return { messageId, message: chatId && messageId ? selectChatMessage(global, chatId, messageId) : undefined };
  })(PlayedMessage),
);
