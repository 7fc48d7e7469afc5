import encoderUrl from 'opus-recorder/dist/encoderWorker.min.js?url&no-inline';
import { scheduleAnimationFrame } from '../../../framework';
import { memoizeLoad } from '../../../shared/memoize';
import { ExposedPromise, sleep } from '../../../shared/schedulers';
import microphoneUrl from '../../../workers/microphoneWorklet?worker&url';
import { startWorker } from '../../../workers/startWorker';

export type RecordedVoice = {
  blob: Blob;
  /** In whole seconds. */
  duration: number;
  /** The volume in each frame, from 0 to 255. */
  waveform: number[];
};

export type VoiceRecording = {
  /** Ends the recording and releases the microphone. `stop` still returns what was recorded. */
  pause: () => Promise<void>;
  stop: () => Promise<RecordedVoice>;
  cancel: () => void;
};

/** How long the browser may take to start the audio context. Wireless headphones need some time. */
const LONGEST_START_MS = 5000;
const SHORTEST_MS = 1000;
const WORKLET_END_MS = 100;
const ENCODER_RETRY_MS = 2000;
const ANALYSER_FFT_SIZE = 64;
const LOUDEST = 255;
/** Lower levels are background noise. */
const LEAST_LEVEL = 0.1;
const ENCODER_SETTINGS = {
  encoderSampleRate: 48000,
  numberOfChannels: 1,
  /** The code of the encoder for speech. */
  encoderApplication: 2048,
  encoderBitRate: 32000,
  encoderFrameSize: 20,
  maxFramesPerPage: 40,
  bufferLength: 4096,
  resampleQuality: 3,
};

/** The encoder only knows the messages of its worker. This has it answer those of the port that comes with them, too. */
const LISTEN_TO_PORT = "addEventListener('message', ({ ports: [port] }) => { if (port) port.onmessage = onmessage; })";

type EncoderAnswer = { message: 'ready' | 'done' } | { message: 'page'; page: Uint8Array<ArrayBuffer> };

/**
 * Loads the little that has to be there before a recording starts, so that the first one starts without a delay. The
 * encoder is large, and loads while the user speaks.
 */
export const prepareRecording = memoizeLoad(() => fetch(microphoneUrl));

type OnLevel = (level: number, elapsedMs: number) => void;

/**
 * Records from the microphone. The browser may ask the user for permission first. `onLevel` gets the volume in each
 * frame, from 0 to 1.
 */
export async function recordVoice(onLevel: OnLevel): Promise<VoiceRecording> {
  // Creates a new audio context for each recording, since browsers keep all connected nodes in memory until the context
  // is closed.
  const context = new AudioContext();
  const loading = context.audioWorklet.addModule(microphoneUrl);
  loading.catch(() => {}); // if the microphone is refused, nobody waits for the file
  let stream: MediaStream | undefined;
  try {
    // Safari only allows access to the microphone during the click itself.
    stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    await loading;
    await startContext(context);
    return startRecording(context, stream, onLevel);
  } catch (error) {
    if (stream) releaseMicrophone(stream);
    void context.close();
    throw error;
  }
}

/** Without a device for audio output, the browser never starts the context, and nothing would be recorded. */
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
    // The recording continues while the window is in the background.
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
  const node = new AudioWorkletNode(context, 'microphone', { numberOfOutputs: 0 });
  const pages: Uint8Array<ArrayBuffer>[] = [];
  const ending = new ExposedPromise<void>();
  const { port1: input, port2: output } = new MessageChannel();
  let isClosed = false;

  const command = (name: string, options = {}, ports: MessagePort[] = []) =>
    node.port.postMessage({ command: name, ...options }, ports);
  command('init', { ...ENCODER_SETTINGS, originalSampleRate: context.sampleRate }, [input]);
  command('getHeaderPages');

  /** What is said before the encoder has loaded waits in `output`. */
  async function load() {
    const isLoaded = () =>
      fetch(encoderUrl)
        .then((file) => file.blob())
        .then(Boolean, () => false);
    while (!(await isLoaded())) {
      if (isClosed) return;
      await sleep(ENCODER_RETRY_MS);
    }
    const worker = startWorker(encoderUrl, { type: 'classic', before: LISTEN_TO_PORT });
    worker.onmessage = ({ data }: MessageEvent<EncoderAnswer>) => {
      if (data.message === 'page') pages.push(data.page);
      else if (data.message === 'done') ending.resolve();
    };
    worker.onerror = () => ending.reject(new Error('The voice encoder failed'));
    worker.postMessage({}, [output]);
  }
  void load();

  async function close() {
    isClosed = true;
    command('close');
    // The worklet needs some time to end. Otherwise, it would stay in memory together with its context.
    await sleep(WORKLET_END_MS);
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
