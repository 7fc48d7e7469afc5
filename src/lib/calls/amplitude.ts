/** Above this somebody counts as speaking. */
export const SPEAKING_AMPLITUDE = 0.1;

/** How loud it is, from 0 to 1, by the strengths of all frequencies. */
function measureAmplitude(bytes: Uint8Array, multiplier: number) {
  if (!bytes.length) return 0;
  let sum = 0;
  for (const byte of bytes) sum += byte * byte;
  return Math.min(1, (Math.sqrt(sum / bytes.length) / 255) * multiplier);
}

/** Reads the amplitude of a source at any time. */
export function makeAmplitudeMeter(audioContext: AudioContext, multiplier: number) {
  const analyser = audioContext.createAnalyser();
  Object.assign(analyser, { minDecibels: -100, maxDecibels: -30, smoothingTimeConstant: 0.05, fftSize: 1024 });
  const bytes = new Uint8Array(analyser.frequencyBinCount);
  return {
    analyser,
    read() {
      analyser.getByteFrequencyData(bytes);
      return measureAmplitude(bytes, multiplier);
    },
  };
}
