import decoderUrl from 'opus-recorder/dist/decoderWorker.min.js?url&no-inline';
import decoderProgramUrl from 'opus-recorder/dist/decoderWorker.min.wasm?url&no-inline';
import writerUrl from 'opus-recorder/dist/waveWorker.min.js?url&no-inline';
import { startWorker } from '../../workers/startWorker';

const SAMPLE_RATE = 48000;
const WAV_BIT_DEPTH = 16;
const WAV_MIME_TYPE = 'audio/wav';
/** One hour. In a few bytes, a file can claim minutes of silence, which would fill the memory. */
const MAX_SAMPLES = 3600 * SAMPLE_RATE;
/** If the decoder's program fails to load, there is no error event. */
const DECODER_START_TIMEOUT_MS = 30_000;

type WavWriterMessage = { message: 'page'; page: Uint8Array<ArrayBuffer> } | { message: 'ready' | 'done' };

/** For browsers that can't play the format of voice messages. */
export async function convertOpusToWav(blob: Blob): Promise<Blob> {
  const pages = new Uint8Array(await blob.arrayBuffer());
  const programUrl = JSON.stringify(new URL(decoderProgramUrl, window.location.href));
  const decoder = startWorker(decoderUrl, { type: 'classic', before: `Module = { locateFile: () => ${programUrl} }` });
  const writer = startWorker(writerUrl, { type: 'classic' });
  let startTimer: ReturnType<typeof setTimeout> | undefined;

  try {
    return await new Promise<Blob>((resolve, reject) => {
      let samplesCount = 0;
      startTimer = setTimeout(() => reject(new Error('The audio decoder does not start')), DECODER_START_TIMEOUT_MS);
      decoder.onerror = reject;
      writer.onerror = reject;
      decoder.onmessage = ({ data: buffers }: MessageEvent<Float32Array<ArrayBuffer>[] | null>) => {
        clearTimeout(startTimer);
        if (buffers) {
          samplesCount += buffers[0].length;
          if (samplesCount > MAX_SAMPLES) reject(new Error('The audio file is too long'));
          post(writer, { command: 'encode', buffers }, buffers);
        } else if (samplesCount) {
          post(writer, { command: 'done' });
        } else {
          reject(new Error('The audio file holds no sound'));
        }
      };
      writer.onmessage = ({ data }: MessageEvent<WavWriterMessage>) => {
        if (data.message === 'page') resolve(new Blob([data.page], { type: WAV_MIME_TYPE }));
      };

      post(writer, { command: 'init', wavBitDepth: WAV_BIT_DEPTH, wavSampleRate: SAMPLE_RATE });
      post(decoder, { command: 'init', decoderSampleRate: SAMPLE_RATE, outputBufferSampleRate: SAMPLE_RATE });
      post(decoder, { command: 'decode', pages }, [pages]);
      // Tells the decoder that the file ends here, since interrupted recordings have no end mark.
      post(decoder, { command: 'done' });
    });
  } finally {
    clearTimeout(startTimer);
    decoder.terminate();
    writer.terminate();
  }
}

function post(
  worker: Worker,
  message: object,
  handedOver: (Uint8Array<ArrayBuffer> | Float32Array<ArrayBuffer>)[] = [],
) {
  worker.postMessage(
    message,
    handedOver.map(({ buffer }) => buffer),
  );
}
