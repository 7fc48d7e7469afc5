const sources = new WeakMap<MediaStreamTrack, MediaStreamAudioSourceNode>();

/** Returns the same audio node for a track each time, since Chromium never frees such nodes. */
export function getVoiceSource(audioContext: AudioContext, stream: MediaStream) {
  const [track] = stream.getAudioTracks();
  const source = sources.get(track) ?? audioContext.createMediaStreamSource(stream);
  sources.set(track, source);
  return source;
}
