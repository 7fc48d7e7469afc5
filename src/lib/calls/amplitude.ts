/** Somebody whose amplitude is higher counts as speaking. */
export const SPEAKING_AMPLITUDE = 0.1;

/** Computes the loudness, from 0 to 1, from the strengths of all frequencies. */
function measureAmplitude(bytes: Uint8Array, multiplier: number) {
  if (!bytes.length) return 0;
  let sum = 0;
  for (const byte of bytes) sum += byte * byte;
  return Math.min(1, (Math.sqrt(sum / bytes.length) / 255) * multiplier);
}

/** Makes a meter for the loudness of a source, which can be read at any time. */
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
