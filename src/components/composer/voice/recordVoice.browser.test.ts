/*
 * Runs `recordVoice` in a real browser, with a generated stream in place of the microphone. One
 * test covers an audio context that never starts, the other an encoder that loads only after the
 * sound has ended.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { recordVoice } from './recordVoice';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('without audio output, the recording fails after some time and releases the microphone', async () => {
  const { stream } = new AudioContext().createMediaStreamDestination();
  const [microphone] = stream.getTracks();
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(stream);
  // Neither the promise nor the state ever reports a start, so only the time limit in
  // `startContext` can end the wait.
  const resume = vi.spyOn(AudioContext.prototype, 'resume').mockReturnValue(new Promise(() => {}));
  vi.spyOn(AudioContext.prototype, 'state', 'get').mockReturnValue('suspended');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Attached before the timers run, so that the rejection already has a handler when it comes.
  const refusal = expect(recordVoice(() => {})).rejects.toThrow('audio context');
  await vi.waitFor(() => expect(resume).toHaveBeenCalled());
  expect(microphone.readyState).toBe('live');

  vi.runAllTimers();
  await refusal;
  expect(microphone.readyState).toBe('ended');
});

test('what is said while the encoder still loads is in the message', async () => {
  const context = new AudioContext();
  const microphone = context.createMediaStreamDestination();
  const voice = new OscillatorNode(context);
  voice.connect(microphone);
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(microphone.stream);
  const network = cdp() as unknown as { send(command: string, options?: object): Promise<void> };
  // Holds back each request for the encoder until `Fetch.disable`.
  await network.send('Fetch.enable', { patterns: [{ urlPattern: '*encoderWorker*' }] });

  const onLevel = vi.fn();
  const recording = await recordVoice(onLevel);
  const readLevel = () => onLevel.mock.lastCall?.[0];
  voice.start();
  voice.stop(context.currentTime + 0.5);
  // The level must rise and fall back to 0 first, which proves that the whole tone was played
  // without the encoder.
  await expect.poll(readLevel).toBeGreaterThan(0);
  await expect.poll(readLevel).toBe(0);
  // From now on, the file can load.
  await network.send('Fetch.disable');

  const { blob } = await recording.stop();
  const sound = await context.decodeAudioData(await blob.arrayBuffer());
  // The tone has a peak of about 1, so 0.5 leaves room for losses in encoding.
  expect(Math.max(...sound.getChannelData(0))).toBeGreaterThan(0.5);
});
