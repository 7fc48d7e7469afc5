const sources = new WeakMap<MediaStreamTrack, MediaStreamAudioSourceNode>();

/** Chromium never lets go of such a node, so whoever speaks again gets the same one. */
export function getVoiceSource(audioContext: AudioContext, stream: MediaStream) {
  const [track] = stream.getAudioTracks();
  const source = sources.get(track) ?? audioContext.createMediaStreamSource(stream);
  sources.set(track, source);
  return source;
}
