export {
  type AudioTrackController,
  applyPlayerSettings,
  claimSound,
  pauseCurrentTrack,
  registerAudioTrack,
  silenceMessages,
} from './audioTracks';
export { clearMediaSession, setMediaSession, updateMediaSession } from './mediaSession';
export { getTrackType, hasPlaybackRates, makeTrackId } from './trackQueue';
