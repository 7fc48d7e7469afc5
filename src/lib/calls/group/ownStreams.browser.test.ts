/*
 * Tests the camera switch against real media streams of the browser, with only the device request
 * replaced.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { isGroupCallStreamEnabled, leaveGroupCallConnection, startGroupCallConnection, toggleGroupCallStream } from '.';

afterEach(() => {
  leaveGroupCallConnection();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a camera that gives no picture can be switched off again', async () => {
  const audioContext = new AudioContext();
  const canvas = document.createElement('canvas');
  canvas.getContext('2d');
  // At a frame rate of 0, the canvas gives no frame unless one is requested, so the wait for a
  // picture can only end by its time limit.
  const camera = canvas.captureStream(0);
  const getUserMedia = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
  getUserMedia.mockImplementation(async ({ video } = {}) =>
    video ? camera : audioContext.createMediaStreamDestination().stream,
  );
  await startGroupCallConnection('1', audioContext, new Audio(), () => {});

  // Faked only now, so that the voice chat starts with real timers. The wait of 5000 ms then
  // passes at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const switchingOn = toggleGroupCallStream('video', true);
  await vi.waitFor(() => expect(getUserMedia).toHaveBeenCalledTimes(2));
  await vi.runAllTimersAsync();
  await switchingOn;
  expect(isGroupCallStreamEnabled('video')).toBe(true);

  await toggleGroupCallStream('video', false);
  expect(isGroupCallStreamEnabled('video')).toBe(false);
  // Unlike the microphone, the camera is closed when it is switched off.
  expect(camera.getTracks()[0].readyState).toBe('ended');
});
