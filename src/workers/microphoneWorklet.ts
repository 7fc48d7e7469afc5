// TypeScript doesn't know the world of audio worklets yet.
declare class AudioWorkletProcessor {
  readonly port: MessagePort;
}
declare function registerProcessor(name: string, processor: new () => AudioWorkletProcessor): void;

/**
 * Passes what the microphone hears to the encoder. Its port comes with the first command, and keeps everything until
 * the encoder has loaded. The page's commands take the same way, so that each reaches the encoder after the sound before
 * it.
 */
class MicrophoneProcessor extends AudioWorkletProcessor {
  #encoder?: MessagePort;
  #isClosed = false;

  constructor() {
    super();
    this.port.onmessage = ({ data, ports: [encoder] }: MessageEvent<{ command: string }>) => {
      this.#encoder ??= encoder;
      this.#encoder.postMessage(data);
      this.#isClosed = data.command === 'close';
    };
  }

  process([[samples]]: Float32Array[][]) {
    // The browser uses the same memory for the next samples, so these are copied.
    if (samples) this.#encoder?.postMessage({ command: 'encode', buffers: [samples.slice()] });
    return !this.#isClosed;
  }
}

registerProcessor('microphone', MicrophoneProcessor);
