import { afterEach, expect, test, vi } from 'vitest';
import { recordVoice } from './recordVoice';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('without audio output, the recording fails after some time and releases the microphone', async () => {
  const { stream } = new AudioContext().createMediaStreamDestination();
  const [microphone] = stream.getTracks();
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(stream);
  const resume = vi.spyOn(AudioContext.prototype, 'resume').mockReturnValue(new Promise(() => {}));
  vi.spyOn(AudioContext.prototype, 'state', 'get').mockReturnValue('suspended');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const refusal = expect(recordVoice(() => {})).rejects.toThrow('audio context');
  await vi.waitFor(() => expect(resume).toHaveBeenCalled());
  expect(microphone.readyState).toBe('live');

  vi.runAllTimers();
  await refusal;
  expect(microphone.readyState).toBe('ended');
});
