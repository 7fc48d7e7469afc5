export {
  type AudioTrackController,
  applyPlayerSettings,
  claimSound,
  pauseCurrentTrack,
  registerAudioTrack,
  silenceMessages,
} from './audioTracks';
export { clearMediaSession, setMediaSession, updateMediaSession } from './mediaSession';
export { hasPlaybackRates, makeTrackId } from './trackQueue';
