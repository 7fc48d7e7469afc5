export {
  type AudioTrackController,
  applyPlayerSettings,
  claimSound,
  pauseCurrentTrack,
  registerAudioTrack,
} from './audioTracks';
export { clearMediaSession, setMediaSession, updateMediaSession } from './mediaSession';
export { getTrackType, hasPlaybackRates, makeTrackId } from './trackQueue';
