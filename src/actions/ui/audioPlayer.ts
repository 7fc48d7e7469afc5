/*
 * Stores what the audio player of each tab should play and how, and the last chosen speed for all
 * tabs in `global.audioPlayer`. Opening builds a new state from the request, filled up from the
 * tab's previous state. Closing and the setters merge their part into the tab's state, which is
 * how volume, speed and mute outlast a track.
 */
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AudioPlayerState } from '../../global/types/tabState/media';
import type { AudioOrigin } from '../../shared/enums';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Plays the audio of a message. It continues while other chats are open. */
    openAudioPlayer: {
      chatId: string;
      threadId?: number;
      messageId: number;
      origin?: AudioOrigin;
      volume?: number;
      playbackRate?: number;
      isMuted?: boolean;
      tabId?: number;
    };
    /** The volume and speed are kept for the next track. */
    closeAudioPlayer: { tabId?: number } | undefined;
    /** From 0 to 1. */
    setAudioPlayerVolume: { volume: number; tabId?: number };
    setAudioPlayerPlaybackRate: { playbackRate: number; isPlaybackRateActive?: boolean; tabId?: number };
    setAudioPlayerMuted: { isMuted: boolean; tabId?: number };
    /** The origin decides which track is next. */
    setAudioPlayerOrigin: { origin: AudioOrigin; tabId?: number };
  }
}

/**
 * Keys that are present but undefined overwrite the old values, which closing relies on. Without
 * the tab, it returns undefined and nothing is stored.
 */
function updateAudioPlayer(global: GlobalState, update: Partial<AudioPlayerState>, tabId?: number) {
  const tab = selectTabRecord(global, tabId);
  return tab && writeTabState(global, { audioPlayer: { ...tab.audioPlayer, ...update } }, tabId);
}

addActionHandler('openAudioPlayer', (global, _actions, { chatId, threadId, messageId, tabId, ...wanted }) => {
  const { lastPlaybackRate, isLastPlaybackRateActive } = global.audioPlayer;
  const current = selectTabRecord(global, tabId)?.audioPlayer;
  if (!current) return undefined;

  // `??` keeps a wanted volume of 0, while `||` treats a speed of 0 as not set: with no wanted
  // speed, 0 in the tab and 1.4 as the last one, the result is 1.4. A mute from either side wins.
  // The thread isn't taken over from the previous track, unlike the origin.
  const audioPlayer: AudioPlayerState = {
    chatId,
    threadId,
    messageId,
    origin: wanted.origin ?? current.origin,
    volume: wanted.volume ?? current.volume,
    playbackRate: wanted.playbackRate || current.playbackRate || lastPlaybackRate,
    isPlaybackRateActive: current.isPlaybackRateActive ?? isLastPlaybackRateActive,
    isMuted: wanted.isMuted || current.isMuted,
  };
  return writeTabState(global, { audioPlayer }, tabId);
});

addActionHandler('closeAudioPlayer', (global, _actions, payload) =>
  updateAudioPlayer(
    global,
    { chatId: undefined, threadId: undefined, messageId: undefined, origin: undefined },
    payload?.tabId,
  ),
);

// Unmutes as well, even if the new volume is 0.
addActionHandler('setAudioPlayerVolume', (global, _actions, { volume, tabId }) =>
  updateAudioPlayer(global, { volume, isMuted: false }, tabId),
);

addActionHandler('setAudioPlayerPlaybackRate', (global, _actions, { playbackRate, isPlaybackRateActive, tabId }) => {
  const audioPlayer = { lastPlaybackRate: playbackRate, isLastPlaybackRateActive: isPlaybackRateActive };
  // The last speed goes in with the global, so both places change in one update. If the tab
  // doesn't exist, neither is stored.
  return updateAudioPlayer({ ...global, audioPlayer }, { playbackRate, isPlaybackRateActive }, tabId);
});

addActionHandler('setAudioPlayerMuted', (global, _actions, { isMuted, tabId }) =>
  updateAudioPlayer(global, { isMuted }, tabId),
);

addActionHandler('setAudioPlayerOrigin', (global, _actions, { origin, tabId }) =>
  updateAudioPlayer(global, { origin }, tabId),
);
