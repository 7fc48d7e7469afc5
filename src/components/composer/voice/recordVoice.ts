import encoderUrl from 'opus-recorder/dist/encoderWorker.min.js?url&no-inline';
import { scheduleAnimationFrame } from '../../../framework';
import { ExposedPromise, sleep } from '../../../shared/schedulers';

export type RecordedVoice = {
  blob: Blob;
  /** Whole seconds. */
  duration: number;
  /** How loud it was in each frame, from 0 to 255. */
  waveform: number[];
};

export type VoiceRecording = {
  /** Ends what is recorded, and gives the microphone back. It can still be had by `stop`. */
  pause: () => Promise<void>;
  stop: () => Promise<RecordedVoice>;
  cancel: () => void;
};

/** Headphones without a wire take a moment to wake up. */
const LONGEST_START_MS = 5000;
const SHORTEST_MS = 1000;
const ENCODER_END_MS = 100;
const ANALYSER_FFT_SIZE = 64;
const LOUDEST = 255;
/** Below it there is but the noise of the room. */
const LEAST_LEVEL = 0.1;
const ENCODER_SETTINGS = {
  encoderSampleRate: 48000,
  numberOfChannels: 1,
  /** For speech. */
  encoderApplication: 2048,
  encoderBitRate: 32000,
  encoderFrameSize: 20,
  maxFramesPerPage: 40,
  bufferLength: 4096,
  resampleQuality: 3,
};

type EncoderAnswer = { message: 'ready' | 'done' } | { message: 'page'; page: Uint8Array<ArrayBuffer> };

let prepared: Promise<AudioContext> | undefined;

/** Lets the next recording begin without a wait. */
export function prepareRecording() {
  prepared ??= loadEncoder();
  prepared.catch(() => {
    prepared = undefined;
  });
  return prepared;
}

/** Each recording has its own: browsers keep all that was ever part of one until it is closed. */
async function loadEncoder() {
  const context = new AudioContext();
  await context.audioWorklet.addModule(encoderUrl);
  return context;
}

type OnLevel = (level: number, elapsedMs: number) => void;

/** Records from the microphone, for which the browser may ask the user first. Tells in each frame how loud it is, from 0 to 1. */
export async function recordVoice(onLevel: OnLevel): Promise<VoiceRecording> {
  const loading = prepared ?? loadEncoder();
  prepared = undefined;
  const context = await loading;
  let stream: MediaStream | undefined;
  try {
    stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    await startContext(context);
    return startRecording(context, stream, onLevel);
  } catch (error) {
    if (stream) releaseMicrophone(stream);
    void context.close();
    throw error;
  }
}

/** Where no sound can be put out, the browser never starts the context, and nothing would be recorded. */
async function startContext(context: AudioContext) {
  await Promise.race([context.resume(), sleep(LONGEST_START_MS)]);
  if (context.state !== 'running') throw new Error('The browser has not started its audio context');
}

function releaseMicrophone(stream: MediaStream) {
  for (const track of stream.getTracks()) track.stop();
}

function startRecording(context: AudioContext, stream: MediaStream, onLevel: OnLevel): VoiceRecording {
  const source = context.createMediaStreamSource(stream);
  const encoder = startEncoder(context);
  const analyser = new AnalyserNode(context, { fftSize: ANALYSER_FFT_SIZE });
  source.connect(encoder.node);
  source.connect(analyser);

  const startedAt = Date.now();
  let endedAt: number | undefined;
  const waveform: number[] = [];
  const bins = new Uint8Array(analyser.frequencyBinCount);

  function measure() {
    if (endedAt) return;
    analyser.getByteFrequencyData(bins);
    const mean = bins.reduce((sum, bin) => sum + bin, 0) / bins.length / LOUDEST;
    const level = mean < LEAST_LEVEL ? 0 : mean;
    waveform.push(Math.round(LOUDEST * level));
    onLevel(level, Date.now() - startedAt);
    // A window in the background records as well.
    scheduleAnimationFrame(measure, true);
  }
  measure();

  function end() {
    if (endedAt) return;
    endedAt = Date.now();
    source.disconnect();
    releaseMicrophone(stream);
  }

  async function pause() {
    if (!endedAt) await sleep(startedAt + SHORTEST_MS - Date.now());
    end();
  }

  return {
    pause,
    async stop() {
      await pause();
      const blob = await encoder.finish();
      return { blob, duration: Math.round((endedAt! - startedAt) / 1000), waveform };
    },
    cancel() {
      end();
      void encoder.close();
    },
  };
}

function startEncoder(context: AudioContext) {
  const node = new AudioWorkletNode(context, 'encoder-worklet', { numberOfOutputs: 0 });
  const pages: Uint8Array<ArrayBuffer>[] = [];
  const ending = new ExposedPromise<void>();

  node.port.onmessage = ({ data }: MessageEvent<EncoderAnswer>) => {
    if (data.message === 'page') pages.push(data.page);
    else if (data.message === 'done') ending.resolve();
  };
  node.onprocessorerror = () => ending.reject(new Error('The voice encoder failed'));
  const command = (name: string, options = {}) => node.port.postMessage({ command: name, ...options });
  command('init', { ...ENCODER_SETTINGS, originalSampleRate: context.sampleRate });
  command('getHeaderPages');

  async function close() {
    command('close');
    // One that has no time to end stays in memory, and its context as well.
    await sleep(ENCODER_END_MS);
    if (context.state !== 'closed') await context.close();
  }

  return {
    node,
    close,
    async finish() {
      command('done');
      await ending.promise.finally(() => void close());
      return new Blob(pages, { type: 'audio/ogg' });
    },
  };
}
