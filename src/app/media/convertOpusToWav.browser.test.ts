/*
 * Encodes a sine tone in a worker, converts it and lets the browser decode the WAV file again, so
 * it needs real workers and Web Audio. Length and pitch are then measured on the decoded samples,
 * which would reveal a mix-up of sample rates.
 */
import encoderUrl from 'opus-recorder/dist/encoderWorker.min.js?url&no-inline';
import { expect, test } from 'vitest';
import { convertOpusToWav } from './convertOpusToWav';

const SAMPLE_RATE = 48000;

test('a voice message is converted without changing its length and pitch', async () => {
  const wav = await convertOpusToWav(await recordTone(440, 1.5));
  expect(wav.type).toBe('audio/wav');

  const sound = await new OfflineAudioContext(1, 1, SAMPLE_RATE).decodeAudioData(await wav.arrayBuffer());
  // With 0 digits, any difference below half a second passes.
  expect(sound.duration).toBeCloseTo(1.5, 0);
  // Skips the first quarter of a second and takes exactly one second, so the number of rises
  // through zero equals the frequency in hertz.
  const samples = sound.getChannelData(0).subarray(SAMPLE_RATE / 4, SAMPLE_RATE / 4 + SAMPLE_RATE);
  const risesPerSecond = samples.filter((sample, index) => index > 0 && samples[index - 1] < 0 && sample >= 0).length;
  expect(Math.abs(risesPerSecond - 440)).toBeLessThan(3);
});

test('a file without sound throws an error', async () => {
  await expect(convertOpusToWav(new Blob(['not a sound'], { type: 'audio/ogg' }))).rejects.toThrow('holds no sound');
});

/**
 * Records a tone in the format of voice messages. Without its last page, the file looks like an interrupted recording.
 */
function recordTone(frequency: number, seconds: number) {
  const encoder = new Worker(encoderUrl);
  const tone = Float32Array.from({ length: SAMPLE_RATE * seconds }, (_, index) =>
    Math.sin((2 * Math.PI * frequency * index) / SAMPLE_RATE),
  );
  const pages: BlobPart[] = [];
  encoder.postMessage({
    command: 'init',
    originalSampleRate: SAMPLE_RATE,
    encoderSampleRate: SAMPLE_RATE,
    numberOfChannels: 1,
    bufferLength: tone.length,
  });
  encoder.postMessage({ command: 'getHeaderPages' });
  encoder.postMessage({ command: 'encode', buffers: [tone] });
  encoder.postMessage({ command: 'done' });

  // The handler may be set after the messages were posted, because answers of the worker are
  // delivered only once this synchronous code has ended.
  return new Promise<Blob>((resolve) => {
    encoder.onmessage = ({ data }) => {
      if (data.message === 'page') pages.push(data.page);
      if (data.message === 'done') resolve(new Blob(pages, { type: 'audio/ogg' }));
    };
  });
}
